import { needUser, themeMemory, type Theme } from '../theme.ts'

interface MessageKind {
  name: string
  scene_desc: string
  number: number | string
}

const createGroups = (): { title: string; data: MessageKind[] }[] => [
  {
    title: '订单消息',
    data: [
      { name: '付款成功通知', scene_desc: 'order_pay', number: 3 },
      { name: '商品发货通知', scene_desc: 'order_send', number: 0 },
      { name: '核销成功提醒', scene_desc: 'order_use', number: 1200 },
    ],
  },
  { title: '活动消息', data: [{ name: '秒杀开始提醒', scene_desc: 'sale_start', number: '12' }] },
]

const groups = themeMemory(createGroups)

/** The messages that people let the operator send. */
export default {
  routes: {
    'Subscribe/getUserSubscribe': (call) => {
      needUser(call)
      return groups(call.shop)
    },
    'wxapp.sub/getIds': ({ params }) => [`template-${params.op}`],
    'Subscribe/editSubscribeNum': ({ shop, params }) => {
      const kind = groups(shop)
        .flatMap(({ data }) => data)
        .find(({ scene_desc: scene }) => scene === params.type)
      if (kind) kind.number = Number(kind.number) + 1
      return null
    },
  },
} satisfies Theme

import { needUser, themeMemory, type Call, type Theme } from '../theme.ts'

interface MessageKind {
  name: string
  scene_desc: string
  number: number
}

const createGroups = (): { title: string; data: MessageKind[] }[] => [
  {
    title: '订单消息',
    data: [
      { name: '付款成功通知', scene_desc: 'order_pay', number: 0 },
      { name: '商品发货通知', scene_desc: 'order_send', number: 0 },
      { name: '核销成功提醒', scene_desc: 'order_use', number: 0 },
    ],
  },
  { title: '活动消息', data: [{ name: '秒杀开始提醒', scene_desc: 'sale_start', number: 0 }] },
]

const groups = themeMemory(() => new Map<number, ReturnType<typeof createGroups>>())

const ownGroups = (call: Call) => {
  const { user_id } = needUser(call)
  const all = groups(call.shop)
  const own = all.get(user_id) ?? createGroups()
  all.set(user_id, own)
  return own
}

/** The messages that people let the operator send. */
export default {
  routes: {
    'Subscribe/getUserSubscribe': ownGroups,
    'wxapp.sub/getIds': ({ params }) => [`template-${params.op}`],
    'Subscribe/editSubscribeNum': (call) => {
      const kind = ownGroups(call)
        .flatMap(({ data }) => data)
        .find(({ scene_desc: scene }) => scene === call.params.type)
      if (kind) kind.number += 1
      return null
    },
  },
  history(shop) {
    const [{ user_id }] = shop.users
    const own = createGroups()
    const [orders, offers] = own
    ;[3, 0, 1200].forEach((number, place) => (orders.data[place].number = number))
    offers.data[0].number = 12
    groups(shop).set(user_id, own)
  },
} satisfies Theme

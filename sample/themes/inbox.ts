import { dayText, HOUR, now, timeText } from '../clock.ts'
import { picture } from '../pictures.ts'
import { leaderDesk } from '../records/leaderDesk.ts'
import { findLeader } from '../records/leaders.ts'
import { keptLines } from '../records/orders.ts'
import { money } from '../prices.ts'
import { ledger, outside } from '../records/purse.ts'
import { needUser, pageOf, themeMemory, type Call, type Theme } from '../theme.ts'
import { WINTER_CODE } from './activationCodes.ts'

const KINDS = [
  { type: 0, name: '全部' },
  { type: 1, name: '订单' },
  { type: 2, name: '活动' },
  { type: 4, name: '账户' },
]

const NOTICES = [
  [2, 1, `天冷了，送您一份暖冬礼包，在“激活码兑换”中输入 ${WINTER_CODE} 即可领取。`],
  [4, 24, '签到奖励 1 张补签卡已到账。'],
  [
    2,
    26,
    '周末湖边市集开市，凭本站订单可领取手工冰粉一份。\n时间：周六 14:00 至 21:00\n地点：湖滨路 12 号广场',
  ],
  [4, 140, '您的手机号码已绑定成功。如非本人操作，请立即联系客服。'],
] as const

/** When the shop opened, in Unix seconds: the notices are so many hours older. */
const opened = themeMemory(() => now())

/** News goes to everybody; the rest speaks of what somebody has done. */
const [ORDERS, NEWS] = [1, 2]

const isShopper = ({ shop, user }: Call) => user === shop.users[0]

const WAYS: Record<number, string> = {
  1: '已发出，请留意查收',
  5: '已到自提点，请凭提货码取货',
  6: '已在配送途中',
}

/** What has become of somebody's purchases. */
const orderNotices = ({ shop, user }: Call) =>
  shop.orders
    .filter(({ user_id, paid, closed }) => user_id === user?.user_id && paid && !closed)
    .map((order) => {
      const { express_type: way, codes, store, paid, shipped } = order
      const [line] = keptLines(order)
      const state = codes.length
        ? '已付款，核销码已放入“我的订单”'
        : way === 2
          ? `已经备好，请到${store?.name ?? '门店'}自提`
          : (shipped && WAYS[way]) || '已付款'
      return { type: ORDERS, at: shipped || paid, content: `您买的“${line.goods_name}”${state}。` }
    })

/** Money that has come back, and why. */
const refundNotices = ({ shop, user }: Call) =>
  [...ledger(shop).filter(({ purse }) => purse === 'balance'), ...outside(shop)]
    .filter(
      ({ user_id, change, explain }) => user_id === user?.user_id && change > 0 && explain.includes('退款'),
    )
    .map(({ time: at, change, explain }) => ({
      type: ORDERS,
      at,
      content: `${explain}，¥${money(change)} 已原路退回。`,
    }))

/** From the neighbour who collects his purchases: he is to fetch them. */
const reminders = ({ shop, user }: Call) =>
  leaderDesk(shop)
    .reminded.filter(({ order }) => order.user_id === user?.user_id)
    .map(({ order: { lines, leader }, at }) => {
      const { name, title } = findLeader(shop, leader)!
      const goods = lines.map(({ goods_name }) => `“${goods_name}”`).join('、')
      return { type: ORDERS, at, content: `${name}提醒您：${goods}已到${title}，请凭提货码取货。` }
    })

const SPOTS = [
  ['2026-10-03', '西湖 · 三潭印月', '浙江省', '杭州市', '⛵'],
  ['2026-07-19', '莫干山云海栈道', '浙江省', '湖州市', '⛰️'],
  ['2026-05-01', '豫园灯会', '上海市', '上海市', '🏮'],
  ['2025-11-16', '拙政园', '江苏省', '苏州市', '🌸'],
] as const

const SERVICES = [
  ['住宿免押', '入住合作酒店免交押金', '🏨', 1],
  ['先充后付', '充电桩结束后再付款', '🔋', '1'],
  ['物品先寄后付', '寄件到达后再付运费', '📦', '0'],
  ['租物免押', '雨伞、相机随借随还', '📷', 0],
] as const

const countOf = (values: string[]) => new Set(values).size

/** What the platform keeps for a user to read: notices, visited spots, the credit score. */
export default {
  routes: {
    'user.InMail/getType': () => KINDS,
    'user.InMail/getList': (call) => {
      needUser(call)
      const { type = '0' } = call.params
      const others = NOTICES.filter(([kind]) => kind === NEWS || isShopper(call)).map(
        ([kind, back, content]) => ({ type: kind, at: opened(call.shop) - back * HOUR, content }),
      )
      const rows = [...refundNotices(call), ...reminders(call), ...orderNotices(call), ...others]
        .filter((notice) => type === '0' || String(notice.type) === type)
        .sort((one, other) => other.at - one.at)
      return pageOf(
        rows.map(({ at, ...notice }, index) => ({
          id: index + 1,
          create_time: timeText(at).slice(0, 16),
          ...notice,
        })),
        { ...call.params, listRow: call.params.size },
      )
    },
    footprint: (call) => {
      needUser(call)
      const list = (isShopper(call) ? SPOTS : []).map(([dateint, name, province, city, motif]) => {
        return {
          dateint,
          province,
          city,
          attraction: { name, image: picture(motif, { width: 480, height: 260 }) },
        }
      })
      return {
        attractionCount: list.length,
        provinceCount: countOf(list.map(({ province }) => province)),
        cityCount: countOf(list.map(({ city }) => city)),
        list: pageOf(list, {}),
      }
    },
    'user.ECreditScore/getData': (call) => {
      const { e_credit_score } = needUser(call)
      const uses = isShopper(call) ? 14 : 0
      return {
        e_credit_score,
        last_update_time: uses ? dayText(now() - 30 * HOUR) : '',
        total_num: uses,
        success_num: uses,
        add_score: uses ? 3 : 0,
        service: SERVICES.map(([name, desc, motif, is_used]) => {
          return {
            name,
            desc,
            is_used: uses ? is_used : 0,
            icon: picture(motif, { width: 320, height: 180 }),
            small_icon: picture(motif),
          }
        }),
      }
    },
  },
  compose: (shop) => void opened(shop),
} satisfies Theme

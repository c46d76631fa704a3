import { timeText } from '../clock.ts'
import { cents, money } from '../prices.ts'
import { handovers, isIn } from '../records/handovers.ts'
import { createWriteOffs } from '../records/writeOffs.ts'
import { pageOf, Refusal, type Call, type Theme } from '../theme.ts'
import { backOffice, clerkOf, needPost, storesInSight } from './backOffice.ts'

const recordsInSight = (call: Call) => {
  const { shop, params } = call
  const post = needPost(call)
  if (!post.power.includes('seedata')) throw new Refusal('您没有查看交易数据的权限')
  const stores = storesInSight(call, post, params.store_id)
  const kind = params.type === '2' ? 'pickUps' : 'codes'
  const records = handovers(shop, post.bus_id, kind).map(
    ({ order, line, time, count, by, store_id, money: paid }) => {
      const clerk = clerkOf(shop, by)
      return {
        time,
        mid: clerk.id,
        store_id,
        order_id: order.order_id,
        order_no: order.order_no,
        goods_id: line.goods_id,
        status: order.received ? '已完成' : '待使用',
        goods_name: line.goods_name,
        goods_attr: line.goods_attr,
        file_path: line.image[0]?.file_path,
        total_num: count,
        goods_price: line.price,
        is_give: 0,
        money: money(paid),
        create_time: timeText(time),
        name: clerk.name,
      }
    },
  )
  const { mid, goods_id, name = '', time } = params
  const storeName = (id: number) => stores.find((store) => store.id === id)?.name ?? ''
  return records
    .filter(({ store_id }) => stores.some(({ id }) => id === store_id))
    .filter((row) => (!mid || String(row.mid) === mid) && (!goods_id || String(row.goods_id) === goods_id))
    .filter((row) => [row.goods_name, row.name, storeName(row.store_id)].some((text) => text.includes(name)))
    .filter((row) => isIn(row.time, time))
}

/** What a merchant's people have written off, and the choices to search it by. */
export default {
  routes: {
    'merchant.order/newCheckRecords': (call) => {
      const rows = recordsInSight(call)
      const total = rows.reduce((sum, row) => sum + cents(row.money), 0)
      const pieces = rows.reduce((sum, row) => sum + row.total_num, 0)
      return {
        ...pageOf(rows, { ...call.params, listRow: '10' }),
        check_count: rows.length,
        check_money: money(total),
        total_num: pieces,
      }
    },
    'merchant.order/getStoreAndUser': (call) => {
      const own = needPost(call)
      const posts = backOffice(call.shop).posts.filter((post) => post.bus_id === own.bus_id)
      return storesInSight(call, own).map(({ id, name }) => ({
        id,
        name,
        user: posts
          .filter(({ store_id }) => !store_id || store_id === id)
          .map((post) => ({ mid: post.id, name: post.name })),
      }))
    },
    'merchant.order/goodsRows': (call) => {
      const { bus_id } = needPost(call)
      return call.shop.goods
        .filter(({ goods }) => goods.bus_id === bus_id)
        .map(({ goods: { goods_id, goods_name } }) => ({ goods_id, goods_name }))
    },
  },
  compose(shop) {
    const check = 'pages/subPages/business/check'
    const entry = { id: 'check', right: 'seedata' }
    backOffice(shop).menu.push(
      { ...entry, sort: 20, title: '核销记录', motif: '🧾', link: `${check}?type=3&store_id=` },
      { ...entry, sort: 21, title: '自提记录', motif: '🛍️', link: `${check}?type=2&store_id=` },
    )
  },
  history: (shop) => void shop.orders.push(...createWriteOffs(shop)),
} satisfies Theme

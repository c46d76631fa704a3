import type { PageLink } from '../../src/config/pageTable.ts'
import { picture } from '../pictures.ts'
import { money } from '../prices.ts'
import { codesAt } from '../records/giftCodes.ts'
import { handovers, isIn, type Use } from '../records/handovers.ts'
import type { Handover, Order } from '../records/orders.ts'
import { earningsOf, isFree, merchantWallet, sum } from '../records/wallets.ts'
import { createUser, type User } from '../records/user.ts'
import type { Shop } from '../shop.ts'
import { needUser, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'

/** Somebody who works for a merchant. */
export interface Post {
  id: number
  user_id: number
  bus_id: number
  name: string
  mobile: string
  avatarUrl: string
  /** 1 an administrator, 0 a clerk of one store. */
  type: number
  /** 0: all stores. */
  store_id: number
  /** 1: works; 0: was stopped. */
  status: number
  /** What a clerk types on a buyer's phone. */
  password: string
  /** Keys of the rights that the person has. */
  power: string[]
}

/** An entry of the merchant's menu. `ofAdmin`: clerks don't see it. */
interface MerchantEntry {
  sort: number
  id: string
  title: string
  /** One emoji. */
  motif: string
  /** "BUS_ID" in it becomes the merchant's id, "STORE_ID" that of the chosen store, "OWN_STORE" a clerk's; -1: all. */
  link: PageLink | ''
  ofAdmin?: boolean
  /** Only who has it sees the entry. */
  right?: string
}

const CLERK = { mobile: '13800000001', password: '123456', nickName: '周小路' }

/**
 * Who works where, and what the merchant's home offers: themes push their entries into `menu`. The shopper runs the
 * coffee house with its two stores and helps out in a restaurant; a clerk works in the coffee house's first store.
 */
export const backOffice = themeMemory((shop) => {
  const clerk = createUser({ user_id: 2001, avatarUrl: picture('🧔', { tone: 200 }), ...CLERK })
  shop.users.push(clerk)
  const [cafe, restaurant] = [shop.businesses[1], shop.businesses[0]]
  const postOf = (id: number, user: typeof clerk, given: Partial<Post>): Post => ({
    id,
    user_id: user.user_id,
    name: user.nickName,
    mobile: user.mobile,
    avatarUrl: user.avatarUrl,
    bus_id: cafe.id,
    type: 0,
    store_id: cafe.store[0].id,
    status: 1,
    password: '1234',
    power: ['hxorder', 'seedata'],
    ...given,
  })
  const posts = [
    postOf(1, shop.users[0], { type: 1, store_id: 0, power: ['hxorder', 'seedata', 'addsal'] }),
    postOf(2, clerk, {}),
    postOf(3, shop.users[0], { bus_id: restaurant.id, store_id: restaurant.store[0].id, power: ['hxorder'] }),
  ]
  return { posts, menu: [] as MerchantEntry[] }
})

/** A clerk who may write off and look at the figures, unless told otherwise. */
export const appoint = (shop: Shop, { user_id, avatarUrl }: User, given: Partial<Post>) => {
  const { posts } = backOffice(shop)
  const post: Post = {
    id: Math.max(0, ...posts.map(({ id }) => id)) + 1,
    user_id,
    bus_id: 0,
    name: '',
    mobile: '',
    avatarUrl,
    type: 0,
    store_id: 0,
    status: 1,
    password: '',
    power: ['hxorder', 'seedata'],
    ...given,
  }
  posts.push(post)
  return post
}

export const postsOf = (shop: Shop, userId: number) =>
  backOffice(shop).posts.filter((post) => post.user_id === userId && post.status === 1)

/** A merchant whose administrator has an account here sends everything by hand. */
export const isSentByHand = (shop: Shop, { lines: [first] }: Order) =>
  backOffice(shop).posts.some(({ type, bus_id }) => type === 1 && bus_id === first?.bus_id)

/**
 * Whoever has handed something over, by his post at that merchant or, once he has left, by his own name; buyers do it
 * themselves too, and machines.
 */
export const clerkOf = (shop: Shop, by: Handover | undefined): Pick<Post, 'id' | 'name'> => {
  const isThere = ({ bus_id }: Post) => merchantOf(shop, bus_id).store.some(({ id }) => id === by?.store_id)
  const post = backOffice(shop).posts.find((one) => one.user_id === by?.user_id && isThere(one))
  const user = shop.users.find(({ user_id }) => user_id === by?.user_id)
  return post ?? (user ? { id: 0, name: user.nickName } : { id: -1, name: '后台核销' })
}

/** The post in which somebody asks: at the merchant of `bus_id`, or the first one. Others are refused. */
export const needPost = (call: Call, busId = call.params.bus_id) => {
  const posts = postsOf(call.shop, needUser(call).user_id)
  const post = Number(busId) ? posts.find(({ bus_id: id }) => String(id) === busId) : posts[0]
  if (!post) throw new Refusal('您没有权限查看该商家')
  return post
}

export const needAdmin = (call: Call) => {
  const post = needPost(call)
  if (!post.type) throw new Refusal('只有管理员可以操作')
  return post
}

/** Whoever may write off what customers have bought. */
export const needRedeemer = (call: Call, busId?: string) => {
  const post = needPost(call, busId)
  if (!post.power.includes('hxorder')) throw new Refusal('您没有核销权限')
  return post
}

export const merchantOf = (shop: Shop, busId: number) => {
  const merchant = shop.businesses.find(({ id }) => id === busId)
  if (!merchant) throw new Refusal('商家不存在')
  return merchant
}

/** 0: all stores. */
const storeWanted = ({ store_id: own }: Post, asked = '') => own || (Number(asked) > 0 ? Number(asked) : 0)

/** The stores whose records somebody may see: a clerk's own, or those that an administrator asks for. */
export const storesInSight = ({ shop }: Pick<Call, 'shop'>, post: Post, storeId = '') => {
  const stores = merchantOf(shop, post.bus_id).store
  const wanted = storeWanted(post, storeId)
  return wanted ? stores.filter(({ id }) => id === wanted) : stores
}

export const worksAt = (call: Call, storeId: number) =>
  postsOf(call.shop, needUser(call).user_id).some((post) =>
    storesInSight(call, post).some(({ id }) => id === storeId),
  )

const menuOf = ({ shop, params }: Call, post: Post) => {
  const { type, bus_id, store_id, power } = post
  const ids = {
    BUS_ID: bus_id,
    STORE_ID: storeWanted(post, params.store_id) || -1,
    OWN_STORE: store_id || -1,
  }
  return backOffice(shop)
    .menu.filter(({ ofAdmin, right }) => (type || !ofAdmin) && (!right || power.includes(right)))
    .sort((one, other) => one.sort - other.sort)
    .map(({ id, title, link, motif }, index) => ({
      id,
      title,
      link: Object.entries(ids).reduce((text, [name, value]) => text.replace(name, String(value)), `${link}`),
      thumb: picture(motif, { width: 96, height: 96, tone: (index * 47) % 360 }),
    }))
}

const PERIODS = ['', 'today', 'yesterday', 'week']

const moneyOf = (uses: Use[]) => money(uses.reduce((total, use) => total + use.money, 0))

const row = ({ id, name }: { id: number; name: string }) => ({ id, name })

/** Who may work for which merchant, and the record that every page of the back office begins with. */
export default {
  routes: {
    'merchant.index/index': (call) => {
      const { shop, params } = call
      if (!postsOf(shop, needUser(call).user_id).length) return { bus_id: 0, rightList: [] }
      const post = needPost(call)
      const merchant = merchantOf(shop, post.bus_id)
      const stores = storesInSight(call, post, params.store_id)
      const isSeen = (id: number) => stores.some((store) => store.id === id)
      const given = (kind: 'codes' | 'pickUps', wanted?: string) =>
        handovers(shop, merchant.id, kind).filter((use) => isSeen(use.store_id) && isIn(use.time, wanted))
      const all = shop.orders
        .filter(({ paid, closed }) => paid && !closed)
        .filter(({ store = merchant.store[0] }) => isSeen(store.id))
      const sold = all.filter(({ lines }) => lines[0]?.bus_id === merchant.id)
      const figures = (wanted?: string) => {
        const [used, fetched] = [given('codes', wanted), given('pickUps', wanted)]
        const orders = sold.filter(({ paid }) => isIn(paid, wanted))
        return {
          orderCodeNum: all
            .filter(({ paid }) => isIn(paid, wanted))
            .flatMap((order) => codesAt(order, merchant.id))
            .filter(({ check_status: state }) => state !== 2).length,
          already_code: used.reduce((total, { count }) => total + count, 0),
          sever_already_money: moneyOf(used),
          orderSelfCodeNum: orders.filter(({ express_type: way }) => way === 2).length,
          orderSelfCheckedNum: fetched.length,
          orderSelfCheckedMoney: moneyOf(fetched),
        }
      }
      const wallet = merchantWallet(shop, merchant.id)
      const incomes = wallet.incomes.filter(({ store_id: id }) => stores.some((store) => store.id === id))
      const [settled, open] = [true, false].map((isDone) =>
        sum(incomes.filter((income) => isFree(income) === isDone)),
      )
      // What can be taken out is the merchant's, whatever store he looks at. A clerk takes out nothing.
      const { balance, frozen } = post.store_id ? { balance: '0.00', frozen: open } : wallet
      const own = post.store_id ? row(stores[0]) : undefined
      return {
        bus_id: merchant.id,
        name: merchant.name,
        store: own,
        storeList: post.type ? merchant.store.map(row) : [],
        right: {
          seedata: post.power.includes('seedata') ? 1 : 0,
          addsal: post.power.includes('addsal') ? 1 : 0,
          store_settlement_data: post.type,
          salesman: post.type,
          delivergoods: 1,
        },
        rightList: menuOf(call, post),
        apply: { is_show: post.type, ...earningsOf({ balance, frozen, incomes }) },
        code: { ...figures(PERIODS[Number(params.day)]), cumulative: figures() },
        checkTotalMoney: settled,
        sales_data: ['1', '2'],
        data_mode: 1,
        store_data: { off_settlement_money: settled, no_settlement_money: open },
      }
    },
    'merchant.index/switchBusiness': (call) =>
      postsOf(call.shop, needUser(call).user_id)
        .map(({ bus_id }) => merchantOf(call.shop, bus_id))
        .filter(({ name }) => name.includes(call.params.name ?? ''))
        .map(({ id, name, logo }) => ({
          id,
          bus_id: id,
          name,
          business: { name, logo: { file_path: logo } },
        })),
  },
  compose(shop) {
    backOffice(shop)
  },
  /** By now the shopper runs the restaurant too. */
  history(shop) {
    const [cafe, , restaurant] = backOffice(shop).posts
    restaurant.type = 1
    restaurant.store_id = 0
    restaurant.power = cafe.power
  },
} satisfies Theme

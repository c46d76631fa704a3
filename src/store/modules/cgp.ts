import type { ActionContext } from 'vuex'
import type { ImageRecord, Numeric, ServerLink, Switch } from '@/common/records'
import { asSender, currentAsker, errorForAsker } from '@/common/asker'
import { tellIfLost } from '@/common/lostConnection'
import { getP, postP } from '@/common/requests'
import { debounceNew } from '@/common/timing'
import { listOf, withLists } from '@/common/values'

/**
 * The community group purchase: its settings, and the buyer's cart, which the back end keeps. A change of
 * quantity shows at once and travels with the others of the same moment.
 */
export interface CgpCartRow {
  goods_id: Numeric
  goods_num: Numeric
  goods_sku_id?: Numeric
  goods_name?: string
  image?: string
  goods_price?: Numeric
  line_price?: Numeric
  goods_sales?: Numeric
  member_coupon_price?: Numeric
  is_member_price?: Switch
  /** Why it can't be ordered now. */
  tip?: string
  category?: Numeric[]
}

export interface CgpCart {
  goods_rows?: CgpCartRow[]
  goods_total_num?: Numeric
  total_price?: Numeric
  total_line_price?: Numeric
  total_member_coupon_price?: Numeric
  /** Set: the buyer has to follow the operator's account, whose QR picture this is, before he orders. */
  need_handle?: Switch
  qr_path?: string
}

export interface CgpSetting {
  /** The composed page that is the home. */
  diy_page_id?: Numeric
  bottom?: Record<
    string,
    { unselect_image?: string; select_image?: string; text?: string; path?: ServerLink | string }
  >
  icon?: Record<string, { path?: ServerLink | string; image?: string }>
  /** The operator's customer service. */
  community?: {
    headimg?: ImageRecord[]
    title?: string
    des?: string
    mobile?: string
    community_type?: Numeric
    qrcodeimg?: ImageRecord[]
  }
}

export interface CgpState {
  setting: CgpSetting
  cartGoodsListRes: CgpCart
  /** A tap sends the whole quantity of an item, so it counts only once the quantities in the cart are `known`. */
  cartState: 'known' | 'reading' | 'unread'
}

interface CartChange {
  goods_id: Numeric
  goods_sku_id: Numeric
  all_num: number
}

type Context = ActionContext<CgpState, unknown>

const emptyCart = (): CgpCart => ({ goods_rows: [] })
const goodsUpdateQueue = new Map<string, CartChange>()
const byGoods = (one: CartChange, other: CartChange) => Number(one.goods_id) - Number(other.goods_id)

/** Fetches of the cart are numbered: an answer to one up to `stored` is out of date. */
let asked = 0
let stored = 0
/** Quantities that the cart as it was read last lacks. `since`: fetches with a higher number include them. */
const openChanges = new Map<string, CartChange & { since?: number }>()
const underWay = new Set<Promise<void>>()
/**
 * Some quantities may not have got to the back end: the number of the last fetch at that time. A later one shows
 * how the cart really is, and clears this.
 */
let doubted: number | undefined

const sendBatch = async () => {
  const goods = [...goodsUpdateQueue.values()].sort(byGoods)
  goodsUpdateQueue.clear()
  const request = () =>
    postP<{ error?: string[] } | undefined>('cgp.Cart/add', { goods: JSON.stringify(goods) })
  const { page } = currentAsker()
  const answer = await asSender(request).catch((failure) => void tellIfLost(failure))
  const errors = listOf(answer?.data?.error)
  for (const text of errors) errorForAsker(text, { page, isSender: true })
  if (!answer || errors.length) doubted = asked
  for (const change of goods) {
    const key = String(change.goods_id)
    if (openChanges.get(key) === change) openChanges.set(key, { ...change, since: asked })
  }
}

const send = async (context: Context, refetches: boolean) => {
  if (!goodsUpdateQueue.size) return
  const batch = sendBatch().then(() => {
    // A refused quantity goes back to what the cart holds.
    if (refetches) context.dispatch('fetchCartGoodsListRes').catch(() => undefined)
  })
  underWay.add(batch)
  await batch
  underWay.delete(batch)
}

const sendSoon = debounceNew((context: Context) => send(context, true), 200)

/** The cart as the back end knows it, with the quantities that people have tapped since; `shown` is what stands there. */
const withOpenChanges = (cart: CgpCart, number: number, shown: CgpCartRow[] = []): CgpCart => {
  for (const [key, { since = Infinity }] of openChanges) if (since < number) openChanges.delete(key)
  const rows = listOf(cart.goods_rows).map((row) => {
    const change = openChanges.get(String(row.goods_id))
    return change ? { ...row, goods_num: change.all_num } : row
  })
  const known = new Set(rows.map((row) => String(row.goods_id)))
  const added = [...openChanges.values()].filter((one) => one.all_num && !known.has(String(one.goods_id)))
  // What was taken out and put in again is still the same variant.
  const rowOf = ({ goods_id, all_num }: CartChange) => ({
    ...shown.find((row) => String(row.goods_id) === String(goods_id)),
    goods_id,
    goods_num: all_num,
  })
  return { ...cart, goods_rows: [...rows, ...added.map(rowOf)] }
}

export const cgp = {
  namespaced: true as const,
  state: (): CgpState => ({ setting: {}, cartGoodsListRes: emptyCart(), cartState: 'known' }),
  mutations: {
    SET_SETTING(state: CgpState, setting?: CgpSetting) {
      state.setting = setting ?? {}
    },
    SET_CART_GOODS_LIST_RES(state: CgpState, cart?: CgpCart) {
      state.cartGoodsListRes = cart ?? {}
      state.cartState = 'known'
    },
    SET_CART_STATE(state: CgpState, cartState: CgpState['cartState']) {
      state.cartState = cartState
    },
    SET_CART_GOODS_NUM_BY_ID(state: CgpState, { id, num }: { id: Numeric; num: number }) {
      const rows = (state.cartGoodsListRes.goods_rows ??= [])
      const row = rows.find((one) => String(one.goods_id) === String(id))
      if (row) row.goods_num = num
      else rows.push({ goods_id: id, goods_num: num })
    },
    FORGET_CART(state: CgpState) {
      goodsUpdateQueue.clear()
      openChanges.clear()
      doubted = undefined
      stored = asked
      state.cartGoodsListRes = emptyCart()
      state.cartState = 'known'
    },
  },
  actions: {
    async fetchSetting({ commit }: Context) {
      const answer = await getP<CgpSetting>('cgp.Index/cgpSetting')
      commit('SET_SETTING', answer.data)
      return answer
    },
    async fetchCartGoodsListRes({ commit, state }: Context) {
      const number = ++asked
      const answer = await getP<CgpCart>('cgp.Cart/cartIndex')
      if (number <= stored) return answer
      stored = number
      if (doubted !== undefined && doubted < number) doubted = undefined
      const cart = withLists(answer.data, 'goods_rows', 'goods_rows.category') ?? {}
      const { goods_rows: shown } = state.cartGoodsListRes
      commit('SET_CART_GOODS_LIST_RES', withOpenChanges(cart, number, shown))
      return answer
    },
    /** For a page that shows the cart: some of it may have been bought since it was read. */
    async openCart({ commit, dispatch }: Context) {
      const before = (stored = asked)
      commit('SET_CART_STATE', 'reading')
      try {
        await dispatch('fetchCartGoodsListRes')
      } catch (failure) {
        if (stored === before) commit('SET_CART_STATE', 'unread')
        throw failure
      }
    },
    async clearCartGoodsListRes({ commit }: Context) {
      const answer = await getP<unknown>('cgp.Cart/clear')
      stored = asked
      commit('SET_CART_GOODS_LIST_RES', emptyCart())
      return answer
    },
    doUpdateCart(context: Context, change: CartChange) {
      const { cartState } = context.state
      if (cartState === 'unread') context.dispatch('openCart').catch(tellIfLost)
      if (cartState !== 'known') return
      const key = String(change.goods_id)
      context.commit('SET_CART_GOODS_NUM_BY_ID', { id: change.goods_id, num: change.all_num })
      goodsUpdateQueue.set(key, change)
      openChanges.set(key, change)
      sendSoon(context)
    },
    /**
     * Before the cart is bought: everything that was tapped is with the back end, and what shows is what it holds.
     * False when something did not get there: people look at the cart once more. Rejects when it can't be read.
     */
    async settleCart(context: Context) {
      const isKnown = context.state.cartState === 'known'
      if (isKnown && !openChanges.size && doubted === undefined) return true
      await Promise.all([...underWay, send(context, false)])
      const wasTaken = doubted === undefined
      await context.dispatch('fetchCartGoodsListRes')
      return wasTaken && !openChanges.size
    },
  },
}

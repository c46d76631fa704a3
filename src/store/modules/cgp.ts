import type { ActionContext } from 'vuex'
import type { Numeric } from '@/common/records'
import { showError } from '@/common/messages'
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
  [member: string]: unknown
}

export interface CgpCart {
  goods_rows?: CgpCartRow[]
  [member: string]: unknown
}

export interface CgpState {
  setting: Record<string, unknown>
  cartGoodsListRes: CgpCart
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

const sendChanges = debounceNew(async (context: Context) => {
  const goods = [...goodsUpdateQueue.values()].sort(byGoods)
  goodsUpdateQueue.clear()
  const answer = await postP<{ error?: string[] } | undefined>('cgp.Cart/add', {
    goods: JSON.stringify(goods),
  }).catch(() => null)
  if (!answer) return
  listOf(answer.data?.error).forEach((text) => showError(text))
  context.dispatch('fetchCartGoodsListRes').catch(() => undefined)
}, 200)

export const cgp = {
  namespaced: true as const,
  state: (): CgpState => ({ setting: {}, cartGoodsListRes: emptyCart() }),
  mutations: {
    SET_SETTING(state: CgpState, setting?: Record<string, unknown>) {
      state.setting = setting ?? {}
    },
    SET_CART_GOODS_LIST_RES(state: CgpState, cart?: CgpCart) {
      state.cartGoodsListRes = cart ?? {}
    },
    SET_CART_GOODS_NUM_BY_ID(state: CgpState, { id, num }: { id: Numeric; num: number }) {
      const rows = (state.cartGoodsListRes.goods_rows ??= [])
      const row = rows.find((one) => String(one.goods_id) === String(id))
      if (row) row.goods_num = num
      else rows.push({ goods_id: id, goods_num: num })
    },
  },
  actions: {
    async fetchSetting({ commit }: Context) {
      const answer = await getP<Record<string, unknown>>('cgp.Index/cgpSetting')
      commit('SET_SETTING', answer.data)
      return answer
    },
    async fetchCartGoodsListRes({ commit }: Context) {
      const answer = await getP<CgpCart>('cgp.Cart/cartIndex')
      commit('SET_CART_GOODS_LIST_RES', withLists(answer.data, 'goods_rows'))
      return answer
    },
    async clearCartGoodsListRes({ commit }: Context) {
      const answer = await getP<unknown>('cgp.Cart/clear')
      commit('SET_CART_GOODS_LIST_RES', emptyCart())
      return answer
    },
    doUpdateCart(context: Context, change: CartChange) {
      context.commit('SET_CART_GOODS_NUM_BY_ID', { id: change.goods_id, num: change.all_num })
      goodsUpdateQueue.set(String(change.goods_id), change)
      sendChanges(context)
    },
  },
}

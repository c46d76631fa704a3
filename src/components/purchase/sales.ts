import { activityId, isSame } from '@/common/values'
import type { Purchase } from './checkoutRoute'

/**
 * What makes goods cheaper depends on how they are sold. Goods page, lists and checkout all ask here: nothing is promised
 * that the checkout doesn't give.
 */
interface Savings {
  /** Members pay less, and a card can be bought with the order. */
  memberPrice: boolean
  /** Red envelopes, too. */
  coupons: boolean
  points: boolean
  /** A cart keeps what is special about it. */
  cart: boolean
}

const SALES = {
  ordinary: { memberPrice: true, coupons: true, points: true, cart: true },
  group: { memberPrice: false, coupons: false, points: true, cart: false },
  flashSale: { memberPrice: false, coupons: false, points: true, cart: false },
  bargain: { memberPrice: false, coupons: false, points: true, cart: false },
  freeBill: { memberPrice: false, coupons: true, points: true, cart: false },
  /** Prizes, and what is newer than this app: the back end checks the order. */
  other: { memberPrice: false, coupons: true, points: true, cart: false },
  /** In whichever of these ways they are sold. */
  packages: { memberPrice: true, coupons: false, points: false, cart: false },
} satisfies Record<string, Savings>

type Sale = keyof typeof SALES

/** Only what goes with all of them. */
const savingsOf = (sales: Sale[]): Savings => {
  const goesWith = (saving: keyof Savings) => sales.every((sale) => SALES[sale][saving])
  return {
    memberPrice: goesWith('memberPrice'),
    coupons: goesWith('coupons'),
    points: goesWith('points'),
    cart: goesWith('cart'),
  }
}

const saleOf = ({ orderType }: Purchase) => (orderType && orderType in SALES ? (orderType as Sale) : 'other')

/** At the checkout. */
export const savingsAt = (purchase: Purchase) => {
  const hasPackages = !purchase.isCart && purchase.packages
  const isFlashSale = !purchase.isCart && purchase.flashSaleId
  return savingsOf([
    saleOf(purchase),
    ...(isFlashSale ? (['flashSale'] as const) : []),
    ...(hasPackages ? (['packages'] as const) : []),
  ])
}

interface SoldGoods {
  /** 1: flash sale. Rows of lists name it in either way. */
  activity_type?: unknown
  sale_type?: unknown
  spike_id?: unknown
  free_id?: unknown
  is_meal?: unknown
}

/**
 * For a goods record, or a row of a list. A group or a bargain doesn't count: the same goods can be bought without it,
 * with all savings. What counts here leaves no other way to buy them.
 */
export const savingsWith = (goods: SoldGoods) => {
  const isFlashSale = [goods.activity_type, goods.sale_type].some((type) => isSame(type, 1))
  const sales: [Sale, unknown][] = [
    ['flashSale', activityId(goods.spike_id) || isFlashSale],
    ['freeBill', activityId(goods.free_id)],
    ['packages', isSame(goods.is_meal, 1)],
  ]
  return savingsOf(sales.flatMap(([sale, isSo]) => (isSo ? sale : [])))
}

/** Members pay less for it. */
export const hasMemberPrice = (goods: SoldGoods & { is_member_price?: unknown }) =>
  isSame(goods.is_member_price, 1) && savingsWith(goods).memberPrice

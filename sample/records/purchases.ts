import type { ActivityCard, Address, Holder, MemberCard } from '../../src/pages/subPages/flow/api.ts'
import type { UserCoupon } from '../../src/common/userCoupon.ts'
import { picture } from '../pictures.ts'

export interface SavedAddress extends Address {
  user_id: number
  /** Ids of province, city and district. */
  codes: string[]
}

let nextAddress = 201

export const createAddress = (given: Partial<SavedAddress> = {}): SavedAddress => ({
  address_id: nextAddress++,
  user_id: 0,
  name: '林小满',
  phone: '13800000000',
  detail: '文三路 398 号 东方通信大厦 3 幢 1206 室',
  default: 0,
  region: { province: '浙江省', city: '杭州市', region: '西湖区' },
  codes: ['330000000', '330100000', '330106000'],
  lat: '30.276820',
  lng: '120.130510',
  ...given,
})

let nextHolder = 401

export const createHolder = (given: Partial<Holder> = {}): Holder => ({
  info_id: nextHolder++,
  name: '林小满',
  phone: '13800000000',
  credit_no: '330106199503120028',
  default: 0,
  ...given,
})

/** Coupons and red envelopes that a new account holds. */
export const createUserCoupons = (): UserCoupon[] => {
  const now = Math.round(Date.now() / 1000)
  const dates = { stime: String(now - 86400), etime: String(now + 30 * 86400), expire_type: 10 }
  return [
    {
      ...{ ...dates, user_coupon_id: 31, name: '满 60 减 15', coupon_type: 10, reduce_price: '15.00' },
      ...{ rule: 0, rule_min_money: '60.00', use_desc: '全场通用，特价商品除外' },
    },
    {
      ...{ ...dates, user_coupon_id: 32, name: '八五折，最多减 20', coupon_type: 20, discount: '8.5' },
      ...{ rule: 1, rule_min_money: '0.00', max_price_type: 1, max_price: '20.00' },
    },
    {
      ...{ ...dates, user_coupon_id: 33, name: '运费立减', coupon_type: 30, reduce_price: '6.00' },
      ...{ rule: 1, rule_min_money: '0.00' },
    },
    {
      ...{ ...dates, user_coupon_id: 34, name: '老朋友红包', coupon_type: 10, reduce_price: '2.00' },
      ...{ rule: 1, rule_min_money: '0.00', bonus_id: 9 },
    },
  ]
}

export const memberCards: MemberCard[] = [
  {
    ...{ card_id: 1, card_title: '拾光会员 季卡', card_price: '29.00', card_marking_price: '39.00' },
    ...{ card_type: 1, card_time_date: 90 },
  },
  {
    ...{ card_id: 2, card_title: '拾光会员 年卡', card_price: '88.00', card_marking_price: '128.00' },
    ...{ card_type: 1, card_time_date: 365, coupon: { name: '下午茶折扣' }, coupon_number: 4 },
  },
]

/** Prepaid cards of the family: a trip costs their holders a seat on the coach. */
export const tripCards: Omit<ActivityCard, 'info_id'>[] = [
  {
    ...{ id: 501, card_title: '江南古镇年卡', name: '林小满', phone: '13800000000', is_member_text: '会员' },
    ...{ id_card: '330106199503120028', status_label: '2027-06-30 前可用', discount_price: '19.90' },
    card_image: picture('🏮', { width: 320, height: 220, tone: 5 }),
  },
  {
    ...{ id: 502, card_title: '江南古镇亲子卡', name: '周小路', phone: '13900000003' },
    ...{ id_card: '330106199001010011', status_label: '还可用 3 次', discount_price: '19.90' },
    card_image: picture('👨‍👧', { width: 320, height: 220, tone: 190 }),
  },
]

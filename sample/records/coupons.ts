const DAY = 24 * 60 * 60 * 1000

/** Coupons that anybody can take once. */
export const createCoupons = () => {
  const [start_time, end_time] = [Date.now() - 5 * DAY, Date.now() + 25 * DAY]
  const dates = { start_time, end_time, expire_type: 10, held: false }
  return [
    {
      ...dates,
      coupon_id: 11,
      name: '新客立减',
      coupon_type: 10,
      reduce_price: '15.00',
      rule: 0,
      rule_min_money: '60.00',
    },
    {
      ...dates,
      coupon_id: 12,
      name: '下午茶折扣',
      coupon_type: 20,
      discount: '8.50',
      rule: 1,
      rule_min_money: '0.00',
    },
    {
      ...dates,
      coupon_id: 14,
      name: '手气券',
      coupon_type: 40,
      min: '1',
      max: '20',
      rule: 1,
      rule_min_money: '0.00',
    },
  ]
}

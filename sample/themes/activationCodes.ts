import { pay } from '../records/deals.ts'
import { findListing } from '../records/goods.ts'
import { lineOf } from '../records/orderLines.ts'
import { createOrder } from '../records/orders.ts'
import { Done, needUser, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'

export const WINTER_CODE = 'DONGZHI2026'
const CODES = [WINTER_CODE, 'HUPAN8866']
/** The gift package that each of them stands for. */
const PACKAGE = '121'

const spent = themeMemory(() => new Set<string>())

const packageOf = (call: Call) => {
  needUser(call)
  const { code } = call.params
  if (!CODES.includes(code)) throw new Refusal('激活码不存在，请核对后重试')
  if (spent(call.shop).has(code)) throw new Refusal('该激活码已被使用')
  return findListing(call, PACKAGE)
}

/** Codes that the operator hands out; each becomes an order once. */
export default {
  routes: {
    'activation.Activation/getActivationCodeDetail': (call) => {
      const { gift = [] } = packageOf(call).goods
      return {
        goods: { gift: gift.map(({ title, price }, index) => ({ gift_id: index + 1, title, price })) },
      }
    },
    'activation.Activation/useActivationCode': (call) => {
      const line = lineOf(packageOf(call), undefined, 1)
      const { user_id, nickName: name, mobile: phone } = needUser(call)
      const order = createOrder({
        user_id,
        // Nothing would come back for it.
        lines: [{ ...line, after_sales: 10 }],
        express_type: 3,
        total_price: line.price,
        coupon_price: line.price,
        buyer: { name, phone },
      })
      const fault = pay(call.shop, order, 'zero')
      if (fault) throw new Refusal(fault)
      call.shop.orders.unshift(order)
      spent(call.shop).add(call.params.code)
      return new Done('激活成功')
    },
  },
} satisfies Theme

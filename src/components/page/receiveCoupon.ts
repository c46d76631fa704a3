import { app } from '@/common/app'
import type { CouponRecord } from '@/components/coupon/terms'
import type { Numeric } from '@/common/records'
import type { Submission } from '@/common/submission'
import { isSame } from '@/common/values'
import { takeCoupon } from '@/components/coupon/api'
import { couponExchange } from '@/components/coupon/matters'
import { showModal } from '@/platform/dialogs'

const offerGoods = async (id: Numeric, word: string) => {
  const { confirm } = await showModal({
    title: '领取成功!',
    content: `快去使用您的${word}吧`,
    cancelText: '以后再说',
    confirmText: '立即使用',
  })
  if (confirm) app.navigationTo({ url: 'pages/subPages/coupon/goods', query: { coupon_id: id } })
}

/**
 * Takes a coupon that a layout offers, which was asked for at `askedAt`, and tells what it is good for; false when the
 * person doesn't hold it now.
 */
export const receiveCoupon = async (
  taking: Pick<Submission, 'send'>,
  coupon: CouponRecord,
  word: string,
  askedAt: number,
) => {
  const id = coupon.coupon_id ?? ''
  let isHeld = false
  const hold = () => void (isHeld = true)
  const request = async () => {
    const answer = await takeCoupon(id)
    hold()
    return answer
  }
  await taking.send(request, {
    ...couponExchange(coupon, askedAt, hold),
    then: ({ msg }) => {
      if (isSame(coupon.suit_goods_type, 1)) offerGoods(id, word)
      else app.showSuccess(msg ?? '')
    },
  })
  return isHeld
}

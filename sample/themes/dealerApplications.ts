/*
 * Lets a shop's users apply to become distributors and works out where an application stands.
 * Applications live in a memory per shop, while the right to sell is the `dealer_user` flag on the
 * user, which `approve` sets after an application, a membership or a purchase. No timer runs here:
 * a waiting application is settled when it is read through `reviewedApplication`, so that call has
 * to come before a look at the flag. `compose` sets the application fee and listens for paid
 * orders.
 */
import { now } from '../clock.ts'
import { payFor } from '../payments.ts'
import { cents, cheapestFirst } from '../prices.ts'
import { inviterOf, promotedGoods } from '../records/dealers.ts'
import { isReviewed, OPERATOR } from '../records/operator.ts'
import type { User } from '../records/user.ts'
import { qrCode } from '../qrCodes.ts'
import type { Shop } from '../shop.ts'
import { needUser, once, pageOf, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'

interface DealerApplication {
  user_id: number
  name: string
  /** 10 waits, 20 approved, 30 refused. */
  status: number
  reason: string
  at: number
}

/** Who wants to sell, and what the operator asks for it. */
export const dealerApplications = themeMemory(() => ({
  /** 3: only who buys certain goods sells; 4: only members. */
  condition: 0,
  /** Nobody looks at applications. */
  isOpenToAll: false,
  /** 1: new distributors are to follow the operator's account. */
  followsAccount: 0,
  /** The newest first. */
  all: [] as DealerApplication[],
}))

/**
 * Called without an application when a membership or a purchase brings the right to sell; then
 * only the flag changes and older applications keep their status.
 */
const approve = (user: User, application?: DealerApplication) => {
  user.dealer_user = 1
  if (application) application.status = 20
}

/** Somebody's newest application, after the operator has had his time for it. */
export const reviewedApplication = (shop: Shop, user: User) => {
  // `find` stops at the first match, which is the newest because `submit` puts new ones in front.
  const own = dealerApplications(shop).all.find(({ user_id: id }) => id === user.user_id)
  if (own?.status === 10 && isReviewed(own.at)) approve(user, own)
  return own
}

/** Some operators let everybody sell who buys a membership. */
export const approveMember = ({ shop, user }: Call) => {
  if (user && dealerApplications(shop).condition === 4) approve(user)
}

const stateOf = ({ shop, user }: Call) => {
  const { condition } = dealerApplications(shop)
  // Comes first because it may set the `dealer_user` that the next line tests. Without an
  // application, `condition` goes out as the status; its 0, 3 or 4 can't be mistaken for 10, 20 or
  // 30.
  const own = user && reviewedApplication(shop, user)
  if (user?.dealer_user) return { apply_status: 20 }
  return { apply_status: own?.status ?? condition, reject_reason: own?.reason ?? '', real_name: own?.name }
}

/**
 * A price of exactly 5000 cents counts. The list on offer and the check of paid orders both use
 * this, so what is shown is also what qualifies.
 */
const entryGoods = (shop: Shop) =>
  promotedGoods(shop).filter(({ goods_price: price }) => cents(price) >= 5000)

/** Whose invitation somebody has followed. */
const inviterName = (call: Call) => {
  const user = needUser(call)
  const named = call.shop.users.find(({ user_id: id }) => String(id) === call.params.referee_id)
  // An inviter on record wins over the `referee_id` of the call, and that id can't make somebody
  // his own inviter.
  return (inviterOf(call.shop, user) ?? (named === user ? undefined : named))?.nickName ?? OPERATOR
}

const RIGHTS = [
  '<p>· 自己下单有返利，好友下单有佣金</p>',
  '<p>· 专属海报和文案，一键分享</p>',
  '<p>· 佣金满 10 元即可提现，最快当天到账</p>',
].join('')

export default {
  routes: {
    'user.dealer.Apply/is_distributor': (call) => {
      const { nickName, real_name, mobile } = needUser(call)
      const { followsAccount: is_dealer_wechat } = dealerApplications(call.shop)
      const state = stateOf(call)
      return {
        mobile,
        referee_name: inviterName(call),
        license: RIGHTS,
        user_diy: '2',
        is_dealer_wechat,
        wechat_image: qrCode('https://example.com/follow'),
        ...state,
        real_name: state.real_name || real_name || nickName,
      }
    },
    'user.dealer.Apply/submit': once((call) => {
      const user = needUser(call)
      const { real_name: name, mobile, form_submit_id = '' } = call.params
      if (!name || !mobile) throw new Refusal('请填写姓名和手机号')
      // Any other `become` makes the fee 0, which skips the payment below and stores at once.
      const price = String(call.shop.setting.become) === '5' ? cents(call.shop.setting.apply_pay_price) : 0
      if (price && !call.isPost) throw new Refusal('请先支付申请费用')
      const { all, isOpenToAll } = dealerApplications(call.shop)
      const needNew = () => {
        // Has to run before the flag is tested: a waiting application whose time is up is approved
        // here, and the user then reads that he is a distributor already.
        const isWaiting = reviewedApplication(call.shop, user)?.status === 10
        if (user.dealer_user) throw new Refusal('您已经是推广员')
        if (isWaiting) throw new Refusal('您的申请正在审核中，请耐心等待')
      }
      needNew()
      // Checks again, since another application may have been stored or approved between the
      // request and the payment.
      const store = () => {
        needNew()
        all.unshift({ user_id: user.user_id, name, status: 10, reason: '', at: now() })
        if (isOpenToAll) approve(user, all[0])
      }
      if (price) return payFor(call, price, '推广员申请费', store)
      store()
      return isOpenToAll ? null : { form_submit_id }
    }),
    'user.dealer.goods/bedealerGoods': (call) =>
      pageOf(
        // The app names the price of the last choice.
        entryGoods(call.shop).map((goods) => ({ ...goods, sku: cheapestFirst(goods.sku).reverse() })),
        { ...call.params, listRow: '6' },
      ),
  },
  compose(shop) {
    shop.setting.become = 5
    shop.setting.apply_pay_price = '9.90'
    shop.onPaid.push(({ user_id, lines }) => {
      const buyer = shop.users.find((one) => one.user_id === user_id)
      const ids = entryGoods(shop).map(({ goods_id: id }) => String(id))
      const buysIn = lines.some(({ goods_id: id }) => ids.includes(String(id)))
      if (buyer && buysIn && dealerApplications(shop).condition === 3) approve(buyer)
    })
  },
} satisfies Theme

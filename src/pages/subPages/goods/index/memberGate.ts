import { reactive } from 'vue'
import { isSame } from '@/common/values'
import { store } from '@/store'
import type { GoodsRecord } from './goodsRecord'

/** What only members get here, and the popups that say so. */
export class MemberGate {
  isMemberExclusiveGoods = false
  /** A coupon is for members. */
  openMemberPopupVisible = false
  /** The goods is for members. */
  memberBuyPopupVisible = false
  /** The operator has a word for whoever comes to the goods. */
  memberCardPopupVisible = false

  constructor(private goods: GoodsRecord) {}

  judgeGoods() {
    const { member_exclusive, member_exclusive_remark, member_exclusive_url } = this.goods.detail ?? {}
    const isLoggedIn = Boolean(store.state.userInfo?.user_id)
    this.isMemberExclusiveGoods = isSame(member_exclusive, 1)
    this.memberCardPopupVisible = Boolean(member_exclusive_remark && member_exclusive_url && isLoggedIn)
  }

  /** True when the purchase stops here. */
  checkAndShowFollowGzhPopupVisible() {
    const isStopped = this.isMemberExclusiveGoods && !isSame(this.goods.detail?.user_is_member, 1)
    if (isStopped) this.memberBuyPopupVisible = true
    return isStopped
  }

  /** Not the operator's word: whoever doesn't take it goes back. */
  decline() {
    this.openMemberPopupVisible = false
    this.memberBuyPopupVisible = false
  }

  closeAll() {
    this.decline()
    this.memberCardPopupVisible = false
  }
}

export const memberGate = (goods: GoodsRecord) => reactive(new MemberGate(goods)) as MemberGate

import { reactive } from 'vue'
import { app } from '@/common/app'
import { isMember, loggedIn, told, type Known } from '@/common/person'
import { isSame } from '@/common/values'
import type { GoodsRecord } from './goodsRecord'

/** What only members get here, and the popups that say so. */
export class MemberGate {
  isMemberExclusiveGoods = false
  /** A coupon is for members. */
  openMemberPopupVisible = false
  /** The goods is for members. */
  memberBuyPopupVisible = false
  /** The operator has written a text for people who come here without the membership card. */
  private hasWord = false

  constructor(private goods: GoodsRecord) {}

  get member(): Known {
    return isMember(told(this.goods.detail, 'user_is_member'))
  }

  get memberCardPopupVisible() {
    return this.hasWord && this.member === 'no'
  }

  judgeGoods() {
    const { member_exclusive, member_exclusive_remark, member_exclusive_url } = this.goods.detail ?? {}
    this.isMemberExclusiveGoods = isSame(member_exclusive, 1)
    this.hasWord = Boolean(member_exclusive_remark && member_exclusive_url)
  }

  /** True when the purchase stops here. */
  checkAndShowFollowGzhPopupVisible() {
    if (!this.isMemberExclusiveGoods || this.member === 'yes') return false
    if (this.member === 'no') this.memberBuyPopupVisible = true
    else if (loggedIn() === 'no') app.doLogin()
    // Nobody knows yet who he is: the back end decides.
    else return false
    return true
  }

  /**
   * True if he is no member and can't take the coupon. If nobody knows, he goes on, and the back end asks for a login.
   */
  stopsCoupon() {
    this.openMemberPopupVisible = this.member === 'no'
    return this.openMemberPopupVisible
  }

  /** Leaves the operator's text open: whoever declines that goes back. */
  decline() {
    this.openMemberPopupVisible = false
    this.memberBuyPopupVisible = false
  }

  closeAll() {
    this.decline()
    this.hasWord = false
  }
}

export const memberGate = (goods: GoodsRecord) => reactive(new MemberGate(goods)) as MemberGate

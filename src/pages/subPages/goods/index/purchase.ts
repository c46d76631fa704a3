import { nextTick, reactive } from 'vue'
import { app } from '@/common/app'
import { sharedNow } from '@/common/clock'
import { deepGet } from '@/common/util'
import { isSame, toNumber } from '@/common/values'
import type GoodsBuyMenu from '@/components/template/GoodsBuyMenu.vue'
import type { SkuSubmit, SubmitType } from '@/components/template/GoodsBuyMenu.vue'
import { showModal } from '@/platform/dialogs'
import { store } from '@/store'
import type { ActivitySchedule } from './activitySchedule'
import { Cart } from './cart'
import type { GoodsRecord } from './goodsRecord'
import type { MemberGate } from './memberGate'
import type { OpenGroups } from './openGroups'
import { OrderMinimum } from './orderMinimum'
import {
  channelRefusal,
  checkoutQuery,
  checkoutRefusal,
  findSku,
  isOrdinary,
  packageWithStock,
  purchaseButtons,
  saleRefusal,
  startRefusal,
  type PurchaseButton,
} from './purchaseRules'

const JOIN_GROUPS = 350
const ONE_OPENING = 1000

export type SkuSheet = InstanceType<typeof GoodsBuyMenu>

const isSwitchedOn = (setting: string) => isSame(deepGet(store.getters.getappSetting, setting), 1)

/** What has been chosen of the goods, and the road from a buy button to the page where the purchase goes on. */
export class Purchase {
  goods_num = 1
  goods_sku_id = ''
  /** "1" alone, "2" as a group. */
  group_buy_type: string | null = null
  cart = new Cart()
  minimum: OrderMinimum
  /** The next variant that is picked starts a bargain. */
  private isToBargain = false
  private checkoutOpenedAt = 0
  /** Where the variant is picked. */
  private sheet!: SkuSheet

  constructor(
    private goods: GoodsRecord,
    private schedule: ActivitySchedule,
    private members: MemberGate,
    private groups: OpenGroups,
  ) {
    this.minimum = new OrderMinimum(goods)
  }

  /** The cart takes neither community goods nor phone top-ups. */
  get isOpenCard() {
    return isSwitchedOn('share.cart_open') && ![40, 70].includes(toNumber(this.goods.detail?.transport_type))
  }

  get buttons(): PurchaseButton[] {
    const { detail, activities, isBargain, has_stock } = this.goods
    if (!detail) return []
    const { status, etLeftTime } = this.schedule.activityStatus
    return purchaseButtons(detail, {
      activities: { ...activities, bargain_id: isBargain ? activities.bargain_id : '' },
      status,
      isInNotice: Boolean(etLeftTime),
      isSoldOut: has_stock,
      isCartOpen: this.isOpenCard,
    })
  }

  /** Why nothing is sold now. */
  get refusal() {
    return saleRefusal(this.buttons)
  }

  useSheet(sheet: SkuSheet) {
    this.sheet = sheet
  }

  /** The goods has come again: a buyer behind an open sheet or notice keeps what was chosen. */
  renewChoice() {
    const skus = this.goods.detail?.sku ?? []
    const isChoosing = this.sheet.showBuyMenu || this.sheet.showBuytips
    if (!isChoosing || !findSku(skus, this.goods_sku_id)) this.goods_sku_id = skus[0]?.spec_sku_id ?? ''
  }

  async start(kind: PurchaseButton) {
    // These buttons name no package: the one that was looked at last isn't meant.
    this.renewChoice()
    await nextTick()
    if (kind === 'cart') this.onToggleTrade(false, 'addCart')
    else if (kind === 'buy' || kind === 'outright') this.onToggleTrade()
    else if (kind === 'alone') this.isGroupToggleTrade('1')
    else if (kind === 'group') this.isGroupToggleTrade('2')
    else if (kind === 'bargain') this.isBargainToggleTrade()
  }

  /** The row of variants: on a group goods it means buying alone until a group button says otherwise. */
  openSpecs() {
    if (this.goods.group_id) this.group_buy_type ??= '1'
    nextTick(() => this.onToggleTrade())
  }

  handleBtnSpecTap(skuId: string) {
    if (this.choosePackage(skuId)) nextTick(() => this.sheet.onToggleTrade())
  }

  jumpTocheckout(skuId: string) {
    if (this.choosePackage(skuId)) this.submit()
  }

  /** Its own button sells it alone, whatever has been looked at before. */
  private choosePackage(skuId: string) {
    if (this.members.checkAndShowFollowGzhPopupVisible()) return false
    this.isToBargain = false
    this.group_buy_type = '1'
    this.goods_sku_id = skuId
    return true
  }

  /** A variant has been picked. */
  goodsSubmit({ btnType, goods_num: count, goods_price: price, goods_sku_id: skuId }: SkuSubmit) {
    if (isSame(this.goods.detail?.spec_type, 20) && this.isTooCheap(price, btnType, skuId)) return
    this.goods_num = count
    this.goods_sku_id = skuId
    if (this.isToBargain) this.openBargain()
    else if (btnType === 'joinGroups') this.joinGroups()
    else if (btnType === 'addCart') this.cart.addCart(this.goods.goods_id, skuId)
    else this.submit()
  }

  /** Carts sell at the ordinary price: what is bought in an activity isn't put into the store's. */
  private isTooCheap(price: unknown, kind: SubmitType | '', skuId?: string) {
    const isPlain = !this.isToBargain && isOrdinary(this.goods.activities, this.group_buy_type)
    return (kind === 'addCart' || isPlain) && this.minimum.isTooCheap(price, skuId)
  }

  private submit() {
    const { detail, activities, limits, isMeal, options } = this.goods
    if (!detail) return
    if (this.refusal) return app.showError(`${this.refusal}，暂时不能购买`)
    const needsRealName = isSwitchedOn('share.is_force_real') && !store.state.userInfo?.real_name
    const refusal = checkoutRefusal(detail, limits, { now: sharedNow(), needsRealName })
    if (refusal === 'realName') return this.askForRealName()
    if (refusal) return app.showError(refusal)
    if (isMeal) this.goods_sku_id = packageWithStock(detail.sku, this.goods_sku_id)
    // A second tap must not open a second checkout.
    if (Date.now() - this.checkoutOpenedAt < ONE_OPENING) return
    this.checkoutOpenedAt = Date.now()
    const query = checkoutQuery(detail, activities, {
      goods_num: this.goods_num,
      goods_sku_id: this.goods_sku_id,
      groupBuyType: this.group_buy_type,
      is_reservation_many: options.is_reservation_many,
    })
    const success = () => (this.sheet.showBuyMenu = false)
    app.navigationTo({ url: `pages/subPages/flow/checkout?${app.urlEncode(query)}`, success })
  }

  private openBargain() {
    const { goods_id, bargain_id, again_bargain } = this.goods
    const query = app.urlEncode({ goods_id, goods_sku_id: this.goods_sku_id, bargain_id, again_bargain })
    app.navigationTo({ url: `pages/subPages/bargain/index/index?${query}` })
    this.sheet.showBuyMenu = false
  }

  private joinGroups() {
    this.sheet.showBuyMenu = false
    setTimeout(() => this.groups.showAll(), JOIN_GROUPS)
  }

  private onToggleTrade(toBargain = false, kind: SubmitType | '' = '') {
    const { detail, group_id, isBargain } = this.goods
    if (!app.validateUserInfo()) return app.doLogin()
    if (!detail) return
    this.isToBargain = isBargain && toBargain
    const shownPrice = isSame(detail.sale_type, 1) ? detail.sku[0]?.goods_price : detail.goods_min_price
    if (!isSame(detail.spec_type, 20) && this.isTooCheap(shownPrice, kind)) return
    if (this.members.checkAndShowFollowGzhPopupVisible()) return
    if (group_id) {
      const { status } = this.schedule.activityStatus
      if (status === 0) return app.showError('活动暂未开始')
      if (status === 2) return app.showError('活动已结束')
    }
    // A bargain is about the price alone; the next ordinary opening shows the stock again.
    this.sheet.disabledTally = this.isToBargain
    this.sheet.hideStock = this.isToBargain
    this.sheet.onToggleTrade(kind)
  }

  private isGroupToggleTrade(type: '1' | '2') {
    const refusal = this.activityRefusal(this.goods.groupData?.channel, '拼团')
    if (refusal) return app.showError(refusal)
    this.group_buy_type = type
    nextTick(() => this.onToggleTrade())
  }

  private isBargainToggleTrade() {
    const { bargainData } = this.goods
    const refusal = this.activityRefusal(bargainData?.channel, '砍价')
    if (refusal) return app.showError(refusal)
    if (!Number(bargainData?.is_buy_num ?? 0)) return app.showError('已达到发起砍价上限，无法发起砍价')
    this.onToggleTrade(true)
  }

  private activityRefusal(channel: Parameters<typeof channelRefusal>[0], activity: '拼团' | '砍价') {
    const { status } = this.schedule.activityStatus
    return (
      channelRefusal(channel, app.getClientType(), activity) || startRefusal(status, this.goods.has_stock)
    )
  }

  private async askForRealName() {
    const { confirm } = await showModal({
      title: '友情提示',
      content: '您还未实名认证，请实名认证后再下单',
      confirmText: '立即认证',
    })
    if (confirm) app.navigationTo({ url: 'pages/subPages/withdraw/apply/authentication' })
  }
}

export const purchase = (...parts: ConstructorParameters<typeof Purchase>) =>
  reactive(new Purchase(...parts)) as Purchase

import { reactive } from 'vue'
import type { Numeric } from '@/common/records'
import { firstImage, isSame, toNumber } from '@/common/values'
import type { GoodsDetail, GroupActivity, Sku, SpecGroup } from './goods'
import {
  choose,
  chosenTitles,
  findChosenSku,
  findSku,
  firstChoice,
  groupStockOf,
  isComplete,
  isLeftOut,
  isOutside,
  isSoldOut,
  noChoice,
  onlySku,
} from './skuChoice'

/**
 * How goods are bought, from the tap to the order: as usual ("buy"), alone though groups buy it cheaper ("alone"),
 * outright though its price could be bargained down ("outright"), by opening a group or joining an open one, by starting
 * a bargain, or later, from the cart.
 */
export type PurchaseWay = 'buy' | 'alone' | 'outright' | 'group' | 'join' | 'bargain' | 'cart'

/** At the group's price and out of its stock. */
export const isAsGroup = (way: PurchaseWay) => way === 'group' || way === 'join'

/** One more piece would exceed what each person may buy in the group. */
export const isGroupLimitReached = ({ is_limit, limit_num, buyNumber }: Partial<GroupActivity>) =>
  isSame(is_limit, 1) && typeof buyNumber === 'string' && toNumber(buyNumber) >= Number(limit_num)

export interface Offer {
  goods: GoodsDetail | null
  specs: SpecGroup[]
  group: Partial<GroupActivity> | null
  /** An activity is on: the choice starts empty, and some variants take no part. */
  isActivity: boolean
}

/** A variant that is bought, one piece of it. */
export interface PickedVariant {
  way: PurchaseWay
  skuId: string
  price: Numeric
}

/** The second of two quick taps falls on what the first one has opened or uncovered. */
const DOUBLE_TAP = 500

/** How the goods of a page are bought, and as which variant: shown by `SkuSheet` if there is something to choose. */
export class VariantChoice {
  way: PurchaseWay = 'buy'
  isOpen = false
  /** The notice is open that buyers have to read first (`buy_tip`). */
  isTipOpen = false
  private chosen: string[] = []
  /** The package that was tapped. */
  private packageId = ''
  /** The variant that a complete choice named last. */
  private lastId = ''
  /** Somebody has picked the variant, and the page hasn't merely proposed it. */
  private hasTapped = false
  /** Of which goods. */
  private goodsId: Numeric = ''
  private movedAt = 0

  constructor(
    private offer: () => Offer,
    private take: (pick: PickedVariant) => void,
  ) {}

  get goods() {
    return this.offer().goods
  }

  get specs() {
    return this.offer().specs
  }

  get hasChoice() {
    const { goods, specs, skus } = this
    return isSame(goods?.spec_type, 20) && !isSame(goods?.is_meal, 1) && !onlySku(specs, skus)
  }

  /** The variant that a complete choice names. */
  get marked() {
    return this.hasChoice ? findChosenSku(this.skus, this.chosen) : undefined
  }

  /** All is chosen, and there is no such variant. */
  get isMissing() {
    return this.hasChoice && !this.marked && isComplete(this.specs, this.chosen)
  }

  get titles() {
    return chosenTitles(this.specs, this.chosen)
  }

  /** The variant whose price, picture and stock show. */
  get shown() {
    const { marked, goods, isAsGroup } = this
    const sku = marked ?? findSku(this.skus, this.lastId) ?? this.skus[0]
    // Without a complete choice the first variant gives price and stock, in a group the last one matched.
    const priced = marked ?? (isAsGroup ? sku : this.skus[0])
    const stock = isAsGroup ? priced && groupStockOf(priced) : (this.hasTapped ? priced : marked)?.stock_num
    return {
      price: this.priceOf(priced),
      linePrice: sku?.line_price ?? '',
      saving: sku?.coupon_price ?? 0,
      stock: this.isMissing ? 0 : (stock ?? goods?.sku_count ?? ''),
      picture: sku?.image?.file_path || firstImage(goods?.image),
    }
  }

  get hasStock() {
    return !isSoldOut(this.shown.stock)
  }

  /** A group that has ended meanwhile sells as usual. */
  get isAsGroup() {
    return isAsGroup(this.way) && Boolean(this.offer().group)
  }

  get isLimitReached() {
    return this.isAsGroup && isGroupLimitReached(this.offer().group ?? {})
  }

  /** Others have opened groups that can be joined. */
  get canJoin() {
    const { is_show_groups, groupsNumber } = this.offer().group ?? {}
    return this.isAsGroup && isSame(is_show_groups, 1) && toNumber(groupsNumber) > 0
  }

  isChosen(group: number, id: Numeric) {
    return isSame(this.chosen[group], id)
  }

  isDisabled(group: number, id: Numeric) {
    return this.leavesSomeOut && isOutside(this.skus, this.chosen, group, String(id))
  }

  tapItem(group: number, id: Numeric) {
    if (this.isDisabled(group, id)) return
    this.chosen = choose(this.chosen, group, String(id), this.offer().isActivity)
    this.lastId = this.marked?.spec_sku_id ?? this.lastId
    this.hasTapped = true
    this.movedAt = 0
  }

  /** The goods have been read again: whoever has chosen keeps his choice while that variant is still sold. */
  renew() {
    const { marked, specs, isOpen, isTipOpen, goods, goodsId } = this
    const isSold = marked && !(this.leavesSomeOut && isLeftOut(marked))
    const hasChosen = isOpen || isTipOpen || (this.hasTapped && isSame(goods?.goods_id, goodsId))
    this.goodsId = goods?.goods_id ?? ''
    if (hasChosen && (isSold || !isComplete(specs, this.chosen))) return
    this.hasTapped = false
    // He must not get another variant unasked.
    const isBlank = hasChosen || this.offer().isActivity
    const find = (chosen: string[]) => findChosenSku(this.skus, chosen)
    this.chosen = isBlank ? noChoice(specs) : firstChoice(specs, find)
    this.lastId = this.marked?.spec_sku_id ?? ''
  }

  /** `packageId`: the package whose button was tapped. */
  start(way: PurchaseWay, packageId = '') {
    if (this.hasChoice && this.isSecondTap()) return
    this.way = way
    this.packageId = packageId
    if (!this.hasChoice) return this.confirm(way)
    if (this.offer().isActivity) this.chosen = noChoice(this.specs)
    this.isOpen = true
    this.movedAt = Date.now()
  }

  close() {
    if (this.isSecondTap()) return
    this.isOpen = false
    this.movedAt = Date.now()
  }

  confirm(way = this.way) {
    if (this.hasChoice && (!this.isOpen || this.isSecondTap())) return
    this.way = way
    if (this.goods?.buy_tip) this.isTipOpen = true
    else this.finish()
  }

  acceptTip() {
    this.isTipOpen = false
    this.finish()
  }

  closeTip() {
    this.isTipOpen = false
  }

  private get skus() {
    return this.goods?.sku ?? []
  }

  /** Whoever buys alone takes no part in the group, and may have what it leaves out. */
  private get leavesSomeOut() {
    const { isActivity, group } = this.offer()
    return isActivity && (!group || this.isAsGroup)
  }

  private priceOf(sku?: Sku): Numeric {
    return (this.isAsGroup ? sku?.groups_price : sku?.goods_price) ?? ''
  }

  private isSecondTap() {
    return Date.now() - this.movedAt < DOUBLE_TAP
  }

  private finish() {
    const isNamed = this.hasChoice || Boolean(this.packageId)
    const named = this.hasChoice ? this.marked : findSku(this.skus, this.packageId)
    // What was chosen may have gone while the buyer read the notice.
    if (isNamed && !named) return
    const sku = isNamed ? named : this.skus[0]
    this.isOpen = false
    this.movedAt = Date.now()
    this.take({ way: this.way, skuId: sku?.spec_sku_id ?? '', price: this.priceOf(sku) })
  }
}

export const variantChoice = (...parts: ConstructorParameters<typeof VariantChoice>) =>
  reactive(new VariantChoice(...parts)) as VariantChoice

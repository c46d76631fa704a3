import { reactive } from 'vue'
import { app } from '@/common/app'
import { isSame } from '@/common/values'
import { store } from '@/store'
import type { LoadOptions } from '@/platform/routes'
import type { Address, OrderPreview, PickUpStore, ShopOrder } from '../api'
import { deliveryAtStart, isBooking, offeredDeliveries, type Delivery, type DeliveryKind } from './delivery'

type Stores = Record<string, PickUpStore | null | undefined>

// The back end writes none as [] too.
const givenAddress = ({ address }: OrderPreview) => (address?.address_id ? address : null)
const givenStore = ({ store }: OrderPreview | ShopOrder) => (store?.id ? store : null)

/** How the order reaches its buyer, and where: what was chosen on other pages goes before what the back end offers. */
export class DeliveryChoice {
  expressType: DeliveryKind = 'express'
  navList: Delivery[] = []
  address: Address | null = null
  /** Of a single purchase; the shops of a cart have one each. */
  store: PickUpStore | null = null
  /** What a checkout below has chosen, and who did. */
  private found = {
    owner: app.getUserId(),
    address: store.state.addressData,
    stores: store.state.storeData,
  }

  open(query: LoadOptions) {
    this.expressType = deliveryAtStart(query)
  }

  /** Whether the page shows it; the shops of a cart that is fetched show their stores themselves. */
  isShown(query: LoadOptions) {
    const { transport_type: type, is_express: isExpress, isCart } = query
    if (isCart === '1' && this.expressType === 'self' && this.navList.length < 2) return false
    return type === '20' || type === '40' || ((isBooking(query) || type === '70') && isExpress === '1')
  }

  get chosenAddress() {
    return store.state.addressData as Address | null
  }

  private get chosenStores() {
    return (store.state.storeData ?? {}) as Stores
  }

  /** Gives the answer back, with the stores that were chosen for the shops of a cart. */
  take(query: LoadOptions, preview: OrderPreview): OrderPreview {
    this.navList = offeredDeliveries(query, preview)
    const isOffered = this.navList.some(({ id }) => id === this.expressType)
    if (this.navList.length && !isOffered) this.expressType = this.navList[0].id
    const [chosen, given] = [this.chosenAddress, givenAddress(preview)]
    // The back end gives the chosen one as it stands now.
    this.address = isSame(chosen?.address_id, given?.address_id) ? given : (chosen ?? given)
    if (query.isCart === '1') {
      return { ...preview, goods_list: this.withStores((preview.goods_list ?? []) as ShopOrder[]) }
    }
    // Where no store shows, one that was chosen for other goods doesn't count.
    const chosenStore = query.transport_type === '20' && this.chosenStores[String(preview.bus_id)]
    this.store = chosenStore || givenStore(preview)
    return preview
  }

  private withStores(shops: ShopOrder[]) {
    return shops.map((shop) => ({ ...shop, store: this.chosenStores[String(shop.id)] ?? givenStore(shop) }))
  }

  /** The checkout below goes on with its own choice, and with what has been changed in that address since. */
  close() {
    const { owner, address, stores } = this.found
    const isHis = !owner || isSame(owner, app.getUserId())
    const isEdited = isSame(address?.address_id, this.chosenAddress?.address_id)
    if (!isEdited) store.commit('addressData', isHis ? address : null)
    store.commit('storeData', isHis ? stores : null)
  }
}

export const deliveryChoice = () => reactive(new DeliveryChoice()) as DeliveryChoice

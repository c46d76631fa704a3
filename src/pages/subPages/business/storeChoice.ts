import { reactive } from 'vue'
import type { Numeric } from '@/common/records'
import { isSame, toNumber } from '@/common/values'
import { fetchMerchant, storesOf, type MerchantStore } from '@/components/merchant/api'
import type { LoadOptions } from '@/platform/routes'

/**
 * The store whose records a page shows: the one that its opener names, else the merchant's first.
 *
 *     data: () => ({ store: storeChoice(), list: pagedList<Area>() }),
 *     page: {
 *       load(options) {
 *         this.store.open(options)
 *         this.list.use(this.loadAreas)
 *       },
 *       show() { this.list.refresh() },
 *     },
 *     methods: { async loadAreas() { return fetchAreas(await this.store.find()) } }
 *
 *     <StoreSwitch :store="store" @choose="list.open(loadAreas)" />
 */
export class StoreChoice {
  busId = ''
  /** -1: all stores, or none. */
  id: Numeric = -1
  stores: MerchantStore[] = []
  /** The store that the merchant's record is asked for, -1 for all. */
  scope: Numeric = -1
  asked?: Promise<void>

  get name() {
    return this.stores.find(({ id }) => isSame(id, this.id))?.name ?? ''
  }

  get isOne() {
    return toNumber(this.id) > 0
  }

  open({ bus_id = '', store_id = '' }: LoadOptions, scope: Numeric = store_id || -1) {
    this.busId = bus_id
    this.id = store_id || -1
    this.scope = scope
  }

  /**
   * The id for requests. It waits for the merchant's stores only if the opener has named none. If they don't come, the
   * next call asks for them again.
   */
  async find() {
    const stores = (this.asked ??= this.fetchStores())
    if (this.isOne) stores.catch(() => undefined)
    else await stores
    return this.id
  }

  async fetchStores() {
    try {
      this.stores = storesOf(await fetchMerchant(this.busId, { day: 1, store_id: this.scope }))
      if (!this.isOne && this.stores.length) this.id = this.stores[0].id
    } catch (failure) {
      this.asked = undefined
      throw failure
    }
  }
}

export const storeChoice = () => reactive(new StoreChoice()) as StoreChoice

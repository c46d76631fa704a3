import { reactive } from 'vue'
import { Arrivals } from '@/common/newest'
import { fetchBusiness, type Business } from '@/components/merchant/api'
import { fetchStores } from '@/components/shop/api'
import { withOpeningHours, type BusinessStore } from '@/components/shop/stores'
import type { GoodsRecord } from './goodsRecord'

/** Who sells the goods, and where. */
export class Merchant {
  businessInfo: Business | null = null
  businessList: BusinessStore[] = []
  phoneListPopupVisible = false
  private arrivals = new Arrivals()

  constructor(private goods: GoodsRecord) {}

  showPhones() {
    this.phoneListPopupVisible = true
  }

  hidePhones() {
    this.phoneListPopupVisible = false
  }

  async fetchBusinessData() {
    const { bus_id: business = '' } = this.goods.detail ?? {}
    const isNewer = this.arrivals.next()
    fetchStores({ lng: '', lat: '', bus_id: business, goods_id: this.goods.goods_id })
      .then((stores) => {
        if (isNewer()) this.businessList = stores.map(withOpeningHours)
      })
      .catch(() => undefined)
    this.businessInfo = await fetchBusiness(business).catch(() => this.businessInfo)
  }
}

export const merchant = (goods: GoodsRecord) => reactive(new Merchant(goods)) as Merchant

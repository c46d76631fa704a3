import { reactive } from 'vue'
import type { Numeric } from '@/common/records'
import type { Sku } from '@/components/goods/goods'
import { fetchSkuReward } from '../api'

/** What a distributor earns with each variant, asked for when it is chosen. */
export class SkuRewards {
  private activeId = ''
  private rewards: Record<string, { dealer_money?: Numeric }> = {}

  get cRebatePrice(): Numeric {
    return this.rewards[this.activeId]?.dealer_money ?? ''
  }

  async handleActiveSkuChange(goodsId: Numeric, sku?: Sku) {
    if (!sku) return
    const id = sku.spec_sku_id
    this.activeId = id
    if (this.rewards[id] || !goodsId) return
    const reward = await fetchSkuReward(goodsId, id).catch(() => null)
    if (reward) this.rewards = { ...this.rewards, [id]: reward }
  }
}

export const skuRewards = () => reactive(new SkuRewards()) as SkuRewards

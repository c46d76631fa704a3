import { reactive } from 'vue'
import type { Numeric } from '@/common/records'
import { knownMobile } from '@/common/util'
import type { FormField } from '@/components/page/form/fields'
import { fetchGoodsForm, type OrderPreview } from '../api'
import type { RechargeField } from './checks'

/** What the buyer fills in beside the order. */
export class BuyerDetails {
  name = ''
  phone = ''
  remark = ''
  noRefundchecked = false
  /** One text for each field of a recharge. */
  extraForm = { yqd_template: [] as string[] }
  /** The merchant's own questions about the goods. */
  form_id: Numeric = ''
  diyDatas: FormField[] = []
  /** Of their answers, once they have been saved. */
  form_submit_id: Numeric = ''
  /** They may come after the price. */
  arrival = Promise.resolve()

  openForm(goodsId: string) {
    this.arrival = this.getFormInfo(goodsId)
  }

  take({ user_info: user }: OrderPreview, fields: RechargeField[]) {
    this.name ||= user?.name ?? ''
    this.phone ||= knownMobile(user?.mobile)
    const { yqd_template: typed } = this.extraForm
    this.extraForm = { yqd_template: fields.map((_, place) => typed[place] ?? '') }
  }

  private async getFormInfo(goodsId: string) {
    const form = await fetchGoodsForm(goodsId).catch(() => null)
    this.form_id = form?.form_id ?? ''
    this.diyDatas = form?.value ?? []
  }
}

export const buyerDetails = () => reactive(new BuyerDetails()) as BuyerDetails

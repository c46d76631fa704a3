/** What a merchant enters about a parcel. */
export interface Shipment {
  express_company: string
  express_no: string
  /** The merchant's account with `WITH_CODE`. */
  customerName: string
}

/** The company that wants to know its customer. */
export const WITH_CODE = '京东快递'

export const faultOf = ({ express_company: company, express_no, customerName }: Shipment) => {
  if (!company) return '请选择物流公司！'
  if (company === WITH_CODE && !customerName) return '请填写京东青龙编码！'
  return express_no ? '' : '请填写物流编号！'
}

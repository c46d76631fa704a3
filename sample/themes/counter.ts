import { qrCode } from '../qrCodes.ts'
import { needAdmin, backOffice } from './backOffice.ts'
import type { Theme } from '../theme.ts'

/** What the merchant's people do at the counter, and what they find of it afterwards. */
export default {
  routes: {
    'salesman.Salesman/businessSalesman': (call) => {
      const { bus_id } = needAdmin(call)
      // Only the coffee house was brought in by somebody.
      if (bus_id !== call.shop.businesses[1].id) {
        return { qrcode: qrCode(`${call.origin ?? ''}/sample/salesman?bus_id=${bus_id}`) }
      }
      return {
        ...{ salesman_id: 31, real_name: '沈牧', real_mobile: '13900000031' },
        ...{ create_time: '2026-03-18 10:24:05', expire_time: -1 },
      }
    },
  },
  compose(shop) {
    const check = 'pages/subPages/business/check'
    backOffice(shop).menu.push(
      { id: 'check', title: '核销记录', motif: '🧾', link: `${check}?type=3&store_id=` },
      { id: 'check', title: '自提记录', motif: '🛍️', link: `${check}?type=2&store_id=` },
      { id: 'reserve', title: '预约审核', motif: '📅', link: 'pages/subPages/business/appointment' },
      { id: 'salesman', title: '我的业务员', motif: '🤝', link: '', ofAdmin: true },
    )
  },
} satisfies Theme

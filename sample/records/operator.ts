import { qrCode } from '../qrCodes.ts'

export const OPERATOR = '拾光杭州'

/** How people reach the operator's customer service. */
export const service = {
  kf_phone: '0571-86001234',
  kf_wxid: 'shiguang-hz',
  kf_qr: [{ file_path: qrCode('https://example.com/shiguang-hz') }],
}

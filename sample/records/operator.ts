import { MINUTE, now } from '../clock.ts'
import { qrCode } from '../qrCodes.ts'

export const OPERATOR = '拾光杭州'

/** The operator takes two minutes for whatever somebody has sent in, in Unix seconds. */
export const isReviewed = (sent: number) => now() > sent + 2 * MINUTE

/** How people reach the operator's customer service. */
export const service = {
  kf_phone: '0571-86001234',
  kf_wxid: 'shiguang-hz',
  kf_qr: [{ file_path: qrCode('https://example.com/shiguang-hz') }],
}

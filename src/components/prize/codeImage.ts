import { reactive } from 'vue'
import { app } from '@/common/app'
import { Newest } from '@/common/newest'

const fetchCodeImage = async (param_c: string) =>
  (await app._postP<string | null>('order/createQrCode', { param_c })).data ?? ''

/**
 * The QR code that a clerk scans, made by the back end from a prize's `param_c`. One at a time: `imageOf` gives it only
 * for what it belongs to, however late it comes.
 *
 *     data: () => ({ code: codeImage() }),
 *     this.code.fetch(prize.param_c)
 *
 *     <img :src="code.imageOf(prize.param_c)" />
 */
export class CodeImage {
  qrImg = ''
  /** To which prize the image belongs. */
  param_c = ''
  /** What was asked for last has brought no image. */
  failed = false
  private newest = new Newest()

  imageOf(param_c = '') {
    return param_c === this.param_c ? this.qrImg : ''
  }

  async fetch(param_c = '') {
    const isNewest = this.newest.next()
    this.failed = false
    const image = param_c && (await fetchCodeImage(param_c).catch(() => ''))
    if (!isNewest()) return
    this.failed = !image
    if (image) Object.assign(this, { qrImg: image, param_c })
  }
}

export const codeImage = () => reactive(new CodeImage())

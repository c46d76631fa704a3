/*
 * Sends pictures through the app in a browser and compares what the sample back end has stored
 * with what was chosen. The first test follows an order form from a refused type to the request
 * that names the stored picture. The other two put photo data by hand into a fresh screenshot,
 * upload it through sendCover and look into the bytes that arrive.
 */
import { crc32 } from 'node:zlib'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { memory } from '../sample/themes/uploads.ts'
import { member, openApp, shop } from './browser'

test('a picture that a form asks for reaches the back end, and a refused one holds the order back', async () => {
  const road = await openApp('', { user: member })
  const { page, answer, tap, see } = road
  const fields = [{ field_type: '12', name: '健康证', required: 1, number: 1, default: [] }]
  await answer('form.form/goodsFormDetail', { code: 1, data: { form_id: 3, value: fields } })
  await answer('form.form/goodsFormSubmit', { code: 1, data: { form_submit_id: 3 } })
  await page.goto('/#/pages/subPages/flow/checkout?goods_id=1&goods_sku_id=1')
  const choose = async (mimeType: string) => {
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: '添加图片' }).tap()
    // The content is the name of the type itself, so the stored bytes tell later which of the two
    // pictures was sent.
    await (await chooser).setFiles({ name: 'picture', mimeType, buffer: Buffer.from(mimeType) })
  }
  await choose('image/svg+xml')
  await tap('提交订单')
  await see('请选择图片文件')
  await tap('确定')
  await page.getByRole('button', { name: '删除' }).tap()

  await choose('image/png')
  // Listening starts before the tap, or a quick request would be missed.
  const sent = page.waitForRequest((request) => request.url().includes('goodsFormSubmit'))
  await tap('提交订单')
  const form = new URLSearchParams((await sent).postData() ?? '')
  // The value travels as JSON in base64, with the addresses of the pictures in the field's
  // default.
  const [{ default: pictures }] = JSON.parse(Buffer.from(form.get('value') ?? '', 'base64').toString())
  expect(pictures).toEqual([expect.stringMatching(/\/sample\/uploads\/1$/)])
  expect(memory(shop).files.map(({ bytes }) => bytes.toString())).toEqual(['image/png'])
  await see('确认支付')
})

/** What a phone writes into a photo: that it lies on its side, and was taken north of the equator. */
const EXIF = Buffer.from(
  `ffe10040 457869660000 49492a0008000000
   0200 1201 0300 01000000 06000000 2588 0400 01000000 26000000 00000000
   0100 0100 0200 02000000 4e000000 00000000`.replace(/\s/g, ''),
  'hex',
)

/** Chooses it as the cover of a travel note, and gives what arrives. */
const sendCover = async (page: Page, mimeType: string, buffer: Buffer) => {
  const { files } = memory(shop)
  // Counted before the choice, so this is also the index of the new file, whatever was stored
  // earlier.
  const before = files.length
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '添加图片' }).tap()
  await (await chooser).setFiles({ name: 'photo', mimeType, buffer })
  await expect.poll(() => files.length).toBe(before + 1)
  return files[before].bytes
}

const NOTE = 'pages/subPages/firendCircle/release'
const clip = { x: 0, y: 0, width: 40, height: 20 }

test('a photo arrives upright, and without the place where it was taken', async () => {
  const { page } = await openApp(NOTE, { user: member })
  const plain = await page.screenshot({ type: 'jpeg', clip })
  const photo = Buffer.concat([plain.subarray(0, 2), EXIF, plain.subarray(2)])
  const bytes = await sendCover(page, 'image/jpeg', photo)
  const frame = bytes.indexOf(Buffer.from('ffc0', 'hex'))
  // In a JPEG frame header the height starts 5 bytes after the marker's first byte and the width
  // 7. The clip was 40 by 20, so 20 by 40 shows that it was turned.
  expect([bytes.readUInt16BE(frame + 7), bytes.readUInt16BE(frame + 5)]).toEqual([20, 40])
  expect(bytes.includes('Exif')).toBe(false)
})

test('a PNG picture that names the place arrives as one that does not', async () => {
  const { page } = await openApp(NOTE, { user: member })
  const plain = await page.screenshot({ type: 'png', clip })
  const chunk = Buffer.concat([Buffer.from('eXIf'), EXIF.subarray(10), Buffer.alloc(4)])
  // The checksum covers name and data, while the size below counts the data alone: 4 + 56 + 4
  // bytes make the chunk, and the size is 56.
  chunk.writeUInt32BE(crc32(chunk.subarray(0, -4)), chunk.length - 4)
  const size = Buffer.alloc(4)
  size.writeUInt32BE(chunk.length - 8)
  // The PNG signature takes 8 bytes and the header chunk 25, and that chunk has to stay the first.
  const head = 33
  const picture = Buffer.concat([plain.subarray(0, head), size, chunk, plain.subarray(head)])
  const bytes = await sendCover(page, 'image/png', picture)
  expect([bytes.includes('PNG'), bytes.includes('eXIf')]).toEqual([true, false])
})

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
    await (await chooser).setFiles({ name: 'picture', mimeType, buffer: Buffer.from(mimeType) })
  }
  await choose('image/svg+xml')
  await tap('提交订单')
  await see('请选择图片文件')
  await tap('确定')
  await page.getByRole('button', { name: '删除' }).tap()

  await choose('image/png')
  const sent = page.waitForRequest((request) => request.url().includes('goodsFormSubmit'))
  await tap('提交订单')
  const form = new URLSearchParams((await sent).postData() ?? '')
  const [{ default: pictures }] = JSON.parse(Buffer.from(form.get('value') ?? '', 'base64').toString())
  expect(pictures).toEqual([expect.stringMatching(/\/sample\/uploads\/1$/)])
  expect(memory(shop).files.map(({ bytes }) => bytes.toString())).toEqual(['image/png'])
  await see('确认支付')
})

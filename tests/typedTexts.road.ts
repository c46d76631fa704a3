import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { backOffice } from '../sample/themes/backOffice.ts'
import { cards } from '../sample/themes/cards.ts'
import { withdrawals } from '../sample/themes/withdrawals.ts'
import { member, openApp, shop } from './browser'
import { comeBack, intercept } from './network.ts'

const type = async (page: Page, placeholder: string, text: string) => {
  await page.getByPlaceholder(placeholder).fill('')
  await page.getByPlaceholder(placeholder).pressSequentially(text)
}

const paste = async (page: Page, placeholder: string, text: string) => {
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await page.evaluate((copied) => navigator.clipboard.writeText(copied), text)
  await page.getByPlaceholder(placeholder).fill('')
  await page.getByPlaceholder(placeholder).press('Control+V')
}

/** What the next request to `route` brings the back end, which refuses it. */
const sentTo = (page: Page, route: RegExp) =>
  new Promise<URLSearchParams>((resolve) => {
    const isAsked = ({ href }: URL) => route.test(href)
    intercept(page, isAsked, (call) => {
      const request = call.request()
      resolve(new URLSearchParams(request.postData() ?? new URL(request.url()).search))
      return call.fulfill({ json: { code: 0, msg: '测试' } })
    })
  })

test.each([type, paste])(
  'a recharge brings all that was answered, and a whole phone number: %o',
  async (enter) => {
    const fields = ['微信昵称', '区服', '微信号', '地址'].map((txt) => ({
      txt,
      type: 'input',
      tips: `请填写${txt}`,
    }))
    const answers = ['Lin Xiao', '一区：xiaoman', 'xiaoman_88', '小满，三楼']
    const { page, see, tap } = await openApp('', { user: member })
    await page.route(/order\/buyNow/, async (call) => {
      const response = await call.fetch()
      const answer = (await response.json()) as { data: { goods_list: object[]; user_info: object } }
      if (answer.data.goods_list) {
        Object.assign(answer.data.goods_list[0], { yqd_template: JSON.stringify(fields) })
        Object.assign(answer.data.user_info, { mobile: '138****0000' })
      }
      await call.fulfill({ response, json: answer })
    })
    const query = 'goods_id=19&order_type=1&transport_type=70&bus_id=10'
    await page.evaluate((route) => (location.hash = `#/${route}`), `pages/subPages/flow/checkout?${query}`)
    for (const [place, { tips }] of fields.entries()) await enter(page, tips, answers[place])
    const phone = page.getByPlaceholder('请输入手机号')
    await phone.press('End')
    await phone.press('Backspace')
    await phone.press('1')
    await tap('提交订单')
    await see('手机号格式有误，请输入正确的手机号')
    await tap('确定')
    await enter(page, '请输入手机号', '138 0000 0001')
    await tap('提交订单')
    const sent = page.waitForRequest((request) => request.method() === 'POST' && /buyNow/.test(request.url()))
    await tap('确认支付')
    const params = new URLSearchParams((await sent).postData() ?? '')
    expect([params.get('yqd_template'), params.get('phone')]).toEqual([answers.join(), '13800000001'])
  },
)

test('a recorded card that hides digits is sent as it came, or typed anew', async () => {
  const masked = '6217 **** **** 2608'
  member.real_name ||= '林小满'
  member.real_idcard ||= '33010619900101000X'
  withdrawals(shop).applications.push({
    id: 90,
    user_id: member.user_id,
    money: '20.00',
    commission: '0.12',
    pay_type: 30,
    apply_status: 40,
    bank_card: masked,
    bank_card_id: '1',
    alipay_account: '',
    at: 0,
  })
  const { page, see, tap } = await openApp('pages/subPages/withdraw/apply/apply', { user: member })
  await page.locator('[value="30"]').tap()
  await page.getByLabel('提现金额').fill('20')
  const card = page.getByPlaceholder('请输入银行卡号')
  const submit = async () => {
    const sent = sentTo(page, /applyCashWithdrawal/)
    await tap('提交审核')
    const params = await sent
    await tap('确定')
    return params
  }
  expect((await submit()).get('bank_card')).toBe(masked)
  await card.press('End')
  for (const key of ['Backspace', '9']) await card.press(key)
  expect(await card.inputValue()).toBe('6217 **** **** 2609')
  await tap('提交审核')
  await see('请重新输入完整的卡号')
  await tap('确定')
  await type(page, '请输入银行卡号', '6217 0015 4001 2382 609')
  expect((await submit()).get('bank_card')).toBe('6217001540012382609')
  await page.locator('[type=radio][value="20"]').tap()
  await page.getByPlaceholder('请输入姓名').fill('林小满')
  await type(page, '请输入支付宝账号', 'lin-xiao_man@x.cn')
  expect((await submit()).get('alipay_account')).toBe('lin-xiao_man@x.cn')
})

test('a clerk keeps the stored password until somebody types a new one', async () => {
  const clerk = backOffice(shop).posts[1]
  clerk.password = '$2y$10$7EqJtq98hPqEX7fNZaFWoO'
  const route = `pages/subPages/business/employee/edit?mployee_id=${clerk.id}&bus_id=${clerk.bus_id}`
  const { page, see, miss, tap } = await openApp(route, { user: member })
  const field = page.getByPlaceholder('请填写店员核销密码')
  expect(await field.inputValue()).toBe('')
  await page.getByPlaceholder('请填写店员姓名').fill('周小路路')
  await tap('保存')
  await see('编辑成功')
  expect(clerk).toMatchObject({ name: '周小路路', password: '$2y$10$7EqJtq98hPqEX7fNZaFWoO' })
  await miss('编辑成功')
  await field.pressSequentially('5678')
  await tap('保存')
  await see('编辑成功')
  expect(clerk.password).toBe('5678')
  await expect.poll(() => field.inputValue()).toBe('')
})

const FEEDBACK = 'pages/subPages/feedback/feedback/feedback'
const CARD = 'pages/subPages/activeCard/addCard'
const DESK = 'pages/subPages/business/index'

test.each([
  [FEEDBACK, '请输入您的手机号', '微信 lin_2020', /Suggestion\/add/, 'phone', '微信 lin_2020'],
  [FEEDBACK, '请输入您的手机号', 'lin@x.cn', /Suggestion\/add/, 'phone', 'lin@x.cn'],
  [CARD, '请输入密码', '新春：Ab1', /exchangeCard/, 'password', '新春：Ab1'],
  [CARD, '请输入密码', '５２８８ 8145', /exchangeCard/, 'password', '52888145'],
  [DESK, '请输入核销码/自提码', 'HX-20260101', /codeDetail/, 'code', 'HX-20260101'],
  [DESK, '请输入核销码/自提码', 'ABCD EFGH', /codeDetail/, 'code', 'ABCDEFGH'],
  [DESK, '请输入核销码/自提码', 'A&B#1%25', /codeDetail/, 'code', 'A&B#1%25'],
])('%s: "%s" "%s" arrives', async (route, placeholder, text, request, name, arrived) => {
  for (const enter of [type, paste]) {
    const { page } = await openApp(route, { user: member })
    await page.getByPlaceholder(placeholder).waitFor()
    const others = {
      简单概括一下问题: '标题',
      '请描述您遇到的问题或对本产品的建议...': '内容',
      请输入卡号: 'HD1',
    }
    for (const [hint, words] of Object.entries(others))
      if (await page.getByPlaceholder(hint).count()) await type(page, hint, words)
    await enter(page, placeholder, text)
    const sent = sentTo(page, request)
    await page.getByRole('button', { name: /^(提交|添加|核销)$/ }).tap()
    expect((await sent).get(name)).toBe(arrived)
  }
})

test('of a pasted card with its password the number counts', async () => {
  const { page } = await openApp(CARD, { user: member })
  await paste(page, '请输入卡号', '卡号：HD20269095505 密码：52888145')
  expect(await page.getByPlaceholder('请输入卡号').inputValue()).toBe('HD20269095505')
})

test.each(['6222021234567890123', '军字第2001988号'])(
  'a merchant who asks for a number hears of "%s"',
  async (text) => {
    const road = await openApp('', { user: member })
    const field = { field_type: '3', name: '证件号', tips: '请填写证件号', required: '1', default: '' }
    await road.answer('form.form/goodsFormDetail', { code: 1, data: { form_id: 3, value: [field] } })
    const query = 'goods_id=19&order_type=1&transport_type=70&bus_id=10'
    await road.page.evaluate(
      (route) => (location.hash = `#/${route}`),
      `pages/subPages/flow/checkout?${query}`,
    )
    await type(road.page, '请输入要充值的手机号', '13800000000')
    await type(road.page, '请填写证件号', text)
    const sent = sentTo(road.page, /goodsFormSubmit/)
    await road.tap('提交订单')
    const value = JSON.parse(Buffer.from((await sent).get('value') ?? '', 'base64').toString())
    expect(value).toMatchObject([{ default: text }])
  },
)

test('a line that somebody begins in an address stays one until the field is left', async () => {
  const { page } = await openApp('pages/subPages/address/create', { user: member })
  const street = page.locator('textarea')
  await street.pressSequentially('文一西路12号3楼')
  for (const key of ['ArrowLeft', 'ArrowLeft', 'Enter']) await street.press(key)
  await street.pressSequentially('2幢 ')
  expect(await street.inputValue()).toBe('文一西路12号\n2幢 3楼')
  await street.blur()
  expect(await street.inputValue()).toBe('文一西路12号 2幢 3楼')
})

const CLERK = backOffice(shop).posts[1]
/** Whom the back end has on record as last buyer or applicant. */
const KNOWN = {
  user_name: '林小满',
  phone: '13800000000',
  community: '翠苑',
  detail: '文三路 90 号',
  province_id: '330000000',
  city_id: '330100000',
  region_id: '330106000',
  real_name: '林小满',
  real_mobile: '13800000000',
  detail_address: '文三路 90 号',
  prce: '330000000',
  city: '330100000',
  area: '330106000',
  mobile: '13800000000',
}

test.each([
  [`address/detail?address_id=${shop.addresses[0].address_id}`, '保存', /address\/edit/, 'phone'],
  [`business/employee/edit?mployee_id=${CLERK.id}&bus_id=${CLERK.bus_id}`, '保存', /Addedit/, 'mobile'],
  ['card/createOrder?card_class_id=1', '确认支付', /card\/buyCard/, 'mobile'],
  ['salesman/apply', '立即提交', /Salesman\/apply/, 'real_mobile'],
  ['cgp/regimental/regimental', '立即提交', /RegApply\/apply/, 'phone'],
])('%s: a phone that hides digits goes back as it came, or whole', async (route, button, request, name) => {
  const { page, see } = await openApp('', { user: member })
  await page.route(/index\.php/, async (call) => {
    const response = await call.fetch()
    const isKnown = /lastOrderInfo|getApply|applyStatus/.test(call.request().url())
    const text = isKnown ? JSON.stringify({ code: 1, data: KNOWN }) : await response.text()
    await call.fulfill({ response, body: text.replace(/"(1[3-9]\d)\d{4}(\d{4})"/g, '"$1****$2"') })
  })
  await page.evaluate((hash) => (location.hash = hash), `#/pages/subPages/${route}`)
  const phone = page.locator('input[type=tel]')
  const submit = page.getByRole('button', { name: button })
  await expect.poll(() => phone.inputValue()).toContain('****')
  const proposed = await phone.inputValue()
  await phone.press('End')
  for (const key of ['Backspace', '9']) await phone.press(key)
  await submit.tap()
  await see(/手机号码格式不正确|手机号不符合要求|请填写正确手机号/)
  await page.reload()
  await expect.poll(() => phone.inputValue()).toBe(proposed)
  const sent = sentTo(page, request)
  await submit.tap()
  if (button === '确认支付') await page.getByRole('button', { name: button, exact: true }).tap()
  expect((await sent).get(name)).toBe(proposed)
})

test.each([
  ['flow/checkout?goods_id=1&order_type=1&transport_type=20', '请输入姓名', '请输入手机号', /buyNow/],
  ['card/createOrder?card_class_id=4', '请填写姓名', '请填写手机号码', /lastOrderInfo/],
])('who is proposed as the buyer and taken out stays away: %s', async (route, name, phone, answer) => {
  cards(shop).buyers.set(member.user_id, { user_name: '林小满', mobile: member.mobile })
  const { page } = await openApp(`pages/subPages/${route}`, { user: member })
  const fields = [name, phone].map((placeholder) => page.getByPlaceholder(placeholder))
  const texts = () => Promise.all(fields.map((field) => field.inputValue()))
  await expect.poll(texts).toEqual(['林小满', member.mobile])
  for (const field of fields) await field.fill('')
  const reading = page.waitForResponse(answer)
  await comeBack(page)
  await (await reading).finished()
  await page.waitForTimeout(200)
  expect(await texts()).toEqual(['', ''])
})

import { expect, test } from 'vitest'
import { createUser } from '../sample/records/user.ts'
import { member, openApp, shop } from './browser'
import { loseAnswer } from './network.ts'

test('whoever has no phone number binds one before paying a merchant', async () => {
  const user = createUser({ nickName: '新朋友' })
  shop.users.push(user)
  const road = await openApp('pages/subPages/payOnline/index?id=1', { user })
  const { page, see, tap } = road
  const field = (placeholder: string) => page.getByPlaceholder(placeholder)
  const submit = () => page.getByRole('dialog').getByRole('button', { name: '绑定手机号' }).tap()
  await page.getByRole('button', { name: '立即绑定' }).tap()

  await tap('获取验证码')
  await see('请填写手机号')
  await tap('确定')
  await field('请输入手机号').fill(member.mobile)
  // A finger that misses the form doesn't cost what was typed.
  await page.touchscreen.tap(195, 120)
  await road.cutConnection()
  await tap('获取验证码')
  await page.getByRole('button', { name: '获取验证码', disabled: false }).waitFor()
  await road.mendConnection()
  await tap('获取验证码')
  await see('重新发送(59)')

  const refusals = [
    [member.mobile, '000000', '验证码错误'],
    [member.mobile, '123456', '该手机号已绑定其他账号'],
  ]
  for (const [mobile, code, reason] of refusals) {
    await field('请输入手机号').fill(mobile)
    await field('请输入验证码').fill(code)
    await submit()
    await see(reason)
    await tap('确定')
  }
  await field('请输入手机号').fill('13912340000')
  // The number is bound, but the answer gets lost.
  await loseAnswer(page, /bindMobile/, Infinity)
  await submit()
  await see('没有收到结果，页面已更新')
  await page.getByRole('button', { name: '立即绑定' }).waitFor({ state: 'detached' })
  expect(user.mobile).toBe('13912340000')
})

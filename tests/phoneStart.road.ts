import { expect, test } from 'vitest'
import { member, openApp, PLAYED_PHONE } from './browser'

const LOGIN = 'pages/mainPages/login/newlogin'

test('the installed app asks for consent once and remembers a login', async () => {
  const { page, tap, arrive, see, logIn } = await openApp()
  await page.addInitScript({
    content: PLAYED_PHONE,
  })
  await page.reload()
  await tap('《隐私政策》')
  await arrive('pages/mainPages/richtext/setrich')
  await page.goBack()
  await tap('同意')
  await page.goto(`/#/${LOGIN}`)
  await arrive(LOGIN)
  await logIn(member)
  await arrive('pages/mainPages/index/index')
  // The phone's own store takes a moment.
  await page.waitForFunction(() => localStorage.getItem('CapacitorStorage.token'))
  await page.reload()
  await see(member.nickName)
  expect(await page.getByText('同意', { exact: true }).count()).toBe(0)
})

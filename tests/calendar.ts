import { dayText } from '../sample/clock.ts'
import type { Road } from './browser.ts'

/** The first of next month that has places left, as "2026-05-03"; the calendar is open. */
export const chooseDay = async ({ page, tap }: Road) => {
  await page.locator('.calendar .months button').nth(1).tap()
  const cell = page.locator('.calendar .days button', { hasText: /余|剩/ }).first()
  const day = Number(await cell.locator('b').textContent())
  await cell.tap()
  await tap('确认')
  const [year, month] = dayText().split('-').map(Number)
  return new Date(Date.UTC(year, month, day)).toISOString().slice(0, 10)
}

import { hasAreas, locateArea } from '@/common/area'
import { sameLogin } from '@/common/askLogin'
import { updateUserInfo } from '@/common/login'
import { findPoint, type Point } from '@/common/place'
import type { UserAnswer } from '@/common/records'
import { sameArea } from '@/common/site'
import { fetchLayout } from '@/components/page/api'
import type { Layout } from '@/components/page/layout'
import type { OpenPage } from '@/platform/pages'
import { store } from '@/store'

interface Answers {
  user: Promise<UserAnswer | null | undefined>
  point: Promise<Point>
  layout: Promise<Layout>
  /** Ends when the area of the phone is found. */
  area?: Promise<unknown>
}

const asked = new WeakMap<OpenPage, Answers & { stillValid: () => boolean; isOfThisArea: () => boolean }>()

/** Called when the app starts: asks for what the home page shows while the code of that page is still on its way. */
export const askAhead = (page: OpenPage) => {
  const stillValid = sameLogin()
  const isOfThisArea = sameArea()
  const user = updateUserInfo()
  const point = findPoint()
  const layout = point.then(fetchLayout)
  layout.catch(() => undefined)
  const area = hasAreas(store.getters.getappSetting)
    ? point.then(locateArea).catch(() => undefined)
    : undefined
  asked.set(page, { user, point, layout, area, stillValid, isOfThisArea })
}

/** Gives them only once: when the page asks again, it needs new answers. */
export const takeAnswers = (page: OpenPage): Partial<Answers> => {
  const { stillValid, isOfThisArea, layout, ...answers } = asked.get(page) ?? {}
  asked.delete(page)
  if (!stillValid?.()) return {}
  return isOfThisArea?.() ? { ...answers, layout } : answers
}

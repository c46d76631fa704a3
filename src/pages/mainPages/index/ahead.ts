import { sameLogin } from '@/common/askLogin'
import { updateUserInfo } from '@/common/login'
import { findPoint, type Point } from '@/common/place'
import type { UserAnswer } from '@/common/records'
import { fetchLayout } from '@/components/page/api'
import type { Layout } from '@/components/page/layout'
import type { OpenPage } from '@/platform/pages'

interface Answers {
  user: Promise<UserAnswer | null | undefined>
  point: Promise<Point>
  layout: Promise<Layout>
}

const asked = new WeakMap<OpenPage, Answers & { stillValid: () => boolean }>()

/** Called when the app starts: asks for what the home page shows while the code of that page is still on its way. */
export const askAhead = (page: OpenPage) => {
  const stillValid = sameLogin()
  const user = updateUserInfo()
  const point = findPoint()
  const layout = point.then(fetchLayout)
  layout.catch(() => undefined)
  asked.set(page, { user, point, layout, stillValid })
}

/** Gives them only once: when the page asks again, it needs new answers. */
export const takeAnswers = (page: OpenPage): Partial<Answers> => {
  const { stillValid, ...answers } = asked.get(page) ?? {}
  asked.delete(page)
  return stillValid?.() ? answers : {}
}

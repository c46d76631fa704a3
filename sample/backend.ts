import { createShop, type Shop } from './shop.ts'
import { account } from './themes/account.ts'
import { addresses } from './themes/addresses.ts'
import { bills } from './themes/bills.ts'
import { goods } from './themes/goods.ts'
import { layouts } from './themes/layouts.ts'
import { orders } from './themes/orders.ts'
import { posters } from './themes/posters.ts'
import { purchases } from './themes/purchases.ts'
import { site } from './themes/site.ts'
import { uploads } from './themes/uploads.ts'
import type { User } from './records/user.ts'

export interface UploadedFile {
  name: string
  type: string
  bytes: Buffer
}

/** One request as the handlers see it. */
export interface Call {
  params: Record<string, string>
  shop: Shop
  /** Whoever the token belongs to. */
  user: User | undefined
  file?: UploadedFile
  /** Some routes answer what an order would cost, and take the order when it is posted. */
  isPost?: boolean
  /** Where the sample can be reached. */
  origin?: string
}

/** Answers a route: its return value is the answer's `data`. */
export type Route = (call: Call) => unknown
export type Routes = Record<string, Route>

export interface Envelope {
  code: number
  msg: string
  data: unknown
}

/** Thrown by a handler to refuse: 0 with a message, 2 and the page is to be left, 3 silently. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 0,
    readonly data: unknown = null,
  ) {
    super(message)
  }
}

/** Returned by a handler that has something to say besides its data. */
export class Done {
  constructor(
    readonly msg: string,
    readonly data: unknown = null,
  ) {}
}

/** The logged-in user; without one the app is sent to the login page. */
export const needUser = ({ user }: Call) => {
  if (!user) throw new Refusal('请先登录', -1)
  return user
}

const routes: Routes = {
  ...site,
  ...account,
  ...goods,
  ...layouts,
  ...addresses,
  ...purchases,
  ...orders,
  ...bills,
  ...posters,
  ...uploads,
}

export const createBackend = (shop = createShop()) => {
  return (route: string, call: Omit<Call, 'shop' | 'user'>): Envelope => {
    const handler = Object.hasOwn(routes, route) ? routes[route] : undefined
    if (!handler) return { code: 0, msg: `暂不支持的接口：${route}`, data: null }
    try {
      const answer = handler({ ...call, shop, user: shop.userOf(call.params.token) })
      if (answer instanceof Done) return { code: 1, msg: answer.msg, data: answer.data }
      return { code: 1, msg: 'success', data: answer ?? null }
    } catch (error) {
      if (error instanceof Refusal) return { code: error.code, msg: error.message, data: error.data }
      throw error
    }
  }
}

import type { User } from './records/user.ts'
import type { Shop } from './shop.ts'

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

/** What a file or folder in `themes/` exports by default. */
export interface Theme {
  routes?: Routes
  /** Adds to what the whole shop shows: its links, goods, merchants. */
  compose?: (shop: Shop) => void
  /** Time does what nobody did: before each request. */
  pass?: (shop: Shop) => void
  /** What the sample's shopper has done before; tests begin without it. */
  history?: (shop: Shop) => void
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
export const needUser = ({ user }: Pick<Call, 'user'>) => {
  if (!user) throw new Refusal('请先登录', -1)
  return user
}

/** A list that the app sends as JSON, or as JSON in Base64. */
export const sentList = <Row>(text = '', encoding: BufferEncoding = 'utf8') => {
  let rows: unknown
  try {
    rows = JSON.parse(Buffer.from(text, encoding).toString() || '[]')
  } catch {
    rows = null
  }
  if (!Array.isArray(rows) || rows.includes(null)) throw new Refusal('内容有误，请重试')
  return rows as Row[]
}

const PAGE = 20

const wholeOr = (text: string, other: number) => (Number(text) >= 1 ? Math.floor(Number(text)) : other)

/** One page of a long list; `page` and `listRow`, its size, come from the request. */
export const pageOf = <Row>(rows: Row[], { page = '1', listRow = String(PAGE) }: Record<string, string>) => {
  const [current, size] = [wholeOr(page, 1), wholeOr(listRow, PAGE)]
  return {
    data: rows.slice((current - 1) * size, current * size),
    current_page: current,
    last_page: Math.max(1, Math.ceil(rows.length / size)),
    per_page: size,
    total: rows.length,
  }
}

/**
 * What a theme remembers while the shop is open, made when it is first asked for:
 * `const notes = themeMemory((shop) => ({ read: new Set<number>() }))`, then `notes(call.shop).read`.
 */
export const themeMemory = <Memory>(create: (shop: Shop) => Memory) => {
  const memories = new WeakMap<Shop, Memory>()
  return (shop: Shop) => {
    const memory = memories.get(shop) ?? create(shop)
    memories.set(shop, memory)
    return memory
  }
}

/** In milliseconds: nobody buys the same thing again that quickly. */
const REPEATED = 1000

/**
 * For whatever takes money or points. Browsers repeat a request by themselves when its connection breaks: the same one
 * from the same person is done once, and answered once more.
 */
export const once = (route: Route): Route => {
  const answers = themeMemory(() => new Map<string, { answer: unknown; time: number }>())
  return (call) => {
    const known = answers(call.shop)
    const key = JSON.stringify([call.user?.user_id, call.params])
    const before = known.get(key)
    if (before && Date.now() - before.time < REPEATED) return before.answer
    const answer = route(call)
    known.set(key, { answer, time: Date.now() })
    return answer
  }
}

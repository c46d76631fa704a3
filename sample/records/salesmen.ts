import { DAY, MINUTE, now } from '../clock.ts'
import type { Shop } from '../shop.ts'
import { Refusal, themeMemory } from '../theme.ts'
import { keptOf, type Order } from './orders.ts'
import type { User } from './user.ts'

/** A movement of what a salesman has earned; the sale is missing where money went out. */
interface Movement {
  id: number
  /** Unix seconds. */
  at: number
  /** In cents, below 0 what went out. */
  change: number
  after: number
  content: string
  sale?: { order_no: string; goods_name: string; image: string; bus_id: number }
}

/** Whoever brings merchants in, or wants to. */
export interface Salesman {
  salesman_id: number
  /** 0: does not use the app. */
  user_id: number
  real_name: string
  real_mobile: string
  prce: string
  city: string
  area: string
  detail_address: string
  /** 1 under review, 2 approved, 3 rejected. */
  status: number
  /** When he has applied, in Unix seconds. */
  applied: number
  reject: string
  /** The newest first. */
  movements: Movement[]
}

/** So long a merchant stays with whoever has brought it in. */
export const BOUND_FOR = 730 * DAY

interface Binding {
  bus_id: number
  salesman_id: number
  at: number
}

const createSalesman = (given: Partial<Salesman>): Salesman => ({
  salesman_id: 0,
  user_id: 0,
  real_name: '',
  real_mobile: '',
  status: 2,
  applied: 0,
  reject: '',
  prce: '330000000',
  city: '330100000',
  area: '330106000',
  detail_address: '文三路 90 号',
  movements: [],
  ...given,
})

/** The coffee house was brought in by somebody. */
export const sales = themeMemory((shop) => ({
  people: [
    createSalesman({ salesman_id: 7, real_name: '陈一诺', real_mobile: '13900000007' }),
    createSalesman({ salesman_id: 8, real_name: '沈砚秋', real_mobile: '13900000008' }),
    createSalesman({ salesman_id: 31, real_name: '沈牧', real_mobile: '13900000031' }),
  ],
  bindings: [{ bus_id: shop.businesses[1].id, salesman_id: 31, at: now() - 280 * DAY }] satisfies Binding[],
  /** How salesmen may withdraw. */
  methods: ['wechat', 'bank_card'],
}))

export const salesmanOf = (shop: Shop, bus_id: number) => {
  const { people, bindings } = sales(shop)
  const binding = bindings.find((one) => one.bus_id === bus_id)
  const salesman = people.find(({ salesman_id: id }) => id === binding?.salesman_id)
  return binding && salesman ? { ...salesman, at: binding.at } : undefined
}

/** How long somebody looks at an application, in seconds. */
const REVIEW = 2 * MINUTE

/** As the operator sees him, who has had his time for the application. */
export const findSalesman = (shop: Shop, { user_id }: User) => {
  const own = sales(shop).people.find((one) => one.user_id === user_id)
  if (own?.status === 1 && now() > own.applied + REVIEW) {
    const isExact = /\d/.test(own.detail_address)
    own.status = isExact ? 2 : 3
    own.reject = isExact ? '' : '详细地址请写到门牌号，再提交一次。'
  }
  return own
}

export const needSalesman = (shop: Shop, user: User) => {
  const salesman = findSalesman(shop, user)
  if (salesman?.status !== 2) throw new Refusal('您还不是业务员，请先提交申请')
  return salesman
}

/** A new application, or another try. */
export const applyAs = (shop: Shop, user: User, form: Partial<Salesman>) => {
  const { people } = sales(shop)
  const own = findSalesman(shop, user)
  if (own?.status === 1) throw new Refusal('您的申请正在审核中')
  if (own?.status === 2) throw new Refusal('您已经是业务员')
  const application = { ...form, status: 1, applied: now(), reject: '' }
  if (own) Object.assign(own, application)
  else people.push(createSalesman({ ...application, salesman_id: 40 + people.length, user_id: user.user_id }))
}

/** In cents. */
export const balanceOf = ({ movements: [newest] }: Salesman) => newest?.after ?? 0

export const sumOf = (movements: Movement[]) => movements.reduce((total, { change }) => total + change, 0)

export const note = (salesman: Salesman, movement: Pick<Movement, 'change' | 'content' | 'sale' | 'at'>) => {
  const after = balanceOf(salesman) + movement.change
  if (after < 0) throw new Refusal('可提现金额不足')
  salesman.movements.unshift({ ...movement, after, id: salesman.movements.length + 1 })
}

const SHARE = 0.02

/** Two percent of what a merchant sells go to whoever has brought it in. */
export const payCommission = (shop: Shop, order: Order) => {
  const {
    lines: [line],
    order_no,
    paid: at,
  } = order
  const { bus_id, goods_name, image } = line
  const salesman = salesmanOf(shop, bus_id)
  const change = Math.round(keptOf(order) * SHARE)
  if (!salesman || !change || at < salesman.at) return
  const sale = { order_no, goods_name, image: String(image[0]?.file_path), bus_id }
  note(salesman, { at, change, content: `商家成交返利：${goods_name}`, sale })
}

/** In cents, what a buyer has got back. */
export const takeCommissionBack = (shop: Shop, { order_no }: Order, amount: number) => {
  for (const salesman of sales(shop).people) {
    const sale = salesman.movements.find((one) => one.sale?.order_no === order_no)?.sale
    const change = -Math.min(Math.round(amount * SHARE), balanceOf(salesman))
    if (sale && change) note(salesman, { at: now(), change, content: `退款扣回：${sale.goods_name}`, sale })
  }
}

/** A salesman of many months: what his merchants have sold since, and what he has taken out of it. */
export const createBusySalesman = (shop: Shop, user: User) => {
  const salesman = createSalesman({
    salesman_id: 46,
    user_id: user.user_id,
    real_name: user.nickName,
    real_mobile: user.mobile,
  })
  const { people, bindings } = sales(shop)
  people.push(salesman)
  const merchants = [shop.businesses[0], shop.businesses[2], shop.businesses[4]]
  bindings.push(
    ...merchants.map(({ id: bus_id }, place) => ({
      bus_id,
      salesman_id: 46,
      at: now() - (60 + place * 45) * DAY,
    })),
  )
  const sold = shop.orders.filter(({ paid, closed }) => paid && !closed)
  for (const order of sold.sort((one, other) => one.paid - other.paid)) {
    payCommission(shop, order)
    const rest = Math.floor(balanceOf(salesman) / 10_000) * 10_000
    if (rest) note(salesman, { at: order.paid + MINUTE, change: -rest, content: '提现至微信' })
  }
}

import { DAY, MINUTE, now } from '../clock.ts'
import type { Shop } from '../shop.ts'
import { Refusal, themeMemory } from '../theme.ts'
import { isReviewed } from './operator.ts'
import { keptOf, type Order, type Purchase } from './orders.ts'
import { otherSales, type Sale } from './otherSales.ts'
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
  purchase?: Purchase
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

/** Nobody else can bring it in afterwards. */
export const bindMerchant = (shop: Shop, bus_id: number, salesman_id: number) => {
  const known = salesmanOf(shop, bus_id)
  const merchant = shop.businesses.find(({ id }) => id === bus_id)
  if (known && known.salesman_id !== salesman_id) throw new Refusal(`${merchant?.name}已经有业务员了`)
  const isSalesman = sales(shop).people.some((one) => one.salesman_id === salesman_id && one.status === 2)
  if (!known && isSalesman) sales(shop).bindings.push({ bus_id, salesman_id, at: now() })
}

/** As the operator sees him, who has had his time for the application. */
export const findSalesman = (shop: Shop, { user_id }: User) => {
  const own = sales(shop).people.find((one) => one.user_id === user_id)
  if (own?.status === 1 && isReviewed(own.applied)) {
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

export const note = (salesman: Salesman, movement: Omit<Movement, 'id' | 'after'>) => {
  const after = balanceOf(salesman) + movement.change
  if (after < 0) throw new Refusal('可提现金额不足')
  salesman.movements.unshift({ ...movement, after, id: salesman.movements.length + 1 })
}

const SHARE = 0.02

const saleOf = ({ businesses }: Shop, purchase: Order | Sale) => {
  if ('lines' in purchase) {
    const [{ bus_id, goods_name, image }] = purchase.lines
    return { order_no: purchase.order_no, goods_name, image: String(image[0]?.file_path), bus_id }
  }
  const { order_id, bus_id, title: goods_name } = purchase
  const image = businesses.find(({ id }) => id === bus_id)?.logo ?? ''
  return { order_no: String(order_id), goods_name, image, bus_id }
}

/**
 * Two percent of what a merchant keeps of a sale go to whoever has brought it in. When some of the money has gone back,
 * so does his part, as far as he still has it.
 */
export const settleCommission = (shop: Shop, purchase: Order | Sale) => {
  const sale = saleOf(shop, purchase)
  const salesman = salesmanOf(shop, sale.bus_id)
  if (!salesman || purchase.paid < salesman.at) return
  const before = salesman.movements.filter((one) => one.purchase === purchase)
  const change = Math.max(Math.round(keptOf(purchase) * SHARE) - sumOf(before), -balanceOf(salesman))
  const content = `${change > 0 ? '商家成交返利' : '退款扣回'}：${sale.goods_name}`
  const at = before.length ? now() : purchase.paid
  if (change) note(salesman, { at, change, content, sale, purchase })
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
  const sold = [...shop.orders, ...otherSales(shop)].filter(({ paid }) => paid)
  for (const purchase of sold.sort((one, other) => one.paid - other.paid)) {
    settleCommission(shop, purchase)
    const rest = Math.floor(balanceOf(salesman) / 10_000) * 10_000
    if (rest) note(salesman, { at: purchase.paid + MINUTE, change: -rest, content: '提现至微信' })
  }
}

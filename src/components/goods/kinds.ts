/**
 * What kinds of goods there are, and all that differs from one to another. The back end calls a kind by the number in
 * `transport_type`. A new kind is a row; nobody else compares the numbers. The sample shop reads this file, too: it
 * imports nothing.
 */
interface Row {
  /** Its `transport_type`. */
  type: number
  title: string
  /**
   * `chosen`: the buyer chooses between parcel, courier and picking up, as far as the goods offer them. `ifOffered`: it
   * goes to an address when its opener says so (`is_express`, `is_city`). `never`: no address is asked for.
   */
  sending: 'chosen' | 'ifOffered' | 'never'
  /**
   * Where people get what isn't sent. `chosen`: at a store that they choose before they buy. `any`: where it is sold; only
   * a cart that is picked up (`is_zt`) names a store for each shop. `none`: there is nothing to pick up.
   */
  pickUp: 'chosen' | 'any' | 'none'
  /** May lie in a cart; what else it takes, `components/cart/cartRule.ts` tells. */
  entersCart: boolean
}

/** What a row leaves out is false. */
const TRAITS = {
  /** Used by people whom the order names; on a day that they choose, if the goods have `is_calendar_price`. */
  isBooked: false,
  /** Booked for nights, from one day to another. */
  isStay: false,
  /** Each piece has a name and a code of its own. */
  isTicket: false,
  /** The leader of a neighbourhood hands it out: the order needs one, and neither address nor store. */
  byLeader: false,
  /** Paid into an account, which the buyer names in a form of the goods. */
  isTopUp: false,
  /** Merchants may put such goods on sale themselves: always, or if the back end lists the kind. */
  merchantsSell: false as false | 'always' | 'ifListed',
  /** Merchants save it without ways of delivery and freight. */
  hasNoFreight: false,
}

export type GoodsKind = Row & typeof TRAITS

const kind = (row: Row & Partial<typeof TRAITS>): GoodsKind => ({ ...TRAITS, ...row })

/** By name, for whoever has to say which kind is meant: `transport_type: KINDS.online.type`. */
export const KINDS = {
  inStore: kind({
    type: 10,
    title: '到店商品',
    sending: 'never',
    pickUp: 'any',
    entersCart: true,
    merchantsSell: 'ifListed',
    hasNoFreight: true,
  }),
  online: kind({
    type: 20,
    title: '线上商品',
    sending: 'chosen',
    pickUp: 'chosen',
    entersCart: true,
    merchantsSell: 'always',
  }),
  pickedUp: kind({ type: 30, title: '自提商品', sending: 'never', pickUp: 'any', entersCart: true }),
  community: kind({
    type: 40,
    title: '社区团购商品',
    sending: 'never',
    pickUp: 'none',
    entersCart: false,
    byLeader: true,
  }),
  city: kind({ type: 50, title: '同城商品', sending: 'never', pickUp: 'any', entersCart: true }),
  ticket: kind({
    type: 60,
    title: '门票商品',
    sending: 'ifOffered',
    pickUp: 'none',
    entersCart: false,
    isBooked: true,
    isTicket: true,
    merchantsSell: 'ifListed',
  }),
  topUp: kind({
    type: 70,
    title: '充值商品',
    sending: 'ifOffered',
    pickUp: 'none',
    entersCart: false,
    isTopUp: true,
    merchantsSell: 'ifListed',
  }),
  room: kind({
    type: 80,
    title: '酒店商品',
    sending: 'ifOffered',
    pickUp: 'none',
    entersCart: false,
    isBooked: true,
    isStay: true,
    merchantsSell: 'always',
  }),
  scenicSpot: kind({
    type: 90,
    title: '景区商品',
    sending: 'ifOffered',
    pickUp: 'none',
    entersCart: false,
    isBooked: true,
    merchantsSell: 'always',
  }),
  restaurant: kind({
    type: 100,
    title: '饭店商品',
    sending: 'never',
    pickUp: 'any',
    entersCart: true,
    merchantsSell: 'always',
  }),
  route: kind({
    type: 110,
    title: '精品路线',
    sending: 'ifOffered',
    pickUp: 'none',
    entersCart: false,
    isBooked: true,
    merchantsSell: 'always',
  }),
}

export const ALL_KINDS: GoodsKind[] = Object.values(KINDS)

/** Goods whose kind wasn't sent, or is newer than this app: nothing special, and the back end checks the order. */
const OTHER = kind({ type: 0, title: '', sending: 'ifOffered', pickUp: 'chosen', entersCart: true })

/** The kind of a goods record, or of what a page was opened with. The number may come as a text. */
export const kindOf = (goods: { transport_type?: unknown } | null | undefined): GoodsKind =>
  ALL_KINDS.find(({ type }) => type === Number(goods?.transport_type)) ?? OTHER

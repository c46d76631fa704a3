/** Records of the back end that the whole app reads. A feature declares its own in its `api.ts`. */

/** The back end writes numbers now as numbers, now as text. */
export type Numeric = number | string

/**
 * A state that is written as number or text, `State<1 | 2>` for one that is 1 or 2. `isSame` compares it only with
 * these: any other number doesn't compile. No record has a `known`: it carries the numbers in the type.
 */
export type State<Numbers extends number> = Numeric & { readonly known?: Numbers }

/** On or off, as 1, "1", true, 0, "0", false, "" or `null`: only `isOn`, `isOff` and `isSame` read it, as the linter sees to. */
export type Switch = unknown

export interface ImageRecord {
  file_path: string
  file_id?: Numeric
}

export interface UserInfo {
  user_id?: Numeric
  nickName?: string
  avatarUrl?: string
  mobile?: string | null
  /** 1 active, 2 closed by the user. */
  status?: Numeric
  balance?: Numeric
  integral?: Numeric
  [member: string]: unknown
}

/** Answer of "user.index/detail". */
export interface UserAnswer {
  userInfo?: UserInfo | null
  member_Info?: (MemberOffer & Record<string, unknown>) | null
  orderCount?: { send?: Numeric; redEnvelopes?: Numeric }
  menus?: Record<string, Omit<MenuEntry, 'id'>> | null
  orderAllType?: OrderSection[] | null
  control?: AssetControl | null
  dealer?: DealerStanding | null
  [member: string]: unknown
}

/** An entry of the operator's menu, under its id. */
export interface MenuEntry {
  id: string
  name?: string
  img?: string
  url?: ServerLink | string
  sort?: Numeric
}

export interface OrderShortcut {
  /** Names one of the app's order lists; any other opens `url`. */
  icon?: string
  img?: string
  name?: string
  url?: ServerLink | string
}

export interface OrderSection {
  name?: string
  url?: ServerLink | string
  list?: OrderShortcut[] | null
}

/** What the header offers and shows of the user's assets. */
export interface AssetControl {
  is_member_card?: Switch
  member_card_money?: string
  member_card_link?: string
  is_recharge_gift?: Switch
  recharge_gift_money?: string
  recharge_gift_link?: string
  is_e_credit_score?: Switch
  is_balance?: Switch
  is_dealer_balance?: Switch
  is_integral?: Switch
}

export interface MemberOffer {
  /** "1": the membership card is on offer. */
  is_open?: Switch
  card_title?: string
  /** The first of each pair is for those who are no members yet. */
  card_describe_first?: string
  card_describe_second?: string
  card_button_first?: string
  card_button_second?: string
}

/** Somebody's standing as a distributor. */
export interface DealerStanding {
  user_diy?: Numeric
  is_open?: Switch
  dealer_money?: Numeric
  no_settled_money?: Numeric
  day_money?: Numeric
  /** "1": distributors have levels. */
  is_dealer_leave?: Switch
  leave_title?: string
  /** "1": levels have a page of their own. */
  leave_diy?: Switch
  leave_last_info?: { leave_title?: string; leave_where?: LevelWays } | null
  /** "1": a distributor invites members too. */
  member_dealer?: Switch
  team_diy?: Numeric
  is_move_protect?: Switch
}

export interface LevelGoods {
  goods_id: Numeric
  goods_name?: string
  goods_price?: Numeric
  image?: ImageRecord[] | string
}

/** What a distributor has to do for a level. */
export interface LevelCondition {
  finish?: unknown
  goods?: LevelGoods[] | null
  text?: string
  value?: Numeric
}

/** The conditions of a level as they come. */
export type LevelWays = ({ introduction?: LevelCondition | null } | null)[] | null

/** One of the operator's shortcuts at the left of a footer. */
export interface Shortcut {
  input: string
  link?: ServerLink | string
  image: string
  /** 1 service, 2 call, 3 a page, 4 and 5 share. */
  type?: Numeric
}

/** The operator's settings. */
export interface AppSetting {
  name?: string
  logo?: ImageRecord[]
  currency?: string
  loading_img?: string
  icon_color?: string
  /** While the platform is closed it has a value, even "0" for example. */
  switch?: unknown
  agent_open?: Switch
  agent_tip_switch?: Switch
  agent_auto_switch?: Switch
  bindmobile?: Switch
  /** 1: whoever applies as a distributor needs a bound phone number. */
  bind_mobile?: Switch
  /** 5: whoever applies as a distributor pays `apply_pay_price`. */
  become?: Numeric
  apply_pay_price?: Numeric
  /** 1: the operator's contacts are offered. */
  apply_open?: Switch
  /** 1: a store is reviewing the app, and merchants can't apply. */
  inAudit?: Switch
  /** The agreements, which a new user is asked to accept while `helpbtn` is "1". */
  helpbtn?: Numeric
  helpinfo?: string
  /** 1: the home page names the city. */
  is_display_location?: Switch
  /** 2: categories open as a page of two levels. */
  goods_page_diy?: Numeric
  /** 1: the goods of the category page can be narrowed by place and age. */
  product?: Switch
  /** Where goods stand in long cards: "1" under other pages, "2" in lists. */
  is_goods_long?: Numeric | Numeric[]
  button?: Shortcut[]
  /** The ways to pay, "0" where one is off; "default" names the one that is chosen first. */
  pay_type?: Record<string, Numeric>
  /** What neighbours buy together. */
  cgp?: { open?: Switch }
  share?: {
    /** Read by `usesPlace`. */
    arraign?: { is_arraign?: Switch }
    cart_open?: Switch
    /** Whoever buys or tops up proves his name first. */
    is_force_real?: Switch
    /** Where the operator's pictures lie, with a "/" at the end. */
    yun_url?: string
    business_banner?: string
    good_banner?: string
    /** The mini program whose cards friends get. */
    miniProgramId?: Numeric
  }
  /** `a_word` stands between the number of friends who are missing and "免单成功". */
  free?: { free_home_page?: Switch; a_word?: string }
  /** Goods pages tell who has just bought. */
  barrage?: { is_barrage?: Switch }
  businessStore?: StoreSwitches
  /** 1: the line at the end of a page is the operator's own, made of these. */
  copyright_diy?: Switch
  app_logo?: ImageRecord[]
  app_name?: string
  app_describe?: string
  kf_phone?: string
  kf_qr?: ImageRecord[]
  kf_wxid?: string
  followWechatQR?: ImageRecord[] | string
  dealer_vip_image?: ImageRecord[] | string
  copyright?: string
  app_pattern?: string
  balance?: {
    balance_str?: string
    integral_str?: string
    /** 1: people can top up. */
    balance_open?: Switch
    withdrawal_open?: Switch
    /** HTML. */
    content?: string
  }
  card?: {
    font?: { ka_bao?: string; ci?: string }
    ad_image?: ImageRecord[]
    ad_link?: ServerLink | string
    maker_icon?: ImageRecord[]
  }
  /** What is said in place of broadcasts. */
  live?: { image?: ImageRecord[]; prompt_copy?: string }
  coupon?: Partial<CouponWords>
  member?: {
    member_font?: string
    discount_font?: string
    exclusive_font?: string
  }
  diy_font?: DealerWords
  /** Which of the two daily clock-ins the operator offers: 1. */
  clock?: { is_morning_open?: Numeric; is_night_open?: Numeric }
  dealer_basic?: DealerSwitches
}

/** Answer of "user.index/getShareSetting". */
export interface ShareSetting {
  is_follow?: Numeric
  [member: string]: unknown
}

/** How the operator shows stores. */
export interface StoreSwitches {
  /** 1 the directory of shops, 2 ranked stores whose rows lead to the shop page, 3 goods by the kind of shop. */
  good_store_style?: Numeric
  /** Which names stand over a store: "title" its merchant's, "name" its own. */
  good_store_name_style?: string | string[]
  /** A merchant's goods on its home page: 1 pass by, 2 stand in a list. */
  store_style?: Numeric
  /** A store's page shows further ones. */
  more_store_open?: Switch
  /** 2: merchants see a part of each code. */
  good_store_code?: Numeric
}

/** What the operator calls things of his distribution: `fxs` is a distributor. */
export type DealerWords = Partial<
  Record<
    | 'fxs'
    | 'apply'
    | 'assets'
    | 'buy_commission'
    | 'center'
    | 'commission'
    | 'customer'
    | 'd_selling'
    | 'detailed'
    | 'equity'
    | 'g_selling'
    | 'goods'
    | 'lv_one'
    | 'lv_team'
    | 'lv_three'
    | 'lv_two'
    | 'managerProfit'
    | 'member'
    | 'memberProfit'
    | 'my_shop'
    | 'new'
    | 'offline'
    | 'record'
    | 'team'
    | 'to_examine'
    | 'up_shop',
    string
  >
>

/** How the operator runs his distribution. */
export interface DealerSwitches {
  /** 1: distributors have the classic centre, 2: that of partners. */
  dealer_center_page?: Numeric
  is_show_referee?: Switch
  /** People see what a distributor earns if this and `user_diy` are 1. */
  is_open?: Switch
  user_diy?: Numeric
  /** 1: whoever is no distributor is invited to become one, in these words. */
  show_join_or_not?: Switch
  in_join_title?: string
  in_join_content?: string
  /** 1: figures can be counted anew. */
  is_refresh?: Switch
  my_shop_is_copy?: Switch
  shop_copy_text?: string
  advertisement_image?: string
  advertisement_link?: ServerLink | string
}

export interface CouponWords {
  coupon_title: string
  coupon_reduction: string
  coupon_rebate: string
  coupon_freight: string
  coupon_random: string
}

export interface AreaRecord {
  aid?: Numeric
  areaname?: string
  [member: string]: unknown
}

export interface TabItem {
  name?: string
  /** A route, or a server link whose `path` is one. */
  pagePath: string | ServerLink
  text: string
  iconPath: string
  selectedIconPath: string
}

export interface TabBar {
  style: { bgcolor?: string; textcolor?: string; textcoloron?: string }
  /** Holds empty places where the operator left a gap in the order. */
  list: (TabItem | null | undefined)[]
  checkList: { path: string }[]
}

/** A link of a layout or a menu: "12" web page, "13" mini program, "14" phone number, "99" page. */
export interface ServerLink {
  type?: Numeric
  path?: string
  app_id?: string
  [member: string]: unknown
}

/** The kinds of payment. */
export type PayFrom =
  | 'checkout'
  | 'cart'
  | 'order'
  | 'balance'
  | 'luck'
  | 'live'
  | 'assist'
  | 'apply'
  | 'cardOrderPay'
  | 'payBill'
  | 'payOnline'
  | 'mangopay'
  | 'activityCard'

/** What a page asks the payment sheet to pay. */
export interface PendingPayment {
  pay_from: PayFrom
  [member: string]: unknown
}

/** One page of a long list. */
export interface PageOf<Row> {
  data: Row[]
  current_page?: Numeric
  last_page: Numeric
  per_page?: Numeric
  total?: Numeric
}

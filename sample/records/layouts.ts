/*
 * Builds the composed pages of the shop as lists of blocks: the home page, the pages reached by a
 * page id, and a quiet page for rainy days. Each page starts with an item without a key that holds
 * its title and colours, and the blocks follow. Small helpers make links, pictures and titles, and
 * others turn the shop's goods, groups, bargains, coupons and lotteries into the rows that a block
 * shows. The home page and those found by id are put together at each call, so prices, states and
 * a person's own entries are those of that moment. An id that no page claims gets the shop's
 * discovery page.
 */
import type { BlockKind } from '../../src/components/page/blocks.ts'
import type { Layout, LayoutItem } from '../../src/components/page/layout.ts'
import type { PageLink } from '../../src/config/pageTable.ts'
import { minuteText, now } from '../clock.ts'
import { picture } from '../pictures.ts'
import { currentGoods, money, saleSlots, SLOT } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { countOf, currentDraw, lotteries, stateOf, valueOf } from './lotteries.ts'
import type { Call } from '../theme.ts'
import { bargains, doneOf, isRunning, progressOf, restOf } from './bargains.ts'
import { offeredTo } from './coupons.ts'
import { isOnSale, type Listing } from './goods.ts'
import { groups, missingOf, stateOf as groupState } from './groups.ts'
import { service } from './operator.ts'
import { goodsNearby } from './places.ts'
import type { Shortcut } from './shortcuts.ts'
import type { User } from './user.ts'

/** The pages that this operator has composed. */

const block = (key: BlockKind, given: Partial<LayoutItem> = {}): LayoutItem => ({
  key,
  id: `${key}-${given.id ?? 1}`,
  name: '',
  ...given,
  params: { isshow: '1', ...given.params },
})

/**
 * Type '99' goes with the path of a page; the customer service button further down uses type '14'
 * with a phone number instead.
 */
const page = (path: string) => ({ type: '99', path })
const goodsPage = (id: number) => page(`pages/subPages/goods/index/index?goods_id=${id}`)
const icon = (motif: string) => picture(motif, { width: 160, height: 160 })
/**
 * Spans the full width of 750; callers only vary the height, such as 430 for the slides of the
 * home page and 240 for flat strips.
 */
const wide = (motif: string, text: string, height = 320) =>
  picture(motif, { width: 750, height, text, banner: true })

export const navButton = ({ title, motif, route }: Shortcut) => ({
  thumb: icon(motif),
  title,
  link: page(route),
})

/**
 * Whatever id goes in here has to be known to `createPage`, or the link ends on the discovery
 * page. The return type makes the compiler check the path against `PageLink`.
 */
const composed = (id: string): PageLink => `pages/mainPages/index/diypage?page_id=${id}`
/** Composed pages of their own: what people buy together, and one for every category button. */
const GROUPS_PAGE = '90'
/**
 * Tested by `createPage` before the categories, so none of these fixed ids may be reused in
 * `CATEGORY_PAGES`: the category would never be reached.
 */
const BARGAINS_PAGE = '92'
export const ownBargainsPage = composed(BARGAINS_PAGE)
const OWN_GROUPS_PAGE = '93'
export const ownGroupsPage = composed(OWN_GROUPS_PAGE)
/** The home of what neighbours buy together. */
export const COMMUNITY_PAGE = '91'
/**
 * `category` is the beginning of the category ids that a page collects, not a whole id: '61' takes
 * 61 as well as 612. That is why sport and handicraft need two digits, as '6' would put both on
 * one page. In `banner` the motifs of the picture come first, then the text on it.
 */
const CATEGORY_PAGES = [
  { id: '101', title: '美食', motif: '🍜', category: '1', banner: ['🍱🍤', '今天吃点热乎的'] },
  { id: '102', title: '酒店', motif: '🏨', category: '2', banner: ['🏨', '推窗是湖，出门是山'] },
  { id: '103', title: '景点', motif: '⛵', category: '3', banner: ['⛵🏯', '冬天的西湖人最少'] },
  { id: '104', title: '丽人', motif: '💇', category: '4', banner: ['🧖🧴', '过年前，换个样子'] },
  { id: '105', title: '鲜花', motif: '💐', category: '5', banner: ['💐🌷', '桌上有花，天就亮了'] },
  { id: '106', title: '茶与山货', motif: '🍵', category: '7', banner: ['🫖🌰', '围炉煮茶，正是时候'] },
  { id: '107', title: '运动', motif: '🏸', category: '61', banner: ['🏸', '动一动就不冷了'] },
  { id: '108', title: '手作', motif: '🏺', category: '62', banner: ['🏺🎨', '带一件自己做的回家'] },
  { id: '109', title: '到家服务', motif: '🧹', category: '8', banner: ['🧹🧽', '年底大扫除，交给我们'] },
] as const

/**
 * Nine categories and the phone make ten buttons, two full rows of five on the home page. Another
 * category would shift the shop's own icons that follow in the same block.
 */
const navButtons = [
  ...CATEGORY_PAGES.map(({ id, title, motif }) => navButton({ title, motif, route: composed(id) })),
  { thumb: icon('📞'), title: '联系客服', link: { type: '14', path: service.kf_phone } },
]

/**
 * Sorts a copy, because `sort` works in place and would reorder the shop's own list. An icon
 * without a number counts as 99 and so comes after the lower ones; a 0 is kept and comes before 1.
 * Equal numbers stay in the order of the shop.
 */
const homeButtons = ({ homeIcons }: Shop) =>
  [...homeIcons].sort((one, other) => (one.sort ?? 99) - (other.sort ?? 99)).map(navButton)

/**
 * The link to the groups page is set in any case; `more` only switches `showmore` between '1' and
 * '2'. A title that should lead elsewhere needs a link of its own.
 */
const title = (id: string, maintext: string, subtext = '', more = false) =>
  block('graphictitle', {
    id,
    style: { display: '1', margincol: '10', marginrow: '12' },
    params: { maintext, subtext, showmore: more ? '1' : '2', link: page(composed(GROUPS_PAGE)) },
  })

/** Goods with their prices of this moment, in this order. */
const pickFrom =
  (call: Call) =>
  (...ids: number[]) =>
    ids
      .flatMap((id) => call.shop.goods.filter((one) => isOnSale(one) && one.goods.goods_id === id))
      .map((listing) => goodsNearby(call, listing))

/**
 * A slot with a negative `later` gets status 2, the others, 0 included, get status 1.
 * `spike_end_time` is the same constant for each slot and does not depend on its start.
 */
const flashSales = ({ goods: listings }: Shop) =>
  saleSlots(listings, -1).map(({ later, start, goods }) => ({
    spike_time: start,
    spike_end_time: SLOT,
    activity_status: later < 0 ? 2 : 1,
    is_member: 0,
    is_distribution: 0,
    spikeList: goods,
  }))

/** What is sold to groups now. */
export const groupGoods = ({ goods: listings }: Shop) =>
  listings.filter(isOnSale).flatMap(({ goods, more }) => {
    const group = more.groupData
    // An empty array makes `flatMap` drop the goods. Only the end of the campaign counts here, so
    // goods whose campaign is still to begin are listed, while `needGroups` refuses to open a
    // group for them.
    if (!group || Number(group.etime) < now()) return []
    return {
      goods_id: goods.goods_id,
      groups_id: goods.group_id,
      image: { file_path: goods.goods_image },
      goods_name: goods.goods_name,
      group_number: group.join_num,
      groups_price: group.groups_price,
      original_price: goods.goods_min_price,
      already_spell: goods.goods_sales,
      status: 1,
    }
  })

/** A title and a picture for each group that this person is in, the newest first. */
const ownGroups = (shop: Shop, user: User | undefined) =>
  [...groups(shop)].reverse().flatMap((group) => {
    // Without a user the id is undefined and equals no member's, so a visitor gets an empty list.
    const own = group.members.find(({ user_id: id }) => id === user?.user_id)
    const goods = shop.goods.find((one) => one.goods.goods_id === group.goods_id)?.goods
    // Goods that have left the shop have no name or picture to show, so their groups are passed
    // over.
    if (!own || !goods) return []
    const missing = `还差 ${missingOf(group)} 人成团`
    // The number of missing people is worked out for each group but shown only while it waits:
    // with a size of 3 and 2 members it says that 1 is missing.
    const text = { waiting: missing, complete: '拼团成功', failed: '没有成团，已退款' }[groupState(group)]
    // The address of the goods picture carries its motifs in the query. The first one is taken out
    // to draw a flat strip with the state of the group on it, which the square picture of the
    // goods could not show.
    const [motif] = new URLSearchParams(String(goods.goods_image).split('?')[1]).getAll('motif')
    // Leads to this person's own order, not to that of whoever opened the group.
    const link = page(`pages/subPages/groups/index/index?order_id=${own.order_id}`)
    return [
      title(`own-${group.id}`, goods.goods_name, `${minuteText(own.joined)} 参加`),
      block('graphicimgs', { id: `own-${group.id}`, data: [{ thumb: wide(motif, text, 240), link }] }),
    ]
  })

/** This person's own that are under way. */
const ownBargains = (shop: Shop, user: User | undefined) =>
  bargains(shop)
    .filter((bargain) => bargain.owner.user_id === user?.user_id && isRunning(bargain))
    .map((bargain) => {
      const { id, goods_id, spec_sku_id, end_time } = bargain
      // Unlike a group, a bargain stays in the list when its goods are gone; it then has neither
      // name nor image.
      const goods = shop.goods.find((one) => one.goods.goods_id === goods_id)?.goods
      // `is_use` 1 marks a bargain that has begun, 2 in `bargainGoods` marks goods still on offer.
      // The home page mixes both kinds in one block, so the rows need this mark.
      return {
        is_use: 1,
        id,
        goods_id,
        spec_sku_id,
        end_time,
        image: goods?.image,
        goods_name: goods?.goods_name,
        progress: progressOf(bargain),
        is_bargain_price: money(doneOf(bargain)),
        surplus_price: money(restOf(bargain)),
      }
    })

const bargainGoods = ({ goods: listings }: Shop) =>
  listings.filter(isOnSale).flatMap(({ goods, more }) => {
    // Goods without bargain data cannot be bargained for and drop out.
    if (!more.bargain_data) return []
    return {
      is_use: 2,
      goods_id: goods.goods_id,
      bargain_id: goods.bargain_id,
      image: goods.image,
      goods_name: goods.goods_name,
      success_num: goods.goods_sales,
      goods_price: goods.goods_min_price,
      bargain_price: more.bargain_data.low_price,
    }
  })

const couponsFor = (shop: Shop, user: User | undefined) => {
  // Gathered once, before the loop over the coupons. All coupons of the shop stay in the list: if
  // only the second of three is offered to this person, `is_receive` reads 1, 0, 1.
  const open = offeredTo(shop, user).map(({ coupon_id: id }) => id)
  return shop.coupons.map((coupon) => ({
    ...coupon,
    vice_name: '',
    status: 1,
    suit_goods_type: 0,
    is_receive: open.includes(coupon.coupon_id) ? 0 : 1,
  }))
}

const lotteryCard = (shop: Shop) => {
  // Shows the first lottery only. There has to be one, since reading the fields of an undefined
  // entry would throw and take the whole home page with it.
  const [lottery] = lotteries(shop)
  const { id, title, tag, motif, mode } = lottery
  // Looked up once, so that id, end and state below describe the same draw.
  const draw = currentDraw(shop, lottery)
  return {
    luck_id: id,
    luck_title: title,
    luck_tag: tag,
    luck_periods: [{}],
    luck_mode: mode,
    luck_count: countOf(lottery),
    luck_price: valueOf(lottery),
    peridosOne: {
      luck_period_id: draw.id,
      lottery_time: draw.end,
      period_state: stateOf(shop, lottery, draw),
    },
    image: [{ file_path: picture(motif, { width: 750, height: 375 }) }],
    prize: shop.businesses
      .slice(2, 4)
      .map(({ name, logo }) => ({ business_name: name, business: { logo: { file_path: logo } } })),
  }
}

/** How many of the themes' icons stand there; the others follow below the sales of the hour. */
const ICONS_ON_TOP = 10

/** `rowtype` 2: four in a row, 3: five. */
const iconRows = (data: unknown[], rowtype: string) =>
  block('graphicbtns', {
    params: { rowtype },
    style: { bgcolor: '#ffffff', btnstyle: '3', textcolor: '#33363a' },
    data,
  })

/** The home page as this person sees it now. */
export const createHome = (call: Call): Layout => {
  const { shop, user } = call
  const pick = pickFrom(call)
  // Sorted once and then cut at `ICONS_ON_TOP`, so each icon stands in exactly one of the two
  // blocks. With 12 icons, ten join the category buttons and two go below the flash sales.
  const buttons = homeButtons(shop)
  // Goods in the list at the bottom vanish when they are not on sale, but links made by
  // `goodsPage` are written without looking the goods up, so their ids must be kept in step with
  // the shop by hand. The rows of the magic square read top, left, width and height: one square of
  // 140 on the left and two pieces of 140 by 70 stacked beside it.
  return [
    {
      params: { title: '拾光杭州', pattern: 3, shownavigation: 1 },
      style: { bgcolor: '#D63F1A', texttype: '2' },
      data: [
        { link: goodsPage(9), thumb: { file_path: wide('⛵🏯', '把西湖慢慢看', 430) } },
        { link: goodsPage(5), thumb: { file_path: wide('🫖🍊', '围炉煮茶的日子', 430) } },
        { link: goodsPage(2), thumb: { file_path: wide('🍲🥘', '今晚吃点热乎的', 430) } },
      ],
      redEnvelop_num: 0,
    },
    iconRows([...navButtons, ...buttons.slice(0, ICONS_ON_TOP)], '3'),
    block('graphicnotice', {
      style: { textcolor: '#a3501f', bgcolor: '#fff6ee', margincol: '0', marginrow: '0' },
      params: {
        text: '本周末西湖游船延长至 20:30，18 点后登船赠热姜茶一杯；湖滨路沿线晚间限行，请提前安排出行。',
      },
    }),
    block('graphiccenter', { paramsxdata: ['余额', '积分', '优惠券', '红包'] }),
    block('marketcoupon', { style: { margincol: '10' }, data: couponsFor(shop, user) }),
    block('newmarketspike', {
      params: { activitytype: '2' },
      style: { text: '整点秒杀', maincolor: '#222427', display: '4', name: '1', price: '1', oldprice: '1' },
      data: {
        data: flashSales(shop),
      },
    }),
    title('services', '更多服务', '出行、活动和邻里'),
    iconRows(buttons.slice(ICONS_ON_TOP), '2'),
    block('graphicmagicsquare', {
      style: { magicsquareModel: 4, gap: '3' },
      data: [
        ['0px', '0px', '140px', '140px', 0, 1, picture('🏨', { text: '湖景酒店' }), 7],
        ['0px', '140px', '140px', '70px', 0, 0, wide('☕', '下午茶', 375), 3],
        ['70px', '140px', '140px', '70px', 1, 1, wide('💐', '每周一花', 375), 14],
      ].map(([top, left, width, height, beginOver, endStart, thumb, id]) => ({
        data: { thumb, beginOver, endStart, link: goodsPage(Number(id)) },
        style: { top, left, width, height, 'box-sizing': 'border-box' },
      })),
    }),
    title('group', '一起买更便宜', '叫上朋友，三人成团', true),
    block('marketgroup', { style: { display: '1' }, data: groupGoods(shop).slice(0, 2) }),
    title('bargain', '砍价到底', '邀请好友帮你砍一刀'),
    block('marketbargain', {
      data: [...bargainGoods(shop), ...ownBargains(shop, user)],
    }),
    block('graphicimgs', {
      style: { bgcolor: '#f4f5f7', marginrow: '12', margincol: '6' },
      data: [{ thumb: wide('🚌🏮', '乌镇一日，说走就走', 240), link: goodsPage(11) }],
    }),
    block('marketlottery', {
      style: { display: '3' },
      params: { showStore: '1' },
      peridosData: [lotteryCard(shop)],
    }),
    block('marketenvelope', {
      data: [
        {
          id: 21,
          money: '8.8',
          rule: 20,
          rule_order_money: '50.00',
          name: '周末出行红包',
          available_type: 20,
          available_time: 7,
        },
      ],
    }),
    block('graphicswiper', {
      style: { borderstyle: '2', align: '2' },
      data: [
        { thumb: wide('🌰🥜', '临安山核桃新货'), link: goodsPage(102) },
        { thumb: wide('🍊🧺', '红美人柑橘预约'), link: goodsPage(114) },
      ],
    }),
    block('livelist', { liveData: [{ room_id: 41 }, { room_id: 42 }], backLiveData: [{ room_id: 43 }] }),
    block('graphichotspots', {
      params: { thumb: { file_path: wide('🗺️', '湖边地图', 260) }, fixed: 375 },
      data: [
        { pos_x: 0, pos_y: 0, width: 187, height: 130, z_index: 1, link: goodsPage(9) },
        { pos_x: 188, pos_y: 0, width: 187, height: 130, z_index: 1, link: goodsPage(10) },
      ],
    }),
    block('graphicaudio', {
      style: { display: '1' },
      params: { audio: '/sample/sound.wav', title: '听一段西湖：断桥、白堤和苏堤', color: '#33363a' },
    }),
    block('graphicvideo', {
      style: { display: '1' },
      params: {
        videotype: '2',
        videolink: '/sample/video.mp4',
        videocover: picture('🚤🏯', { width: 750, height: 422 }),
      },
    }),
    block('graphicgroup', { name: '团购', style: { margincol: '6', marginrow: '12', bgcolor: '#ffffff' } }),
    block('graphicsubline', {
      style: { margincol: '8', marginrow: '12', height: '1', color: '#dcdfe4', display: '3' },
    }),
    block('goodscol', {
      id: 'near',
      params: {
        goodstitle: '1',
        titlestyle: '1',
        maintext: '为你推荐',
        subtext: '都在你附近',
        newest: '1',
        prior: '1',
        sortcustom: 'all',
        soldout: 1,
      },
      style: {
        display: '3',
        goods_sales: '2',
        line_price: '2',
        selectcolor: '#ffffff',
        backgcolor: '#D63F1A',
        unselectcolor: '#D63F1A',
        unbackgcolor: '#ffffff',
      },
      data: pick(1, 2, 3, 4, 5, 6, 7, 9, 12, 14, 15, 17, 101, 102, 113, 115, 117, 122),
    }),
    block('graphicfloatbtn', {
      data: [
        {
          open: 1,
          thumb: { file_path: icon('🛒') },
          text: '购物车',
          link: page('pages/subPages/flow/index'),
        },
        {
          open: 3,
          thumb: { file_path: icon('🎧') },
          text: '客服',
          community: { title: '拾光客服', des: '每天 9:00–21:00', mobile: service.kf_phone },
        },
      ],
    }),
    block('otheradvert', {
      data: [],
      manydata: [
        {
          params: {
            type: '1',
            open: '1',
            status: '1',
            pattern: '2',
            close: '1',
            position: '2',
            thumb: picture('🎄🎁', { width: 580, height: 720, text: '冬至暖心周' }),
            link: goodsPage(119),
          },
        },
      ],
    }),
  ]
}

/**
 * Puts the item with the page's settings in front, where each layout has it, and keeps the blocks
 * in the order given.
 */
const simplePage = (title: string, ...blocks: LayoutItem[]): Layout => [
  { params: { title, pattern: 1 }, style: { bgcolor: '#FFFFFF', texttype: '1' }, data: [] },
  ...blocks,
]

/** A composed page besides the home page. */
export const createPage = ({ shop, user }: Call, id: string): Layout => {
  // Shows all goods sold to groups, of which the home page has just the first two.
  if (id === GROUPS_PAGE) {
    return simplePage(
      '一起买更便宜',
      block('graphicimgs', { data: [{ thumb: wide('🎁🎈', '叫上朋友更便宜') }] }),
      block('marketgroup', { style: { display: '2' }, data: groupGoods(shop) }),
    )
  }
  // What this person has begun comes first, in a block apart from the goods still on offer. For a
  // visitor the first block is empty.
  if (id === BARGAINS_PAGE) {
    return simplePage(
      '我的砍价',
      block('marketbargain', { data: ownBargains(shop, user) }),
      title('more', '还能砍这些', '邀请好友帮你砍一刀'),
      block('marketbargain', { data: bargainGoods(shop) }),
    )
  }
  // Each own group brings two blocks, a title and a picture, so they are spread into the page.
  // Somebody without groups sees only the part below.
  if (id === OWN_GROUPS_PAGE) {
    return simplePage(
      '我的拼团',
      ...ownGroups(shop, user),
      title('more', '还能拼这些', '叫上朋友更便宜'),
      block('marketgroup', { style: { display: '2' }, data: groupGoods(shop) }),
    )
  }
  if (id === COMMUNITY_PAGE) {
    // Filters by the flag itself, because `isOnSale` rejects goods meant for neighbours. At most
    // eight are shown.
    const rows = shop.goods.filter(({ isForNeighbours }) => isForNeighbours).slice(0, 8)
    return simplePage(
      '邻里团购',
      block('graphicimgs', {
        data: [
          { thumb: wide('🧺🍊', '今晚下单，明天下午来取'), link: page('pages/subPages/cgp/index/index') },
        ],
      }),
      block('graphicgroup', {
        name: '团购',
        style: { margincol: '12', marginrow: '12', bgcolor: '#ffffff' },
      }),
      block('goodscol', {
        style: { display: '3', goods_sales: '2', line_price: '2' },
        data: rows.map((listing) => currentGoods(listing)),
      }),
    )
  }
  const category = CATEGORY_PAGES.find((one) => one.id === id)
  // Also catches mistyped and outdated ids, so a wrong link still opens a page.
  if (!category) return shop.discovery
  const [motifs, text] = category.banner
  // Prices of the moment are worked out only for what is on sale. Ids may be numbers, so they
  // become text before their beginning is compared: '1' matches 1, 12 and 105 alike. Goods without
  // categories match nothing, and one fitting category is enough.
  const rows = shop.goods
    .filter(isOnSale)
    .map((listing) => currentGoods(listing))
    .filter(({ goods_category: own }) =>
      own?.some(({ category_id: one }) => String(one).startsWith(category.category)),
    )
  return simplePage(
    category.title,
    block('graphicimgs', { data: [{ thumb: wide(motifs, text) }] }),
    block('goodscol', { style: { display: '3', goods_sales: '2', line_price: '2' }, data: rows }),
  )
}

/** A quiet page of its own: what to do on a rainy day. */
export const createDiscovery = (listings: Listing[]): Layout => {
  // Keeps the order of the ids, so 126 stands before 111, and skips an id that is not in the list.
  // Unlike `pickFrom` it neither checks whether goods are on sale nor works out current prices.
  const pick = (...ids: number[]) =>
    ids.flatMap((id) => listings.filter(({ goods }) => goods.goods_id === id))
  // The blocks hold the goods objects themselves, not copies, so a later change to one of them
  // shows here too.
  return [
    { params: { title: '下雨天去哪儿', pattern: 1 }, style: { bgcolor: '#FFFFFF', texttype: '1' }, data: [] },
    block('graphicimgs', { data: [{ thumb: wide('☔', '雨天也有好去处', 380), link: goodsPage(8) }] }),
    block('graphicueditor', {
      style: { margincol: '16', marginrow: '16', bgcolor: '#ffffff' },
      params: {
        ueditor:
          '<p style="font-size:16px;line-height:1.9;color:#33363a">雨一下，湖面就静了。找一间靠窗的店，点一杯热的，看船慢慢回来；或者去做一只碗，等它干的时候，天也就晴了。</p>',
      },
    }),
    title('warm', '先喝点热的'),
    block('goodscol', {
      style: { display: '2', goods_sales: '2', buybtn: '1', btntext: '去看看' },
      data: pick(3, 5).map(({ goods }) => goods),
    }),
    block('graphicnone', { style: { height: '12', bgcolor: '#f4f5f7' } }),
    title('make', '再做点东西'),
    block('goodscol', { style: { display: '3' }, data: pick(126, 111).map(({ goods }) => goods) }),
  ]
}

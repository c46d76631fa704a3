import type { Layout, LayoutItem } from '../../src/components/page/layout.ts'
import { picture } from '../pictures.ts'
import type { Business } from './businesses.ts'
import type { Listing } from './goods.ts'
import type { Shortcut } from './shortcuts.ts'

/** The pages that this operator has composed. */

const HOUR = 3600
const DAY = 24 * HOUR

const block = (key: string, given: Partial<LayoutItem> = {}): LayoutItem => ({
  key,
  id: `${key}-${given.id ?? 1}`,
  name: '',
  ...given,
  params: { isshow: '1', ...given.params },
})

const page = (path: string) => ({ type: '99', path })
const goodsPage = (id: number) => page(`pages/subPages/goods/index/index?goods_id=${id}`)
const icon = (motif: string, tone: number) => picture(motif, { width: 160, height: 160, tone })
const wide = (motif: string, tone: number, text: string, height = 320) =>
  picture(motif, { width: 750, height, tone, text, banner: true })

export const navButton = ({ title, motif, tone = 28, route }: Shortcut) => ({
  thumb: icon(motif, tone),
  title,
  link: page(route),
})

const CATEGORIES = 'pages/subPages/category/list'

const navButtons = [
  ...[
    { title: '美食', motif: '🍜', tone: 18, route: CATEGORIES },
    { title: '酒店', motif: '🏨', tone: 205, route: CATEGORIES },
    { title: '景点', motif: '⛵', tone: 190, route: CATEGORIES },
    { title: '丽人', motif: '💇', tone: 320, route: CATEGORIES },
    { title: '鲜花', motif: '💐', tone: 340, route: CATEGORIES },
    { title: '茶与山货', motif: '🍵', tone: 95, route: CATEGORIES },
    { title: '运动', motif: '🏸', tone: 210, route: CATEGORIES },
    { title: '手作', motif: '🏺', tone: 35, route: CATEGORIES },
    { title: '到家服务', motif: '🧹', tone: 165, route: CATEGORIES },
  ].map(navButton),
  { thumb: icon('📞', 260), title: '联系客服', link: { type: '14', path: '0571-86001234' } },
]

const title = (id: string, maintext: string, subtext = '', more = false) =>
  block('graphictitle', {
    id,
    style: { display: '1', margincol: '10', marginrow: '12' },
    params: { maintext, subtext, showmore: more ? '1' : '2', link: page('pages/subPages/category/index') },
  })

/** Coupons as the home page offers them. */
const coupons = [
  { coupon_id: 11, name: '新客立减', coupon_type: 10, reduce_price: '15', rule: 0, rule_min_money: '60' },
  { coupon_id: 12, name: '下午茶折扣', coupon_type: 20, discount: '8.5', rule: 1 },
  { coupon_id: 13, name: '包邮券', coupon_type: 30, reduce_price: '8', rule: 0, rule_min_money: '39' },
  { coupon_id: 14, name: '手气券', coupon_type: 40, min: '1', max: '20', rule: 1 },
].map((coupon) => ({ ...coupon, vice_name: '', status: 1, is_receive: 0, suit_goods_type: 0 }))

const saleGoods = (listings: Listing[], ids: number[], spike: number) =>
  ids.flatMap((id, index) => {
    const goods = listings.find((listing) => listing.goods.goods_id === id)?.goods
    if (!goods) return []
    const price = Number(goods.goods_min_price)
    return {
      goods_id: id,
      spike_id: spike,
      file: goods.goods_image,
      goods_name: goods.goods_name,
      price: (price * 0.6).toFixed(1),
      old_price: goods.goods_min_price,
      stock: 200,
      stk: [64, 18, 0, 120][index % 4],
      sales_volume: [68, 91, 100, 40][index % 4],
      member_price: '0',
      dealer_money: '0',
    }
  })

export const createHome = (listings: Listing[], businesses: Business[]): Layout => {
  const now = Math.round(Date.now() / 1000)
  const evenHour = now - (now % (2 * HOUR))
  const rows = listings.map(({ goods }) => goods)
  const pick = (...ids: number[]) => ids.flatMap((id) => rows.filter((row) => row.goods_id === id))
  return [
    {
      params: { title: '拾光杭州', pattern: 3, shownavigation: 1 },
      style: { bgcolor: '#FF5A36', texttype: '2' },
      data: [
        { link: goodsPage(9), thumb: { file_path: wide('⛵🏯', 190, '把西湖慢慢看', 430) } },
        { link: goodsPage(5), thumb: { file_path: wide('🍵🍃', 95, '明前新茶到了', 430) } },
        { link: goodsPage(2), thumb: { file_path: wide('🍱🍲', 18, '今晚吃杭帮菜', 430) } },
      ],
      redEnvelop_num: 0,
    },
    block('graphicbtns', {
      params: { rowtype: '3' },
      style: { bgcolor: '#ffffff', btnstyle: '3', textcolor: '#33363a' },
      data: navButtons,
    }),
    block('graphicnotice', {
      style: { textcolor: '#a3501f', bgcolor: '#fff6ee', margincol: '0', marginrow: '0' },
      params: {
        text: '西湖游船 12 月 24 日延长至 20:30，当天 18 点后登船赠热姜茶一杯；湖滨路沿线晚间限行，请提前安排出行。',
      },
    }),
    block('graphiccenter', { paramsxdata: ['余额', '积分', '优惠券', '红包'] }),
    block('marketcoupon', { style: { margincol: '10' }, data: coupons }),
    block('newmarketspike', {
      params: { activitytype: '2' },
      style: { text: '整点秒杀', maincolor: '#222427', display: '4', name: '1', price: '1', oldprice: '1' },
      data: {
        data: [-1, 0, 1, 2, 12].map((step) => ({
          spike_time: evenHour + step * 2 * HOUR,
          spike_end_time: 2 * HOUR,
          activity_status: step < 0 ? 2 : 1,
          is_member: 0,
          is_distribution: 0,
          spikeList: saleGoods(listings, step % 2 ? [104, 106] : [103, 14, 6], 501),
        })),
      },
    }),
    block('graphicmagicsquare', {
      style: { magicsquareModel: 4, gap: '3' },
      data: [
        ['0px', '0px', '140px', '140px', 0, 1, picture('🏨', { tone: 205, text: '湖景酒店' }), 7],
        ['0px', '140px', '140px', '70px', 0, 0, wide('☕', 28, '下午茶', 375), 3],
        ['70px', '140px', '140px', '70px', 1, 1, wide('💐', 340, '每周一花', 375), 14],
      ].map(([top, left, width, height, beginOver, endStart, thumb, id]) => ({
        data: { thumb, beginOver, endStart, link: goodsPage(Number(id)) },
        style: { top, left, width, height, 'box-sizing': 'border-box' },
      })),
    }),
    title('group', '一起买更便宜', '叫上朋友，三人成团', true),
    block('marketgroup', {
      style: { display: '1' },
      data: pick(107, 108).map((goods, index) => ({
        goods_id: goods.goods_id,
        groups_id: goods.group_id,
        image: { file_path: goods.goods_image },
        goods_name: goods.goods_name,
        group_number: index ? 2 : 3,
        groups_price: index ? '119.00' : '39.90',
        original_price: goods.goods_min_price,
        already_spell: index ? 86 : 412,
        status: 1,
      })),
    }),
    title('bargain', '砍价到底', '邀请好友帮你砍一刀'),
    block('marketbargain', {
      data: pick(110, 111).map((goods, index) => ({
        is_use: 2,
        goods_id: goods.goods_id,
        bargain_id: goods.bargain_id,
        image: goods.image,
        goods_name: goods.goods_name,
        success_num: index ? 57 : 218,
        goods_price: goods.goods_min_price,
        bargain_price: index ? '158.00' : '99.00',
      })),
    }),
    block('marketlottery', {
      style: { display: '3' },
      params: { showStore: '1' },
      peridosData: [
        {
          luck_id: 31,
          luck_title: '栖湖酒店湖景房一晚，免费住',
          luck_tag: '',
          luck_periods: [{}],
          peridosOne: { luck_period_id: 12, lottery_time: now + 2 * DAY, period_state: 2 },
          luck_mode: 1,
          luck_count: 3,
          luck_price: '1280',
          image: [{ file_path: picture('🏨', { width: 750, height: 375, tone: 205 }) }],
          prize: businesses.slice(2, 4).map(({ name, logo }) => ({
            business_name: name,
            business: { logo: { file_path: logo } },
          })),
        },
      ],
    }),
    block('marketenvelope', {
      data: [
        {
          ...{ id: 21, money: '8.8', rule: 20, rule_order_money: '50.00', name: '周末出行红包' },
          ...{ available_type: 20, available_time: 7 },
        },
      ],
    }),
    block('graphicimgs', {
      style: { bgcolor: '#f4f5f7', marginrow: '12', margincol: '6' },
      data: [{ thumb: wide('🏮🚌', 5, '乌镇一日，说走就走', 240), link: goodsPage(11) }],
    }),
    block('graphicswiper', {
      style: { borderstyle: '2', align: '2' },
      data: [
        { thumb: wide('🌰🥜', 35, '临安山核桃新货'), link: goodsPage(102) },
        { thumb: wide('🍊🧺', 42, '塘栖枇杷预约'), link: goodsPage(114) },
      ],
    }),
    block('livelist', { liveData: [{ room_id: 41 }, { room_id: 42 }], backLiveData: [{ room_id: 43 }] }),
    block('graphicaudio', {
      style: { display: '1' },
      params: { audio: '/sample/sound.wav', title: '听一段西湖：断桥、白堤和苏堤', color: '#33363a' },
    }),
    block('graphicvideo', {
      style: { display: '1' },
      params: {
        videotype: '2',
        videolink: '/sample/video.mp4',
        videocover: picture('🌅⛰️', { width: 750, height: 422, tone: 22 }),
      },
    }),
    block('graphichotspots', {
      params: { thumb: { file_path: wide('🗺️', 140, '湖边地图', 260) }, fixed: 375 },
      data: [
        { pos_x: 0, pos_y: 0, width: 187, height: 130, z_index: 1, link: goodsPage(9) },
        { pos_x: 188, pos_y: 0, width: 187, height: 130, z_index: 1, link: goodsPage(10) },
      ],
    }),
    block('graphicgroup', { name: '团购', style: { margincol: '6', marginrow: '12', bgcolor: '#ffffff' } }),
    block('graphicsubline', {
      style: { margincol: '8', marginrow: '12', height: '1', color: '#dcdfe4', display: '3' },
    }),
    block('goodscol', {
      id: 'near',
      params: {
        ...{
          goodstitle: '1',
          titlestyle: '1',
          maintext: '为你推荐',
          subtext: '都在你附近',
          newest: '1',
          prior: '1',
        },
        ...{ sortcustom: 'all', soldout: 1 },
      },
      style: {
        ...{ display: '3', goods_sales: '2', line_price: '2', selectcolor: '#ffffff', backgcolor: '#FF5A36' },
        ...{ unselectcolor: '#FF5A36', unbackgcolor: '#ffffff' },
      },
      data: pick(1, 2, 3, 4, 5, 6, 7, 9, 12, 14, 15, 17, 101, 102, 113, 115, 117, 122),
    }),
    block('graphicfloatbtn', {
      data: [
        {
          open: 1,
          thumb: { file_path: icon('🛒', 12) },
          text: '购物车',
          link: page('pages/subPages/flow/index'),
        },
        {
          ...{ open: 3, thumb: { file_path: icon('🎧', 205) }, text: '客服' },
          community: { title: '拾光客服', des: '每天 9:00–21:00', mobile: '0571-86001234' },
        },
      ],
    }),
    block('otheradvert', {
      data: [],
      manydata: [
        {
          params: {
            ...{ type: '1', open: '1', status: '1', pattern: '2', close: '1', position: '2' },
            ...{
              thumb: picture('🎄🎁', { width: 580, height: 720, tone: 350, text: '冬至暖心周' }),
              link: goodsPage(119),
            },
          },
        },
      ],
    }),
  ]
}

/** A quiet page of its own: what to do on a rainy day. */
export const createDiscovery = (listings: Listing[]): Layout => {
  const pick = (...ids: number[]) =>
    ids.flatMap((id) => listings.filter(({ goods }) => goods.goods_id === id))
  return [
    { params: { title: '下雨天去哪儿', pattern: 1 }, style: { bgcolor: '#FFFFFF', texttype: '1' }, data: [] },
    block('graphicimgs', { data: [{ thumb: wide('☔', 215, '雨天也有好去处', 380), link: goodsPage(8) }] }),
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

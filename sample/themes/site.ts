import type { AppSetting } from '../../src/common/records.ts'
import type { Routes, Theme } from '../theme.ts'
import { icon } from '../icons.ts'
import { picture } from '../pictures.ts'
import { qrCode } from '../qrCodes.ts'
import { service } from '../records/operator.ts'
import { isElsewhere } from './areas.ts'

const COLORS = { idle: '#6b7079', active: '#d63f1a' }

const tab = (order: number, name: string, text: string, linkurl: string, shape: string) => ({
  name,
  text,
  linkurl,
  order,
  iconPath: { file_path: icon(shape, COLORS.idle) },
  iconactivePath: { file_path: icon(shape, COLORS.active) },
})

const TABS = [
  tab(1, 'index', '首页', 'pages/mainPages/index/index', 'home'),
  tab(2, 'discover', '发现', 'pages/mainPages/index/diypage?page_id=2', 'compass'),
  tab(3, 'cart', '购物车', 'pages/subPages/flow/index', 'cart'),
  tab(4, 'order', '订单', 'pages/mainPages/order/index', 'order'),
  tab(5, 'user', '我的', 'pages/mainPages/user/index', 'user'),
]

/** No city lies between them and their province. */
const HONGKONG =
  '中西区 湾仔区 东区 南区 油尖旺区 深水埗区 九龙城区 黄大仙区 观塘区 荃湾区 屯门区 元朗区 北区 大埔区 西贡区 沙田区 葵青区 离岛区'

export const REGIONS: Record<string, string> = {
  '330000000': '浙江省',
  '330100000': '杭州市',
  '330102000': '上城区',
  '330105000': '拱墅区',
  '330106000': '西湖区',
  '330108000': '滨江区',
  '330200000': '宁波市',
  '330203000': '海曙区',
  '330205000': '江北区',
  '310000000': '上海市',
  '310100000': '市辖区',
  '310101000': '黄浦区',
  '310104000': '徐汇区',
  '310106000': '静安区',
  '460000000': '海南省',
  '460200000': '三亚市',
  '460204000': '天涯区',
  '469000000': '省直辖县级行政区划',
  '469001000': '五指山市',
  '469030000': '琼中黎族苗族自治县',
  '650000000': '新疆维吾尔自治区',
  '650100000': '乌鲁木齐市',
  '650102000': '天山区',
  '659000000': '自治区直辖县级行政区划',
  '659001000': '石河子市',
  '659010000': '胡杨河市',
  '810000000': '香港特别行政区',
  ...Object.fromEntries(HONGKONG.split(' ').map((name, place) => [String(810001000 + place * 1000), name])),
}

const WAYS_TO_PAY = { default: 'wechat', wechat: '1', alipay: '1', balance: '1' }
/** `aid` of an area whose agent takes money in one way only. */
const SUZHOU = '4'

/** The operator's settings, colours, menu and areas. */
const routes: Routes = {
  'setting/index': ({ shop, params }) =>
    ({
      name: '拾光杭州',
      logo: [{ file_path: picture('🌿', { width: 200, height: 200, tone: 140 }) }],
      icon_color: '#d63f1a',
      pay_type: params.aid === SUZHOU ? { wechat: '1', alipay: '0', balance: '0' } : WAYS_TO_PAY,
      agent_open: 1,
      apply_open: 1,
      helpbtn: '1',
      helpinfo:
        '欢迎来到拾光杭州。使用前请您阅读并同意我们的用户协议和隐私政策，您的信息只用于为您提供服务。',
      ...service,
      followWechatQR: qrCode('https://example.com/follow/shiguang-hz'),
      /** Shortcuts beside the purchase of every goods page. */
      button: [
        {
          input: '订单',
          type: '3',
          link: { type: '99', path: '/pages/mainPages/order/index?type=all' },
          image: 'static/images/goods/flow.png',
        },
        { input: '客服', type: '2', image: 'static/images/goods/service.png' },
        { input: '分享', type: '4', image: icon('share', COLORS.idle) },
      ],
      card: {
        font: { ka_bao: '卡包', ci: '次' },
        ad_image: [
          {
            file_path: picture('🎁', { width: 690, height: 140, tone: 12, text: '办卡就送券', banner: true }),
          },
        ],
        ad_link: 'pages/subPages/couponCenter/index',
      },
      app_logo: [{ file_path: picture('🌿', { width: 200, height: 200, tone: 140 }) }],
      share: {
        cart_open: '1',
        is_force_real: shop.wantsRealNames ? 1 : 0,
        arraign: { is_arraign: shop.asksPosition ? '1' : '0' },
        yun_url: '/web/uploads/static/',
        business_banner: picture('🏪', {
          width: 690,
          height: 200,
          tone: 150,
          text: '把您的小店开到这里',
          banner: true,
        }),
        good_banner: picture('🏆', { width: 690, height: 250, tone: 28, text: '大家都说好', banner: true }),
      },
      live: {
        image: [{ file_path: picture('📺', { width: 750, height: 470, tone: 265, text: '拾光直播间' }) }],
        prompt_copy: '直播在微信小程序“拾光杭州”里进行，每晚 8 点，店主们带着当季好物等你。',
      },
      /** Stores have pages of their own, which lead to more stores. */
      businessStore: { good_store_style: 2, more_store_open: '1', good_store_name_style: ['title', 'name'] },
      barrage: { is_barrage: '1' },
      /** The goods of the category page can be narrowed by place and age. */
      product: '1',
      free: { a_word: '人' },
      clock: { is_morning_open: 1, is_night_open: 1 },
      ...shop.setting,
    }) satisfies AppSetting,
  'diy.Diy/getThemeInfo': () => ({
    theme_color: '#D63F1A',
    help_color: '#D82A36',
    auxiliary_color: '#2B2B2B',
    extra_theme_color: '#1A7D65',
  }),
  'diy.Diy/getNavigationMenu': (call) => {
    // What there is to discover is all in the city at home.
    const tabs = isElsewhere(call) ? TABS.filter(({ name }) => name !== 'discover') : TABS
    return [
      {
        checkList: TABS.map(({ linkurl }) => ({ path: linkurl.split('?')[0] })),
        menu: {
          style: { bgcolor: '#ffffff', textcolor: COLORS.idle, textcoloron: COLORS.active },
          data: Object.fromEntries(tabs.map((item, index) => [`tab${index}`, item])),
        },
      },
    ]
  },
  'user.index/getShareSetting': () => ({ is_follow: 1 }),
  'Address/getRegionList': () => REGIONS,
  'Setting/appVersion': () => ({ app: { version_no: '1.0.59', description: '', is_force_update: 0 } }),
}

export default { routes } satisfies Theme

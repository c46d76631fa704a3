/*
 * Describes posters as data, a tree of texts and images with positions, and leaves the drawing to
 * whoever receives it. Each route gathers a subject, that is pictures, words and a target page,
 * and drawPoster lays it out with the sharer's name, avatar and a code for that page. Posters of
 * one product switch to a group or a bargain when the request points to one. A poster of several
 * goods also stores their ids in a collection, whose number goes into the page address so that the
 * page can ask for them again.
 */
import { needUser, Refusal, themeMemory, type Call, type Routes, type Theme } from '../theme.ts'
import { picture } from '../pictures.ts'
import { findListing } from '../records/goods.ts'
import { currentGoods } from '../prices.ts'
import { qrCode } from '../qrCodes.ts'
import { bargains } from '../records/bargains.ts'
import { groups } from '../records/groups.ts'

/** Goods that a poster shows together, by its number, which counts from 1. */
export const goodsCollections = themeMemory(() => [] as number[][])

/** What a poster tells. */
interface Subject {
  /**
   * One picture fills the upper part; of several, the first four are shown.
   */
  pictures: string[]
  title: string
  /** With its sign, or what else shall stand out. */
  price?: string
  /**
   * Stands beside the code; drawPoster has words of its own when it is left out.
   */
  invitation?: string
  /** The page that its code opens. */
  page: string
  /** The page's short name and keys in a share link. */
  entry: [name: string, keys: string]
}

/**
 * The style comes last in the object, so it could replace the position too.
 */
const text = (content: string, x: number, y: number, style: object) => ({
  type: 'text',
  text: content,
  x,
  y,
  ...style,
})

/**
 * Images are square. A radius of 0 spreads nothing, so the keys for rounding are absent; half the
 * size, as 24 for 48, gives a circle.
 */
const image = (url: string, x: number, y: number, size: number, radius = 0) => ({
  type: 'image',
  url,
  x,
  y,
  width: size,
  height: size,
  ...(radius && { isCircular: true, radius }),
})

/** One picture fills the upper part, several share it. */
const gallery = (pictures: string[]) => {
  // A full picture is 335 wide. Otherwise tiles of 165 stand 170 apart, two in a row, which again
  // makes 335; the fourth lies at 170, 170.
  if (pictures.length === 1) return [image(pictures[0], 0, 0, 335, 12)]
  return pictures
    .slice(0, 4)
    .map((url, index) => image(url, (index % 2) * 170, Math.floor(index / 2) * 170, 165, 12))
}

/**
 * Works without a login too: the avatar and name then fall back to a picture and the shop's name,
 * and the code names no referee.
 */
export const drawPoster = ({ user, origin = '' }: Call, subject: Subject) => {
  const { pictures, title, price, invitation = '推荐给你，扫码看看', page, entry } = subject
  const sharer = user ? `referee_id=${user.user_id}` : ''
  const [name, keys] = entry
  return {
    width: 375,
    height: 600,
    children: [
      { x: 20, y: 20, children: gallery(pictures) },
      {
        x: 20,
        y: 372,
        children: [
          text(title, 0, 0, { maxWidth: 335, maxLine: 2, lineHeight: 28, fontSize: 19, fontWeight: 600 }),
          ...(price ? [text(price, 0, 66, { fontSize: 26, fontWeight: 600, color: '#f5333f' })] : []),
        ],
      },
      {
        x: 20,
        y: 500,
        children: [
          image(user?.avatarUrl ?? picture('🌿', { tone: 140 }), 0, 10, 48, 24),
          text(user?.nickName ?? '拾光杭州', 60, 14, { maxWidth: 170, maxLine: 1, fontSize: 15 }),
          text(invitation, 60, 36, { fontSize: 12, color: '#6b7079' }),
          image(qrCode(`${origin}/#/${page}${page.includes('?') ? '&' : '?'}${sharer}`), 247, -12, 88),
        ],
      },
    ],
    a_url: `${origin}/?aUrl=${name}&param=${encodeURIComponent(keys)}`,
  }
}

/** A group that is to be joined, or a bargain that wants help. */
const activityOf = ({ shop, user, params }: Call): Partial<Subject> => {
  const { goods_id, activitys_id: id } = params
  const owner = user?.user_id ?? ''
  // Both ids must fit, so an activity of other goods can't lend its price to this poster. Groups
  // are tried before bargains.
  const isMeant = (one: { id: number; goods_id: number }) =>
    String(one.id) === id && String(one.goods_id) === goods_id
  const group = groups(shop).find(isMeant)
  if (group) {
    const listing = shop.goods.find(({ goods }) => goods.goods_id === group.goods_id)
    return {
      price: `¥${listing?.more.groupData?.groups_price}`,
      invitation: '一起拼团，扫码参加',
      page: `pages/subPages/groups/index/index?groups_group_id=${id}&orther_id=${owner}`,
      entry: ['group', `a=${id}&b=${owner}`],
    }
  }
  const bargain = bargains(shop).find(isMeant)
  return bargain
    ? {
        price: `低至¥${bargain.low_price}`,
        invitation: '扫码帮我砍一刀',
        page: `pages/subPages/bargain/index/index?group_id=${id}`,
        entry: ['bargain', `g=${id}`],
      }
    : {}
}

/**
 * What activityOf returns is spread last and replaces price, page and entry, while picture and
 * title stay those of the goods. Without an activity it is empty and changes nothing.
 */
const ofGoods = (call: Call, more = '') => {
  const goods = currentGoods(findListing(call, call.params.goods_id))
  const id = `goods_id=${goods.goods_id}`
  return drawPoster(call, {
    pictures: [String(goods.goods_image)],
    title: goods.goods_name,
    price: `¥${goods.goods_price}`,
    page: `pages/subPages/goods/index/index?${id}${more}`,
    entry: ['good', `a=${goods.goods_id}&b=${call.user?.user_id ?? ''}`],
    ...activityOf(call),
  })
}

/** Posters that invite to a page in the name of whoever is logged in: route, motif, words, page, its short name, and what it calls the inviter. */
const INVITATIONS = [
  ['user.dealer.user/getQrcode', '🤝', '一起推荐杭州好店，成交就有佣金', 'dealer/apply/apply', 'dealer', 'b'],
  [
    'member.Member/getQrcode',
    '👑',
    '开通会员卡，一年省下一顿大餐',
    'member/active/vip_detail',
    'memberpay',
    'b',
  ],
  ['phoneBill.Index/poster', '📱', '话费充值 95 折起，最快 10 分钟到账', 'phoneBill/index', 'phoneBill', 'a'],
] as const

const invitations: Routes = Object.fromEntries(
  INVITATIONS.map(([route, motif, words, page, name, inviter], index) => [
    route,
    (call: Call) => {
      const { user_id: id } = needUser(call)
      const pictures = [picture(motif, { tone: 20 + index * 50 })]
      // The words are cut at the full-width comma: the first part becomes the title, the second
      // takes the highlighted place of the price.
      const [title, price] = words.split('，')
      const keys = `${inviter}=${id}`
      // Encoded because it is a value inside the page's query: b=7 becomes b%3D7. The page has a
      // question mark already, so drawPoster joins the referee with an ampersand.
      const scene = encodeURIComponent(keys)
      return drawPoster(call, {
        pictures,
        title,
        price,
        entry: [name, keys],
        page: `pages/subPages/${page}?scene=${scene}`,
      })
    },
  ]),
)

const routes: Routes = {
  ...invitations,
  'goods/getQrcode': (call) => ofGoods(call),
  'free.Free/getFreePoster': (call) => ofGoods(call, `&free_id=${call.params.free_id}`),
  'user.dealer.Goods/getQrcode': (call) => {
    needUser(call)
    const ids = (call.params.goods_ids ?? '').split(',').filter(Boolean)
    if (!ids.length) throw new Refusal('请选择商品')
    const goods = ids.map((id) => findListing(call, id).goods)
    // push returns the new length, which is the number of this collection counted from 1. Readers
    // must subtract one for the index. Each call stores another collection, even for the same
    // goods.
    const collection = goodsCollections(call.shop).push(goods.map(({ goods_id }) => Number(goods_id)))
    return drawPoster(call, {
      pictures: goods.map(({ goods_image: url }) => String(url)),
      title: goods.map(({ goods_name: name }) => name).join('、'),
      page: `pages/subPages/partner/posterGoods?id=${collection}`,
      entry: ['dealer', `goods_ids=${ids.join(',')}`],
    })
  },
}

export default { routes } satisfies Theme

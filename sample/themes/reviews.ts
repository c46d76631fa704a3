import type { Numeric } from '../../src/common/records.ts'
import { currentGoods } from '../prices.ts'
import { reviewMemory, type WrittenReview } from '../records/reviews.ts'
import { needUser, pageOf, Refusal, type Call, type Theme } from '../theme.ts'
import { picture } from '../pictures.ts'
import { drawPoster } from './posters.ts'

const PAGE = '10'

const likeOf = ({ user }: Call, { comment_id: id }: WrittenReview) => `${user?.user_id}/${id}`

const isLiked = (call: Call, review: WrittenReview) => reviewMemory(call.shop).likes.has(likeOf(call, review))

const toRecord = (call: Call, review: WrittenReview) => {
  const ending = `/${review.comment_id}`
  const own = [...reviewMemory(call.shop).likes].filter((like) => like.endsWith(ending)).length
  return { ...review, total_comment: review.likes + own, likes: undefined, goods: undefined }
}

const withoutGoods = (call: Call, review: WrittenReview) => ({
  ...toRecord(call, review),
  fabulous_id: isLiked(call, review) ? review.comment_id : '',
})

const withGoods = (call: Call, review: WrittenReview) => {
  const listing = call.shop.goods.find(({ goods }) => goods === review.goods)!
  const { goods_id, goods_name, goods_price, image } = currentGoods(listing)
  return {
    ...toRecord(call, review),
    is_fabulous: isLiked(call, review) ? 1 : 0,
    order_goods: { goods_id, goods_name, goods_price, file: image[0] },
  }
}

/** 0 all, 3 good, 2 fair, 1 poor. */
const isRated = (score: number, asked = '0') =>
  asked === '0' || asked === (score > 3 ? '3' : score > 1 ? '2' : '1')

const listReviews = (call: Call, isMeant: (review: WrittenReview) => boolean) => {
  const rows = reviewMemory(call.shop).reviews.filter(
    (review) => isMeant(review) && isRated(review.score, call.params.score),
  )
  const sheet = pageOf(rows, { ...call.params, listRow: PAGE })
  return { ...sheet, data: sheet.data.map((review) => withoutGoods(call, review)) }
}

const findReview = ({ shop }: Call, id: Numeric) => {
  const review = reviewMemory(shop).reviews.find((one) => String(one.comment_id) === String(id))
  if (!review) throw new Refusal('该评价已不存在')
  return review
}

/** The best liked review of each goods item, for a ranking with thirty places. */
const ranked = (call: Call) => {
  const { reviews } = reviewMemory(call.shop)
  const seen = new Map<Numeric, WrittenReview>()
  for (const review of [...reviews].sort((one, other) => other.likes - one.likes)) {
    if (review.score > 3 && review.goods.goods_status === 10 && !seen.has(review.goods.goods_id))
      seen.set(review.goods.goods_id, review)
  }
  const rows = [...seen.values()].slice(0, 28)
  return call.params.order_rule === '2' ? rows.sort((one, other) => other.score - one.score) : rows
}

/** What buyers write, and who likes it. Visitors may read. */
export default {
  routes: {
    'Comment/commentList': (call) =>
      listReviews(call, ({ goods }) => String(goods.goods_id) === call.params.goods_id),
    'Comment/commentAllList': (call) =>
      listReviews(call, ({ goods }) => String(goods.bus_id) === call.params.bus_id),
    'Comment/getPraiseList': (call) => {
      const sheet = pageOf(ranked(call), { ...call.params, listRow: PAGE })
      return { ...sheet, data: sheet.data.map((review) => withGoods(call, review)) }
    },
    'Comment/commentDetail': (call) => {
      const review = findReview(call, call.params.comment_id)
      const others = reviewMemory(call.shop).reviews.filter(
        (one) => one.goods === review.goods && one !== review && one.score === 5,
      )
      const [reply] = review.comment_reply
      return {
        ...withGoods(call, review),
        fabulous_id: isLiked(call, review) ? review.comment_id : '',
        reply_content: reply?.reply_content ?? '',
        recommend_goods: { image: review.goods.image[0] },
        otherComment: others.slice(0, 5).map((one) => withoutGoods(call, one)),
      }
    },
    'Comment/fabulous': (call) => {
      needUser(call)
      const like = likeOf(call, findReview(call, call.params.comment_id))
      const { likes } = reviewMemory(call.shop)
      if (likes.delete(like)) return 1
      likes.add(like)
      return 2
    },
    'comment/getPoster': (call) => {
      const {
        comment_id: id,
        content,
        comment_image: images,
        goods,
      } = findReview(call, call.params.evaluate_id)
      return drawPoster(call, {
        pictures: [(images[0] ?? goods.image[0]).file_path],
        title: `“${content}”`,
        page: `pages/subPages/comment/detail?comment_id=${id}&comment_type=goodsingle`,
        entry: ['evaluate', `a=${id}`],
      })
    },
    'goods/commodityPromotion': ({ shop, params }) => {
      const listing = shop.goods.find(({ goods }) => String(goods.goods_id) === params.goods_id)
      if (!listing) throw new Refusal('商品不存在或已下架')
      const { goods_name: name, selling_point: point, goods_price: price, image } = currentGoods(listing)
      const cards = ['今日推荐', '朋友都说好', '限时好价'].map((text, index) =>
        picture(['🎁', '👍', '⏰'][index], { text, tone: 20 + index * 110 }),
      )
      return {
        extension_text: `【${name}】\n${point || '本地人常买的那一家'}，现在只要 ¥${price}！\n周末不知道去哪儿的，直接抄作业～`,
        extension_img: [...image.map(({ file_path: path }) => path), ...cards],
      }
    },
    'live.Live/liveSet': () => ({ live_title: '拾光直播' }),
  },
} satisfies Theme

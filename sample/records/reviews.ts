/*
 * Turns one fixed list of texts into reviews for each goods item of a shop. Nothing is random:
 * ids, dates, picture tones and likes follow from a text's place in the list and, in part, from
 * the goods id, so only the dates move with the clock. The reviews are kept per shop by
 * `themeMemory`, next to a set of who likes what, which starts empty and is not counted in
 * `likes`.
 */
import { DAY, dayText, now } from '../clock.ts'
import { picture } from '../pictures.ts'
import { themeMemory } from '../theme.ts'
import type { Goods } from './goods.ts'

/** Name, motif, stars, what was written, and whether there are pictures. */
const WRITTEN: [name: string, motif: string, score: number, content: string, pictures?: number][] = [
  ['阿芷', '👧', 5, '比图片上还好，下次带爸妈一起来。', 2],
  ['运河边的老陈', '🧔', 4, '东西不错，周末人有点多，建议早点到。'],
  ['小鹿', '👩', 5, '买过三次了，每次都一样稳定。', 1],
  [
    '梧桐树下的猫和它的三个好朋友',
    '🐱',
    5,
    '朋友推荐来的，果然没踩雷。店家回复很快，问了好几个问题都耐心答了。',
  ],
  ['橙子不酸', '🍊', 3, '中规中矩吧，价格合适，但没有特别惊喜。'],
  ['每天早睡', '😴', 5, '用优惠券买的，很划算，已经推荐给同事了。', 3],
  ['文三路吃货', '🥟', 4, '整体满意，扣一星给等待时间。'],
  ['Momo', '🐼', 5, '！！！太喜欢了'],
  ['西溪散步的人', '🚶', 2, '和描述有出入，联系了商家，说下次补偿，先看看后续。', 1],
  ['小舟', '👦', 5, '给妈妈买的，她很开心，问我下次什么时候再买。店家也很用心。', 2],
  ['城西老王', '👨', 1, '约好的时间到了却要再等一个小时，体验不好。'],
  ['青柠', '🍋', 5, '回购了，品质一直在线。'],
  ['湖滨夜跑团', '🏃', 4, '团里几个人一起买的，大家都说值。', 4],
  ['林间', '🌲', 5, '比门店直接买便宜不少，核销也方便，扫一下就好。'],
  ['豆豆妈', '👩‍👧', 5, '带孩子一起，小朋友很喜欢，一直问什么时候再来。', 2],
  ['阿奇', '🎸', 3, '还可以，适合第一次尝试。'],
  ['钱塘江的风', '🌊', 5, '服务态度特别好，走的时候还送了小礼物。'],
  ['三分糖', '🧋', 4, '好评，希望活动多一点。'],
  ['北山街 28 号', '🏡', 5, '住在附近，回头客了，一直很放心。', 1],
  ['晓风', '🍃', 5, '第一次在平台上买，流程很顺，没有套路。'],
  ['小顾', '🧑', 2, '包装有点压坏了，客服当天就处理了，给处理速度点赞。', 1],
  ['芒果布丁', '🥭', 5, '拍照很好看，实际也没让人失望。', 3],
  ['慢慢走', '🐢', 4, '性价比高，就是停车不太方便。'],
  ['九溪', '⛰️', 5, '值得专门跑一趟。'],
  ['阿宽', '👨‍🍳', 5, '同行表示用料很实在。'],
  ['南山南', '🎧', 3, '预期太高了，其实一般。'],
]

/**
 * By place in `WRITTEN`, counted from 0: 20 answers the crushed box. A row inserted or moved there
 * shifts these replies to other reviews.
 */
const REPLIES: Record<number, string> = {
  1: '感谢您的支持！周末确实人多，建议提前半天预约，到店不用等。',
  8: '非常抱歉，已经为您登记补发，请留意短信。',
  10: '给您添麻烦了，店长会在今天与您联系，欢迎您再给我们一次机会。',
  20: '谢谢您的理解，我们换了更厚的纸箱。',
}

export interface WrittenReview {
  /**
   * Goods id plus 10,000 per place: the fourth review of goods 12 is 30012. Goods ids that differ
   * by a multiple of 10,000 could collide.
   */
  comment_id: number
  nickName: string
  avatarUrl: string
  /**
   * One day ago for the first, 2.3 days earlier for each next: place 10 is 24 days old.
   */
  create_time: string
  /**
   * Above 3, likes come from `likesOf`; otherwise they stay between 0 and 3.
   */
  score: number
  content: string
  /**
   * Empty or a single reply.
   */
  comment_reply: { reply_content: string }[]
  /**
   * The goods' own pictures, repeated in turn: four out of three are 0, 1, 2, 0.
   */
  comment_image: { file_path: string }[]
  /** Likes of people other than the sample's own. */
  likes: number
  /**
   * The shop's own object, not a copy, so later changes to it show here.
   */
  goods: Goods
}

/** A few reviews are liked by many, most by some. */
const likesOf = (seed: number) => Math.floor(480 / (1 + (seed % 9973) / 25))

/** What buyers wrote about a goods item, the newest first. */
const createReviews = (goods: Goods): WrittenReview[] =>
  WRITTEN.map(([nickName, motif, score, content, pictures = 0], index) => ({
    comment_id: Number(goods.goods_id) + index * 10_000,
    nickName,
    avatarUrl: picture(motif, { width: 120, height: 120, tone: (index * 47) % 360 }),
    create_time: dayText(now() - (index * 2.3 + 1) * DAY),
    score,
    content,
    comment_reply: REPLIES[index] ? [{ reply_content: REPLIES[index] }] : [],
    comment_image: Array.from({ length: pictures }, (_, place) => goods.image[place % goods.image.length]),
    likes: score > 3 ? likesOf(index * 709 + Number(goods.goods_id) * 1301) : index % 4,
    goods,
  }))

/** Everything that buyers have written, the newest first by goods. */
export const reviewMemory = themeMemory((shop) => ({
  reviews: shop.goods.flatMap(({ goods }) => createReviews(goods)),
  /** Who likes what: "user/review". */
  likes: new Set<string>(),
}))

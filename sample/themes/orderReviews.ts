import { dayText } from '../clock.ts'
import { ownOrder } from '../records/orders.ts'
import { reviewMemory } from '../records/reviews.ts'
import { Done, needUser, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'
import { qrCode } from '../qrCodes.ts'
import type { Order } from '../records/orders.ts'
import { UPLOADS } from './uploads.ts'

/** Orders that have a review, by its id. */
const reviewed = themeMemory(() => new Map<number, Order>())

const goodsOf = ({ shop }: Call, id: number) => {
  const listing = shop.goods.find(({ goods }) => Number(goods.goods_id) === id)
  if (!listing) throw new Refusal('商品已下架，无法评价')
  return listing.goods
}

/** What a buyer writes about an order stands among the reviews of its first goods. */
export default {
  routes: {
    'user.comment/order': (call) => ({
      goodsList: ownOrder(call).lines.map((line) => ({
        goods_name: line.goods_name,
        image: line.image[0],
        goods_price: line.price,
        line_price: goodsOf(call, line.goods_id).line_price,
      })),
    }),
    'Comment/createComment': (call) => {
      const order = ownOrder(call)
      const { score, content, img_list = '' } = call.params
      if (!order.received) throw new Refusal('收货后才能评价')
      if (order.comment_id) throw new Refusal('该订单已评价')
      if (!(Number(score) >= 1 && Number(score) <= 5)) throw new Refusal('请选择 1 到 5 星')
      if (!content) throw new Refusal('请填写评论内容')
      const { reviews } = reviewMemory(call.shop)
      const { nickName, avatarUrl } = needUser(call)
      const comment_id = Math.max(...reviews.map(({ comment_id: id }) => id)) + 1
      const files = img_list.split(',').filter(Boolean)
      reviews.unshift({
        comment_id,
        nickName,
        avatarUrl,
        score: Number(score),
        content,
        comment_reply: [],
        likes: 0,
        create_time: dayText(),
        comment_image: files.map((id) => ({ file_path: `${call.origin ?? ''}${UPLOADS}${id}` })),
        goods: goodsOf(call, order.lines[0].goods_id),
      })
      reviewed(call.shop).set(comment_id, order)
      order.comment_id = comment_id
      return new Done('评价成功', comment_id)
    },
    'Comment/detail': (call) => {
      const id = Number(call.params.comment_id)
      const review = reviewMemory(call.shop).reviews.find((one) => one.comment_id === id)
      if (!review) throw new Refusal('该评价已不存在')
      const { nickName, avatarUrl, comment_reply: replies, goods, score, content, ...rest } = review
      const [line] = reviewed(call.shop).get(id)?.lines ?? []
      return {
        comment_id: id,
        score,
        content,
        create_time: rest.create_time,
        comment_image: rest.comment_image,
        comment_reply: replies.map((reply) => ({ ...reply, reply_type: 1 })),
        user: { nickName, avatarUrl },
        order_goods: {
          goods_id: goods.goods_id,
          goods_name: goods.goods_name,
          file_path: goods.image[0].file_path,
          spec_title: line?.goods_attr ?? '',
          goods_price: line?.price ?? goods.goods_price,
          line_price: goods.line_price,
        },
        qr: qrCode(`${call.origin ?? ''}/#/pages/subPages/order/comment/success?comment_id=${id}`),
      }
    },
  },
} satisfies Theme

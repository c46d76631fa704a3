import { DAY, MINUTE, minuteText, now } from '../clock.ts'
import { picture } from '../pictures.ts'
import { articles } from '../records/articles.ts'
import { TIME_TO_PAY } from '../records/orders.ts'
import type { Shop } from '../shop.ts'
import { needUser, pageOf, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'

const paragraphs = (...lines: string[]) => lines.map((line) => `<p>${line}</p>`).join('')

/** Common questions, by what they are about. */
const ANSWERS: Record<string, Record<string, string>> = {
  下单与支付: {
    '下单后多久需要付款？': paragraphs(
      `请在 <b>${TIME_TO_PAY / MINUTE} 分钟</b>内付款，超时后订单会自动关闭。`,
      '未付款的订单可以在“我的订单”里继续支付。',
    ),
    '付款成功但订单仍显示“待付款”怎么办？': paragraphs(
      '银行的通知偶尔会晚几分钟到达，请先下拉刷新订单列表。',
      '如果超过 10 分钟仍未更新，请带上付款截图联系客服，请勿重复付款。',
    ),
    '可以同时使用积分 & 优惠券吗？满 100% 积分抵扣如何计算？':
      paragraphs('可以。先扣积分，再按剩余金额使用优惠券。'),
  },
  到店使用: {
    '核销码在哪里查看？': paragraphs('打开“我的订单”，点击订单下方的“查看核销码”，向店员出示即可。'),
    '过期的券还能用吗？': paragraphs('标有“过期自动退”的商品会在到期次日原路退款，其他商品请联系商家延期。'),
  },
  退款与售后: {
    '退款多久到账？': paragraphs('余额即时到账；微信和支付宝一般 1 至 3 个工作日到账。'),
  },
}

const questions = Object.entries(ANSWERS).map(([cate_name, answers], category) => ({
  cate_name,
  child: Object.entries(answers).map(([title, content], place) => ({
    id: category * 10 + place + 1,
    title,
    content,
    cover_image: place
      ? []
      : [{ file_path: picture('💡', { width: 690, height: 300, tone: 45, text: cate_name, banner: true }) }],
  })),
}))

const day = (back: number) => minuteText(now() - back * DAY)

const SERVICE = 0
/** Those that came last wait for their answer. */
const SUBJECTS: [title: string, content: string, answer?: string][] = [
  [
    '团购券扫码后提示已使用',
    '昨天在店里出示核销码，店员说已经被使用过了，但我是第一次去。',
    '您好，已为您<b>重新发放</b>一张同款券，有效期 30 天，给您带来不便非常抱歉。',
  ],
  ['外卖地址无法选择', '新搬的小区在地图上找不到，只能选到隔壁路口。'],
  ['希望增加无障碍筛选', '带老人出门，想先知道哪些店有坡道和电梯。'],
  ['发票抬头写错了', '公司名少了两个字，能不能重开？', '可以的，新发票已经发到您的邮箱。'],
  ['预约的时间想改到周末', '周四临时要加班。', '已经帮您改到周六上午，门店会再给您打电话确认。'],
  ['花束少了一支', '写的是 20 枝，数下来 19 枝。', '非常抱歉，花店今天为您补送一小束。'],
  ['想要夜间模式', '晚上看着有点刺眼。', '谢谢建议，已经记下来转给产品同事。'],
  ['退款什么时候到', '三天前取消的订单。', '微信原路退回，一般 1 至 3 个工作日，请留意账单。'],
  ['停车费多算了一小时', '出口堵车，等了二十分钟。', '已核对出场记录，多收的 5 元退回原支付账户。'],
  ['船票能不能转给朋友', '我临时去不了。', '可以，把电子票的二维码发给朋友，出示即可上船。'],
  ['搜不到楼下的面馆', '他们说已经入驻了。', '面馆昨天完成审核，现在可以搜到了。'],
  ['手机号换了怎么改', '旧号码下个月停用。', '请在“修改资料”里更换，验证新号码后立即生效。'],
  ['优惠券用不了', '提示没有达到金额。', '运费不计入满减金额，再加一件小食就可以使用。'],
]

/** More than a dozen, so that the list has a second page. */
const createFeedbacks = (shop: Shop) =>
  SUBJECTS.map(([title, content, answer], index) => {
    const sent = index * 17 + 2
    return {
      id: SUBJECTS.length - index,
      aid: 33,
      user_id: shop.users[0].user_id,
      title,
      content,
      create_time: day(sent),
      status: answer ? '1' : '0',
      imgList: index ? [] : [{ file_id: 1, file_path: picture('🧾', { tone: 20 }) }],
      message_list: answer
        ? [{ user_id: SERVICE, content: `<p>${answer}</p>`, update_time: day(sent - 1) }]
        : [],
    }
  })

export const feedbacks = themeMemory(createFeedbacks)

const own = (call: Call) => {
  const { user_id } = needUser(call)
  return feedbacks(call.shop).filter((feedback) => feedback.user_id === user_id)
}

const findOwn = (call: Call) => {
  const feedback = own(call).find(({ id }) => String(id) === call.params.id)
  if (!feedback) throw new Refusal('反馈不存在')
  return feedback
}

export default {
  routes: {
    'platformArticle/commonProblem': ({ params }) =>
      pageOf(questions, { ...params, listRow: params.list_rows }),
    'platformArticle/detail': ({ shop, params }) => {
      const article = articles(shop).find(({ id }) => String(id) === params.id)
      if (!article) throw new Refusal('文章不存在')
      return article
    },
    'complaintSuggestion/list': (call) =>
      pageOf(own(call), { ...call.params, listRow: call.params.list_rows }),
    'complaintSuggestion/detail': findOwn,
    'complaintSuggestion/reply': (call) => {
      const feedback = findOwn(call)
      if (!call.params.content) throw new Refusal('请输入回复内容')
      feedback.message_list.push({
        user_id: feedback.user_id,
        content: call.params.content,
        update_time: day(0),
      })
      return null
    },
    'complaintSuggestion/add': (call) => {
      const { user_id } = needUser(call)
      const { title, content = '', img = '', aid } = call.params
      if (!title) throw new Refusal('请输入问题标题')
      const all = feedbacks(call.shop)
      const id = Math.max(...all.map((feedback) => feedback.id)) + 1
      const imgList = img
        .split(',')
        .filter(Boolean)
        .map((file) => ({ file_id: Number(file), file_path: `/sample/uploads/${file}` }))
      all.unshift({
        id,
        aid: Number(aid) || 33,
        user_id,
        title,
        content,
        create_time: day(0),
        status: '0',
        imgList,
        message_list: [],
      })
      return { id }
    },
  },
  compose: (shop) => void articles(shop).push(...questions.flatMap(({ child }) => child)),
} satisfies Theme

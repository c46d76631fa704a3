/*
 * Holds the operator's legal texts as HTML strings, looked up by key. The licence is written out
 * by hand because it begins with a picture, while the other two are built from chapters by one
 * helper. All are put together once, when the module loads, customer service number included.
 */
import { picture } from '../pictures.ts'
import { service } from './operator.ts'

/**
 * Turns { A: ['x', 'y'] } into <h3>A</h3><p>x</p><p>y</p>, with chapters in the order they are
 * written. Nothing is escaped.
 */
const text = (chapters: Record<string, string[]>) =>
  Object.entries(chapters)
    .map(([title, lines]) => `<h3>${title}</h3>${lines.map((line) => `<p>${line}</p>`).join('')}`)
    .join('')

/** The operator's texts, as they were typed into an editor. */
export const agreements: Record<string, string> = {
  license: `<p style="text-align:center"><img src="${picture('📜', { width: 690, height: 480, tone: 40, text: '营业执照' })}"></p>
<p>名称：拾光（杭州）生活服务有限公司</p><p>经营范围：本地生活信息服务；日用百货、预包装食品销售。</p>`,
  agreement: text({
    '一、服务内容': [
      '拾光杭州为您展示本地商家的商品和服务，并提供下单、支付和核销。商品和服务由页面上标明的商家提供。',
      '购买前请看清商品的使用时间、适用门店和退款规则，它们是订单的一部分。',
    ],
    '二、您的账号': [
      '您用手机号码注册账号。请妥善保管密码和短信验证码，我们的工作人员不会向您索要。',
      `发现账号被他人使用时，请立即修改密码并联系客服 ${service.kf_phone}。`,
    ],
    '三、订单与退款': [
      '付款成功后订单生效。未使用的券码在有效期内可以申请退款，款项按原支付方式退回。',
      '商家无法提供服务时，您可以全额退款。',
    ],
    '四、其他': ['本协议有更新时，我们会在首页公布。继续使用即表示您接受更新后的内容。'],
  }),
  policy: text({
    '一、我们收集什么': [
      '注册时收集手机号码，用于登录和接收订单通知。',
      '下单时收集收货人、电话和地址，只交给为您配送的商家。',
      '您同意后才读取位置，用来展示附近的门店。',
    ],
    '二、我们怎样保管': ['信息加密保存在境内的服务器上，只有处理您的订单和售后的人员可以查看。'],
    '三、您的权利': ['您可以随时查看、更正和删除自己的信息，也可以在“我的设置”里注销账号。'],
  }),
}

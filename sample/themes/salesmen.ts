import { DAY, dayOf, now, timeText } from '../clock.ts'
import { picture } from '../pictures.ts'
import { typedAmount } from '../payments.ts'
import { money } from '../prices.ts'
import { qrCode } from '../qrCodes.ts'
import {
  applyAs,
  balanceOf,
  bindMerchant,
  BOUND_FOR,
  createBusySalesman,
  findSalesman,
  needSalesman,
  note,
  sales,
  salesmanOf,
  sumOf,
} from '../records/salesmen.ts'
import { menuEntry } from '../records/userMenu.ts'
import { Done, needUser, once, pageOf, Refusal, type Call, type Theme } from '../theme.ts'
import { backOffice, merchantOf, needAdmin } from './backOffice.ts'
import { drawPoster } from './posters.ts'

const RIGHTS = [
  '<p><b>您能得到什么</b></p>',
  '<p>1. 您邀请的商家每成交一笔，您得成交金额的 2%。</p>',
  '<p>2. 收益随成交入账，满 10 元即可提现。</p>',
  '<p>3. 商家与您的绑定两年内有效。</p>',
].join('')

const NOTES = '<p>提现申请在 1 至 3 个工作日内审核，到账时间以银行为准。</p><p>每笔收取 0.6% 的服务费。</p>'

const own = (call: Call) => needSalesman(call.shop, needUser(call))

const pageOfRows = (rows: unknown[], { list_rows: listRow, ...params }: Record<string, string>) =>
  pageOf(rows, { ...params, listRow })

/** People who bring merchants in, and what they earn by it. */
export default {
  routes: {
    'salesman.Salesman/salesman': ({ shop, params }) => {
      const found = sales(shop).people.find(({ salesman_id: id }) => String(id) === params.salesman_id)
      if (found?.status !== 2) throw new Refusal('没有找到这位业务员')
      return { salesman_id: found.salesman_id, real_name: found.real_name }
    },
    'salesman.Salesman/businessSalesman': (call) => {
      const { bus_id } = needAdmin(call)
      const salesman = salesmanOf(call.shop, bus_id)
      if (!salesman) {
        return { qrcode: qrCode(`${call.origin ?? ''}/#/pages/subPages/salesman/index?bus_id=${bus_id}`) }
      }
      const { salesman_id, real_name, real_mobile, at } = salesman
      return {
        salesman_id,
        real_name,
        real_mobile,
        create_time: timeText(at),
        expire_time: timeText(at + BOUND_FOR),
      }
    },
    'salesman.Salesman/businessBindSalesman': (call) => {
      const { salesman_id } = own(call)
      const { id: bus_id } = merchantOf(call.shop, Number(call.params.bus_id))
      bindMerchant(call.shop, bus_id, salesman_id)
      return null
    },
    'salesman.Salesman/salesmanCenter': (call) => {
      const salesman = own(call)
      const incomes = salesman.movements.filter(({ sale }) => sale)
      const bound = sales(call.shop)
        .bindings.filter(({ salesman_id: id }) => id === salesman.salesman_id)
        .sort((one, other) => other.at - one.at)
      return {
        sum_income: money(sumOf(incomes)),
        money: money(balanceOf(salesman)),
        day_income: money(sumOf(incomes.filter(({ at }) => at >= dayOf()))),
        tx_money: money(-sumOf(salesman.movements.filter(({ sale }) => !sale))),
        setting: { is_withdraw: 1 },
        business: bound.map(({ bus_id, at }) => {
          const { name: bus_name, logo } = merchantOf(call.shop, bus_id)
          const brought = incomes.filter(({ sale }) => sale?.bus_id === bus_id)
          return {
            bus_id,
            bus_name,
            logo,
            income: money(sumOf(brought)),
            expire_time: at + BOUND_FOR,
            bind_time: timeText(at),
          }
        }),
        explain: RIGHTS,
      }
    },
    'salesman.Salesman/poster': (call) => {
      const keys = `a=${own(call).salesman_id}`
      return drawPoster(call, {
        pictures: [picture('🏪', { tone: 170 })],
        title: '商家入驻拾光杭州',
        price: '首年免服务费',
        page: `pages/subPages/merchant/enter/enter?scene=${encodeURIComponent(keys)}`,
        entry: ['merchant', keys],
      })
    },
    'salesman.Salesman/getApply': (call) => ({
      ...findSalesman(call.shop, needUser(call)),
      movements: undefined,
      explain: RIGHTS,
    }),
    'salesman.Salesman/apply': (call) => {
      const { real_name, real_mobile, prce, city, area, detail_address } = call.params
      if (!real_name || !real_mobile || !detail_address) throw new Refusal('请填写完整的申请信息')
      applyAs(call.shop, needUser(call), { real_name, real_mobile, prce, city, area, detail_address })
      return new Done('提交成功')
    },
    'salesman.Salesman/waterLists': (call) => {
      const { time, key = '', type } = call.params
      const start = Number(time) / 1000
      const rows = own(call)
        .movements.filter(({ at }) => at >= start && at < start + DAY)
        .filter(({ content }) => content.includes(key))
        .filter(({ change }) => type === '0' || change > 0 === (type === '1'))
      return pageOfRows(
        rows.map(({ id, at, change, after, content }) => ({
          id,
          content,
          type: change > 0 ? 1 : 2,
          create_time: timeText(at),
          update_money: money(Math.abs(change)),
          after_money: money(after),
        })),
        call.params,
      )
    },
    'salesman.Salesman/settlementLists': (call) => {
      const { key = '' } = call.params
      const rows = own(call).movements.flatMap(({ id, at, change, sale }) =>
        sale && `${sale.order_no} ${sale.goods_name}`.includes(key)
          ? { ...sale, id, create_time: timeText(at), settlement_money: money(change) }
          : [],
      )
      return pageOfRows(rows, call.params)
    },
    'salesman.Salesman/salesmanSetting': (call) => ({
      salesman_money: money(balanceOf(own(call))),
      str: '余额',
      tx_min_price: '10.00',
      tx_min_rate: '0.60',
      tx_explain: NOTES,
      tx_type: sales(call.shop).methods,
    }),
    'salesman.Salesman/withdraw': once((call) => {
      const method = ['', 'wechat', 'bank_card'][Number(call.params.type)]
      if (!method || !sales(call.shop).methods.includes(method)) throw new Refusal('暂不支持该提现方式')
      const amount = typedAmount(call.params.apply_money)
      if (amount < 1000 || amount > 500_000) throw new Refusal('提现金额超出限制')
      const content = `提现至${method === 'wechat' ? '微信' : '银行卡'}`
      note(own(call), { at: now(), change: -amount, content })
      return '提现申请已提交，请等待审核'
    }),
  },
  compose(shop) {
    backOffice(shop).menu.push({
      sort: 63,
      id: 'salesman',
      title: '我的业务员',
      motif: '🤝',
      link: '',
      ofAdmin: true,
    })
    shop.userMenu.push(menuEntry(55, 'salesman', '🧳', '业务员', 'pages/subPages/salesman/apply'))
  },
  /** The shopper knows many merchants; the clerk's application lacked something. */
  history(shop) {
    createBusySalesman(shop, shop.users[0])
    const clerk = shop.users.find(({ user_id: id }) => id === backOffice(shop).posts[1].user_id)
    if (!clerk) return
    applyAs(shop, clerk, { real_name: '周小路', real_mobile: clerk.mobile, detail_address: '文三路' })
    findSalesman(shop, clerk)!.applied = 0
  },
} satisfies Theme

import { dayOf, HOUR, minuteText, now } from '../clock.ts'
import { activityCards } from '../records/activityCards.ts'
import { bookCards, sellCard } from '../records/activityCards.ts'
import { picture } from '../pictures.ts'
import type { Shop } from '../shop.ts'
import { pageOf, type Call, type Theme } from '../theme.ts'
import { backOffice, needPost } from './backOffice.ts'

const kindsOf = (shop: Shop, merchant: number) =>
  activityCards(shop)
    .kinds.filter(({ bus_id }) => bus_id === merchant)
    .map(({ covers: _, sold: __, bus_id: ___, perHour: ____, ...kind }) => ({
      ...kind,
      valid_time_end: '2027-12-31 23:59',
      status_text: kind.item_num ? '销售中' : '已售罄',
    }))

const HOLDERS: [name: string, face: string][] = [
  ['沈嘉禾', '👩'],
  ['陆一鸣', '👨'],
  ['顾晓棠', '👧'],
  ['何庆丰', '👴'],
  ['钱多多', '👦'],
  ['阿依古丽·买买提', '👩‍🦱'],
  ['徐青', '🧑'],
  ['俞文静', '👵'],
  ['方远', '👨‍🦱'],
  ['叶知秋', '👩‍🦰'],
  ['金海', '🧔'],
  ['宋乐', '👱'],
]

const FIRST_HOLDER = 3001
const CAFE = 2

/** Whoever has activated a card of the merchant. */
const holdersOf = (call: Call) => {
  const { keyword = '', activity_cid = '' } = call.params
  const kinds = kindsOf(call.shop, needPost(call).bus_id)
  const rows = activityCards(call.shop).cards.flatMap(
    ({ id, kind, card_no, status, activated, person, holder }) => {
      const card_title = kinds.find((one) => one.id === kind)?.card_title
      const isAsked = !activity_cid || String(kind) === activity_cid
      const isFound = Object.values(person).some((text) => text.includes(keyword))
      if (!card_title || status !== 2 || !isAsked || !isFound) return []
      const [, face] = HOLDERS[holder - FIRST_HOLDER] ?? []
      const avatarUrl = face && picture(face, { width: 120, height: 120, tone: (holder * 47) % 360 })
      return { ...person, id, card_title, card_no, avatarUrl, reg_time: minuteText(activated) }
    },
  )
  return pageOf(rows.reverse(), { ...call.params, listRow: call.params.list_rows })
}

/** What merchants see of the prepaid cards that they serve. */
export default {
  routes: {
    'activityCardServer/list': (call) =>
      pageOf(kindsOf(call.shop, needPost(call).bus_id), { ...call.params, listRow: call.params.list_rows }),
    'activityCardServer/detail': (call) => {
      const merchant =
        activityCards(call.shop).kinds.find(({ id }) => String(id) === call.params.id)?.bus_id ?? 0
      needPost(call, String(merchant))
      return kindsOf(call.shop, merchant).find(({ id }) => String(id) === call.params.id)
    },
    'activityCardServer/record': holdersOf,
  },
  compose(shop) {
    const FOLDER = 'pages/subPages/business/activeCard'
    backOffice(shop).menu.push(
      { sort: 40, id: 'activity_card_template', title: '卡种管理', motif: '🎫', link: `${FOLDER}/type` },
      {
        sort: 41,
        id: 'activity_card_user_template',
        title: '会员卡管理',
        motif: '🪪',
        link: `${FOLDER}/userList`,
      },
    )
  },
  history(shop) {
    const { kinds, cards } = activityCards(shop)
    const own = kinds.filter(({ bus_id }) => bus_id === CAFE)
    HOLDERS.forEach(([name], index) => {
      const holder = FIRST_HOLDER + index
      const day = now() - (HOLDERS.length - index) * 53 * HOUR
      const activated = dayOf(day) + (9 + (index % 6)) * HOUR
      const person = {
        name,
        phone: `138${String(52_310_047 + index * 7_310_993).slice(0, 8)}`,
        id_card: `33010${index % 9}19${70 + index * 2}0${1 + (index % 9)}1${index % 9}00${10 + index}`,
      }
      const kind = own[index % 5 === 3 ? 1 : 0]
      sellCard(cards, kind, holder, { status: 2, holder, activated, bought: activated - 2 * HOUR, person })
    })
    bookCards(shop)
  },
} satisfies Theme

import type { Layout } from '../../src/components/page/layout.ts'
import { createDiscovery } from '../records/layouts.ts'
import { cityAt, inTown } from '../records/places.ts'
import type { Shop } from '../shop.ts'
import type { Routes, Theme } from '../theme.ts'

/** An agent serves each, and the platform itself the one whose number is 0. */
const AREAS = [
  { aid: 1, areaname: '杭州', city: 330100 },
  { aid: 0, areaname: '宁波', city: 330200 },
  { aid: 3, areaname: '上海', city: 310100 },
  { aid: 4, areaname: '苏州', city: 320500 },
]

const [HERE] = AREAS
/** Where everybody is. */
const [CITY, DISTRICT] = ['杭州市', '西湖区']

/** Sorted by letter; a sign in front of the name tells the letter. */
const NAMES =
  'A安庆 A安阳 B北京 B保定 B蚌埠 C成都 C重庆 C长沙 C常州 C长春 D大连 D东莞 D大理 F福州 F佛山 G广州 G贵阳 G桂林 H杭州 H合肥 H湖州 H哈尔滨 H海口 J嘉兴 J金华 J济南 J景德镇 K昆明 K开封 L兰州 L丽水 L洛阳 L拉萨 M绵阳 N宁波 N南京 N南昌 N南通 N南宁 Q青岛 Q泉州 Q衢州 S上海 S苏州 S绍兴 S深圳 S沈阳 S三亚 T台州 T天津 T太原 W温州 W无锡 W武汉 W乌鲁木齐 X西安 X厦门 X徐州 X西宁 Y扬州 Y宜昌 Y银川 Y黔东南苗族侗族自治州 Z舟山 Z郑州 Z珠海'

const CITIES = NAMES.split(' ').map((text, index) => {
  const name = text.slice(1)
  const area = AREAS.find(({ areaname }) => areaname === name)
  return { letter: text[0], city: { id: area?.city ?? 900000 + index, name, agent_id: area?.aid ?? null } }
})

const byLetter = () => {
  const letters: Record<string, object[]> = {}
  for (const { letter, city } of CITIES) (letters[letter] ??= []).push(city)
  return letters
}

const find = (word: string) =>
  CITIES.filter(({ letter, city }) => city.name.includes(word) || letter === word.toUpperCase())

/** What another city's agent sells; nothing for the city at home. */
export const areaHome = (aid: string, shop: Shop): Layout | undefined => {
  const area = AREAS.find((one) => String(one.aid) === aid)
  if (!area || area === HERE) return undefined
  const [head, ...blocks] = createDiscovery(shop.goods)
  const header = { ...head, params: { ...head.params, title: `${area.areaname}好去处` } }
  return [header, ...blocks]
}

const routes: Routes = {
  'agent.index/cityList': ({ params }) => {
    if (params.keyword) return { citylist: find(params.keyword).map(({ city }) => city) }
    return {
      hotcity: CITIES.filter(({ city }) => city.agent_id !== null).map(({ city }) => city),
      citylist: byLetter(),
    }
  },
  'agent.index/cityLocation': () => ({
    ad_info: { adcode: 330106 },
    address_component: { district: DISTRICT },
    agent_id: HERE.aid,
  }),
  'agent.index/getLocation': ({ params }) => {
    const { name: city, province, district, adcode } = cityAt(params)
    const [code, address] = [Math.floor(adcode / 100) * 100, `${province}${city}${district}`]
    return {
      result: {
        location: city === CITY ? inTown(params) : { lat: params.lat, lng: params.lng },
        addressComponent: { province, city, district },
        ad_info: { province, city_code: `156${code}`, adcode },
        address,
        formatted_address: address,
      },
    }
  },
  'agent.index/getAid': ({ params }) => AREAS.find(({ aid }) => String(aid) === params.select_aid) ?? HERE,
  'agent.index/aidTip': () => ({ ...HERE, status: 3 }),
}

export default { routes } satisfies Theme

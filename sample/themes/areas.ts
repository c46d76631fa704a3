/*
 * Tells a phone which cities there are, which agent serves each, and which area the phone is in.
 * CITIES is built once, when the module loads, by joining the spelled names to AREAS; the city
 * list and the search both read it. Positions take another path: `cityAt` gives a district code,
 * `areaAt` cuts it down to a city and looks that up in AREAS. The first row of AREAS is home,
 * which the exported functions treat as no other city.
 */
import type { Layout } from '../../src/components/page/layout.ts'
import { createDiscovery } from '../records/layouts.ts'
import { cityAt, inTown } from '../records/places.ts'
import type { Shop } from '../shop.ts'
import type { Call, Routes, Theme } from '../theme.ts'

/** An agent serves each, and the platform itself the one whose number is 0. `strip`: his home page has categories. */
const AREAS = [
  { aid: 1, areaname: '杭州', city: 330100, strip: true },
  { aid: 0, areaname: '宁波', city: 330200, strip: false },
  { aid: 3, areaname: '上海', city: 310100, strip: true },
  { aid: 4, areaname: '苏州', city: 320500, strip: false },
]

/**
 * Order matters in AREAS: its first row becomes home, and also the answer for positions outside
 * every area.
 */
const [HERE] = AREAS
const CITY = '杭州市'

/** By letter, each with its pinyin in front. */
const NAMES = `
  an'qing安庆 an'yang安阳 bei'jing北京 bao'ding保定 beng'bu蚌埠 cheng'du成都 chong'qing重庆
  chang'sha长沙 chang'zhou常州 chang'chun长春 da'lian大连 dong'guan东莞 da'li大理 fu'zhou福州
  fo'shan佛山 guang'zhou广州 gui'yang贵阳 gui'lin桂林 hang'zhou杭州 he'fei合肥 hu'zhou湖州
  ha'er'bin哈尔滨 hai'kou海口 jia'xing嘉兴 jin'hua金华 ji'nan济南 jing'de'zhen景德镇 kun'ming昆明
  kai'feng开封 lan'zhou兰州 li'shui丽水 luo'yang洛阳 la'sa拉萨 mian'yang绵阳 ning'bo宁波 nan'jing南京
  nan'chang南昌 nan'tong南通 nan'ning南宁 qian'dong'nan黔东南苗族侗族自治州 qing'dao青岛 quan'zhou泉州
  qu'zhou衢州 shang'hai上海 su'zhou苏州 shao'xing绍兴 shen'zhen深圳 shen'yang沈阳 san'ya三亚
  tai'zhou台州 tian'jin天津 tai'yuan太原 wen'zhou温州 wu'xi无锡 wu'han武汉 wu'lu'mu'qi乌鲁木齐 xi'an西安
  xia'men厦门 xu'zhou徐州 xi'ning西宁 yang'zhou扬州 yi'chang宜昌 yin'chuan银川 zhou'shan舟山
  zheng'zhou郑州 zhu'hai珠海`

const CITIES = NAMES.trim()
  .split(/\s+/)
  .map((text, index) => {
    // Splits at the first character that is neither a small letter nor an apostrophe:
    // "hang'zhou杭州" gives "hang'zhou" and "杭州". An entry without a spelling would throw here, at
    // load.
    const [, spelling, name] = /^([a-z']+)(.+)$/.exec(text)!
    const area = AREAS.find(({ areaname }) => areaname === name)
    // `??` rather than `||`, because 宁波 has the agent number 0, which must survive; null marks a
    // city without an agent. Such cities get an id from their position, so 安庆 is 900000 and 安阳
    // 900001, and inserting a name shifts those after it.
    const city = { id: area?.city ?? 900000 + index, name, agent_id: area?.aid ?? null }
    // Drops each letter that follows another letter, so the apostrophes must still be there:
    // "ha'er'bin" becomes "h'e'b", then "heb".
    const initials = spelling.replace(/(?<=[a-z])[a-z]+/g, '').replaceAll("'", '')
    return { letter: text[0].toUpperCase(), pinyin: spelling.replaceAll("'", ''), initials, city }
  })

const byLetter = () => {
  const letters: Record<string, object[]> = {}
  // Keys keep the order in which they are first met, so the letters come out sorted only because
  // NAMES is.
  for (const { letter, city } of CITIES) (letters[letter] ??= []).push(city)
  return letters
}

const find = (word: string) => {
  // "Hang Zhou" and "hang'zhou" both become "hangzhou". Chinese names are compared with the word
  // as it was typed.
  const typed = word.toLowerCase().replace(/[\s']/g, '')
  return CITIES.filter(
    ({ pinyin, initials, city }) =>
      city.name.includes(word) || pinyin.startsWith(typed) || initials.startsWith(typed),
  )
}

/** The city at home has more categories and tabs than the others. */
export const isElsewhere = ({ params }: Pick<Call, 'params'>) =>
  AREAS.some((area) => area !== HERE && String(area.aid) === params.aid)

/** What another city's agent sells; nothing for the city at home. */
export const areaHome = (aid: string, shop: Shop): Layout | undefined => {
  const area = AREAS.find((one) => String(one.aid) === aid)
  if (!area || area === HERE) return undefined
  const [head, ...blocks] = createDiscovery(shop.goods)
  const title = `${area.areaname}好去处`
  const strip = area.strip && { pattern: 2, classtype: 1 }
  // A new object, so the header that `createDiscovery` returned stays unchanged. Spreading a
  // `strip` of false adds nothing.
  const header = { ...head, params: { ...head.params, ...strip, title } }
  // Beside a search bar there is no room for the title.
  const notice = { key: 'graphicnotice', params: { isshow: '1', text: title } }
  return [header, ...(strip ? [notice] : []), ...blocks]
}

/** The area that a phone is in. */
const areaAt = ({ params }: Call) => {
  // The last two digits are the district: 330106 becomes 330100, which is how AREAS writes its
  // cities.
  const code = Math.floor(cityAt(params).adcode / 100) * 100
  return AREAS.find(({ city }) => city === code) ?? HERE
}

const routes: Routes = {
  'agent.index/cityList': ({ params }) => {
    if (params.keyword) return { citylist: find(params.keyword).map(({ city }) => city) }
    return {
      hotcity: CITIES.filter(({ city }) => city.agent_id !== null).map(({ city }) => city),
      citylist: byLetter(),
    }
  },
  'agent.index/cityLocation': (call) => {
    const { adcode, district } = cityAt(call.params)
    return { ad_info: { adcode }, address_component: { district }, agent_id: areaAt(call).aid }
  },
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
  'agent.index/getAid': (call) =>
    AREAS.find(({ aid }) => String(aid) === call.params.select_aid) ?? areaAt(call),
  /** 1: the phone is in another area than the one that its owner looks at. */
  'agent.index/aidTip': (call) => {
    // The number arrives as text, so it is compared as text; 0 then counts like any other area.
    const { aid, areaname } = areaAt(call)
    return { aid, areaname, status: call.params.aid === String(aid) ? 3 : 1 }
  },
}

export default { routes } satisfies Theme

/*
 * Builds the scenic spots of a shop from a table of rows and answers questions about them. What a
 * row leaves out, such as score, phone, hours and tickets, is worked out from its position, so the
 * sample shows varied cases. The other functions take a finished spot, or a shop and an id, and
 * derive opening times or the goods on sale.
 */
import { now, today } from '../clock.ts'
import { picture } from '../pictures.ts'
import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import type { Point } from './places.ts'

/** A scenic spot. */
export interface Attraction extends Point {
  id: number
  name: string
  /** Codes of its province and city. */
  province: string
  city: string
  address: string
  /** How many letters "A" it has been given. */
  star_level: number
  /** 1 run by the operator itself, 0 by others. */
  type: number
  /** Between commas. */
  tag: string
  /**
   * 4.9 at most; some spots have 0.
   */
  score: number
  /**
   * Empty for some spots.
   */
  tel: string
  /** From and to, as hours. */
  hours: [number, number]
  /** Its tickets, by what they are for. */
  tickets: Record<string, number[]>
  pictures: string[]
}

/**
 * The names match the codes by position. The first two digits are the province's, and its own code
 * is built from them.
 */
const [HANGZHOU, NINGBO, HUZHOU, JIAXING] = ['330100000', '330200000', '330500000', '330400000']
const SHANGHAI = '310100000'
const SUZHOU = '320500000'

type Row = [
  name: string,
  motifs: string,
  city: string,
  lat: string,
  lng: string,
  stars: number,
  address: string,
  tag?: string,
]

/**
 * The order matters: a row's position gives its id, and with it the hours, score and tickets, so a
 * new row belongs at the end. Tags may be missing, or have an empty piece between two commas.
 */
const ROWS: Row[] = [
  [
    '西湖风景名胜区',
    '⛵🏯',
    HANGZHOU,
    '30.2426',
    '120.1462',
    5,
    '西湖区龙井路 1 号',
    '世界遗产,可游船,,夜景',
  ],
  ['西溪国家湿地公园', '🌾🦆', HANGZHOU, '30.2700', '120.0630', 5, '西湖区天目山路 518 号', '湿地,摇橹船'],
  ['千岛湖中心湖区', '🚤⛰️', HANGZHOU, '29.6050', '119.0300', 5, '淳安县千岛湖镇梦姑路 600 号', '湖岛,骑行'],
  ['乌镇西栅', '🏮', JIAXING, '30.7480', '120.4850', 5, '桐乡市乌镇石佛南路 18 号', '古镇,夜景,住宿'],
  ['安吉中国大竹海', '🎋', HUZHOU, '30.5280', '119.6400', 4, '安吉县天荒坪镇港口村'],
  ['良渚古城遗址公园', '🌾🏛️', HANGZHOU, '30.3960', '119.9900', 4, '余杭区瓶窑镇凤都路', '世界遗产,亲子'],
  ['灵隐飞来峰', '⛩️🍃', HANGZHOU, '30.2410', '120.1000', 5, '西湖区灵隐路法云弄 1 号', '石刻,登山'],
  ['湘湖旅游度假区', '🛶', HANGZHOU, '30.1500', '120.2100', 4, '萧山区湘湖路 1468 号', '免费'],
  [
    '天目山国家级自然保护区 大树王、四面峰和开山老殿联程步道',
    '🌲⛰️',
    HANGZHOU,
    '30.3240',
    '119.4430',
    4,
    '临安区西天目乡天目山村',
  ],
  ['大明山滑雪场', '🏔️', HANGZHOU, '30.0380', '118.9900', 4, '临安区清凉峰镇大明山路', '滑雪,亲子'],
  ['天一阁博物院', '📚', NINGBO, '29.8710', '121.5390', 5, '海曙区天一街 10 号', '藏书楼'],
  ['溪口雪窦山', '⛰️', NINGBO, '29.6800', '121.2000', 5, '奉化区溪口镇', '瀑布,登山'],
  ['外滩', '🏙️', SHANGHAI, '31.2400', '121.4900', 1, '黄浦区中山东一路', '夜景,免费'],
  ['拙政园', '🪷', SUZHOU, '31.3240', '120.6290', 5, '姑苏区东北街 178 号', '园林'],
]

/** The tickets of the shop. */
export const TICKETS = { adult: 901, family: 902, boat: 903 }

/**
 * For the second row, index 1, the score is 4.9 - 0.1 = 4.8, the hours are 8 to 17, and type is 0.
 * City 330200000 gives province 330000000. The first picture shows all motifs together, the next
 * ones a single motif each.
 */
export const attractions = themeMemory((): Attraction[] =>
  ROWS.map(([name, motifs, city, lat, lng, star_level, address, tag = ''], index) => ({
    id: index + 1,
    name,
    city,
    lat,
    lng,
    star_level,
    address,
    tag,
    province: `${city.slice(0, 2)}0000000`,
    type: index % 3 ? 0 : 1,
    score: index % 4 === 3 ? 0 : Number((4.9 - index / 10).toFixed(1)),
    tel: index % 4 === 2 ? '' : `0571-8700${1000 + index}`,
    hours: [8, index % 2 ? 17 : 22],
    tickets: soldAt(index),
    pictures: [motifs, ...motifs].map((motif) => picture(motif, { width: 750, height: 560 })),
  })),
)

/**
 * Counts from 0, so index 2 is the spot with id 3. Spots without tickets get an empty record, and
 * a heading may have an empty list.
 */
const soldAt = (index: number): Attraction['tickets'] => {
  if (index === 0) return { 门票: [TICKETS.adult, TICKETS.family], 游船: [TICKETS.boat, 9], 讲解: [] }
  return index === 2 ? { 门票: [10] } : {}
}

export const openingHours = ({ hours: [from, to] }: Attraction) => ({
  start_time: today(from) * 1000,
  end_time: today(to) * 1000,
})

/** One of them rests for the winter. */
const RESTING = 5

/**
 * The closing hour itself no longer counts: a spot with hours 8 to 17 is shut at 17:00 sharp.
 */
export const isOpenNow = ({ id, hours: [from, to] }: Attraction) =>
  id !== RESTING && now() >= today(from) && now() < today(to)

/** The goods that are sold for a spot. */
export const ticketsOf = (shop: Shop, id: string) =>
  attractions(shop)
    .filter((spot) => String(spot.id) === id)
    .flatMap(({ tickets }) => Object.values(tickets).flat())

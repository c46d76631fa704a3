import { KINDS } from '../../src/components/goods/kinds.ts'
import { picture } from '../pictures.ts'
import { createGoods, createSpecs, type Listing } from './goods.ts'

/** What is served at the tables of a restaurant; the shop's own lists leave it out. */

interface DishGiven {
  name: string
  motifs: string
  price: number
  point?: string
  specs?: Record<string, string[]>
  /** What the first choice costs more or less. */
  surcharge?: (titles: string[]) => number
  limit?: number
}

const MENU: [chapter: string, motif: string, dishes: DishGiven[]][] = [
  [
    '招牌菜',
    '⭐',
    [
      {
        name: '龙井虾仁',
        motifs: '🍤🍵',
        price: 102,
        point: '明前龙井泡开，河虾现剥',
        specs: { 份量: ['大份', '小份'] },
        surcharge: ([size]) => (size === '小份' ? -34 : 0),
      },
      {
        name: '东坡肉',
        motifs: '🍲🍚',
        price: 19.9,
        point: '小火焖足四小时，每块二两',
        specs: { 份量: ['大份', '小份'], 口味: ['原味', '微辣', '少糖'] },
        surcharge: ([size]) => (size === '小份' ? -7 : 0),
      },
      { name: '西湖醋鱼', motifs: '🐟🥢', price: 88, point: '草鱼饿养两天，去土腥', limit: 2 },
      { name: '宋嫂鱼羹', motifs: '🍲🐟', price: 36, point: '四人份' },
    ],
  ],
  [
    '热菜',
    '🔥',
    [
      { name: '油焖春笋', motifs: '🎋', price: 38, point: '临安早园笋' },
      { name: '干炸响铃', motifs: '🥠', price: 28.5, point: '豆腐皮薄如纸，配甜面酱和花椒盐' },
      { name: '杭椒牛柳', motifs: '🥩🌶️', price: 52, specs: { 辣度: ['不辣', '微辣', '正常'] } },
      { name: '咸件儿蒸冬瓜 山里人家自己晒的咸肉，配当天从地里摘的冬瓜', motifs: '🥓', price: 42 },
      { name: '清炒时蔬', motifs: '🥬', price: 22, point: '今天是鸡毛菜' },
    ],
  ],
  [
    '凉菜',
    '❄️',
    [
      { name: '桂花糯米藕', motifs: '🪷🍯', price: 22 },
      { name: '酱鸭', motifs: '🦆', price: 46, point: '冬至前后酱的' },
      { name: '拍黄瓜', motifs: '🥒', price: 12.8 },
    ],
  ],
  [
    '面饭点心',
    '🍜',
    [
      {
        name: '片儿川',
        motifs: '🍜',
        price: 22,
        point: '雪菜、笋片、里脊',
        specs: { 份量: ['大份', '小份'] },
        surcharge: ([size]) => (size === '小份' ? -4 : 0),
      },
      { name: '葱包桧', motifs: '🌯', price: 8 },
      { name: '米饭', motifs: '🍚', price: 2 },
    ],
  ],
  [
    '酒水',
    '🍵',
    [
      { name: '热龙井 一壶', motifs: '🫖🍵', price: 48 },
      { name: '桂花酸梅汤', motifs: '🧃🌼', price: 12, specs: { 温度: ['冰', '常温', '热'] } },
      { name: '青岛啤酒', motifs: '🍺', price: 10 },
    ],
  ],
]

const CHAPTER = 801
const FIRST_DISH = 3101

export interface Dish extends Listing {
  chapter: number
  /** The kitchen's number of each SKU, by the shop's. */
  skuIds: Record<string, string>
  specs?: Record<string, string[]>
  limit: number | ''
}

export const createTableMenu = () => {
  const chapters = MENU.map(([name, motif], index) => ({
    category_id: CHAPTER + index,
    name,
    icon: picture(motif, { width: 80, height: 80, tone: (index * 70) % 360 }),
    child: [],
  }))
  const given = MENU.flatMap(([, , dishes], index) =>
    dishes.map((dish) => ({ dish, chapter: CHAPTER + index })),
  )
  const dishes = given.map(({ dish, chapter }, index): Dish => {
    const { name, motifs, price, point = '', specs, surcharge = () => 0, limit = '' } = dish
    const goods_id = FIRST_DISH + index
    const choices =
      specs &&
      createSpecs(specs, (titles) => ({
        title: titles.join('+'),
        goods_price: (price + surcharge(titles)).toFixed(2),
      }))
    const goods = createGoods({
      goods_id,
      goods_name: name,
      selling_point: point,
      motifs: [motifs],
      goods_price: price.toFixed(2),
      ...(choices && { sku: choices.sku }),
      // Not to be had but at a table.
      goods_status: 20,
      transport_type: KINDS.inStore.type,
      bus_id: 1,
    })
    const skuIds = Object.fromEntries(
      goods.sku.map(({ spec_sku_id: id }, place) => [id, `${goods_id}${String(place + 1).padStart(2, '0')}`]),
    )
    const more = choices ? { specData: choices.specData } : {}
    return { goods, more, isSoldApart: true, chapter, skuIds, specs, limit }
  })
  return { chapters, dishes }
}

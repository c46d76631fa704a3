/*
 * Turns two tables of dishes into the menus of the delivering stores. Each call of `createMenus`
 * builds them anew: `createMenu` goes through a table chapter by chapter, makes a listing of every
 * dish and adds choices with their own prices where a dish names a kind of them. Chapters get
 * their category ids by position, and dishes get running goods ids, so the order of both tables
 * matters.
 */
import { KINDS } from '../../src/components/goods/kinds.ts'
import { createGoods, createSpecs, type Listing } from './goods.ts'

/**
 * Prices are in yuan, not cents. Swapping `price` and `listPrice` would still compile, as both are
 * plain numbers.
 */
type Dish = [
  name: string,
  motifs: string,
  price: number,
  listPrice: number,
  sales: number,
  specs?: 'size' | 'cup',
]

/** What a courier brings from the little restaurant, by the chapters of its menu. */
const MENU: Record<string, Dish[]> = {
  招牌热菜: [
    ['东坡肉 两块装', '🥩', 38, 46, 2210],
    ['龙井虾仁', '🍤🍃', 68, 88, 1365, 'size'],
    ['笋干老鸭煲', '🍲🦆', 88, 118, 642, 'size'],
    ['宋嫂鱼羹', '🐟🥣', 36, 42, 980],
    ['西湖醋鱼 草鱼约 700 克', '🐟', 88, 98, 512],
    ['叫化童鸡 需提前 40 分钟，荷叶包着送到', '🐔🍃', 118, 148, 176],
    ['油焖春笋', '🎍', 38, 46, 1108, 'size'],
    ['蟹粉豆腐', '🦀', 48, 58, 833],
    ['干炸响铃', '🥢', 28.5, 36, 760],
    ['糖醋里脊', '🍖', 42, 48, 1873, 'size'],
    ['椒盐排条', '🍖🧂', 45, 52, 904],
    ['虾爆鳝', '🦐', 58, 66, 421],
  ],
  面饭点心: [
    ['片儿川', '🍜', 22, 28, 5214],
    ['虾仁蛋炒饭', '🍚🍤', 26, 32, 3120, 'size'],
    ['葱油拌面', '🍝', 16, 20, 4096],
    ['鲜肉小笼 八只', '🥟', 19.9, 25, 2745],
    ['梅干菜扣肉饭', '🍱', 28, 35, 1987],
    ['定胜糕 四块', '🍡', 12, 15, 866],
  ],
  时蔬凉菜: [
    ['清炒时令蔬菜', '🥬', 22, 26, 2450],
    ['蒜蓉西兰花', '🥦🧄', 22, 26, 1312],
    ['拍黄瓜', '🥒', 12.8, 15, 1820],
    ['桂花糯米藕', '🪷', 22, 26, 1504],
    ['凉拌木耳', '🍄', 16, 20, 703],
  ],
  汤羹饮品: [
    ['西湖牛肉羹', '🥣', 26, 32, 1146],
    ['番茄蛋花汤', '🍅🥚', 15, 18, 1630],
    ['冰镇酸梅汤', '🧋', 9.9, 12, 3388, 'cup'],
    ['桂花酒酿圆子', '🥣🌼', 14, 18, 1275],
  ],
}

const DRINKS: Record<string, Dish[]> = {
  咖啡: [
    ['美式咖啡', '☕', 15, 20, 2208, 'cup'],
    ['燕麦拿铁', '☕🌾', 24, 28, 1690, 'cup'],
    ['桂花冷萃', '🧋🌼', 26, 30, 873],
  ],
  茶与甜点: [
    ['山茶乌龙', '🍵', 18, 22, 940],
    ['巴斯克蛋糕 一块', '🍰', 32, 36, 615],
  ],
}

/**
 * Always two decimals: 28.5 becomes "28.50".
 */
const yuan = (price: number) => price.toFixed(2)

/** The larger one costs half as much again. */
const specsOf = (kind: 'size' | 'cup', price: number, listPrice: number) => {
  // Only the first choice reaches this test, so the size has to stay the first group of each kind;
  // 温度 never changes the price. 龙井虾仁 costs 68.00 as 小份 and 102.00 as 大份.
  const larger = (given: string) => given === '大份' || given === '大杯'
  const groups = { size: { 份量: ['小份', '大份'] }, cup: { 杯型: ['中杯', '大杯'], 温度: ['热', '少冰'] } }
  return createSpecs(groups[kind], ([first]) => ({
    goods_price: yuan(larger(first) ? price * 1.5 : price),
    line_price: yuan(larger(first) ? listPrice * 1.5 : listPrice),
  }))
}

/** Only couriers bring these: lists of the whole city leave them out. */
const ONLY_DELIVERED = {
  transport_type: KINDS.online.type,
  run_errands: 1,
  is_shopping_cart: 1,
  goods_category: [],
}

/**
 * `chapters` needs one id for each key of `menu`, in the same order: 咖啡 gets 12 and 茶与甜点 gets 15.
 */
const createMenu = (menu: Record<string, Dish[]>, chapters: number[], firstId: number, bus_id: number) => {
  // Counts on across chapters, so a dish put in the middle shifts the ids of all after it. The
  // first menu takes 5001 to 5027 and must stay below 5101, where the second begins.
  let goods_id = firstId
  return Object.entries(menu).map(([name, dishes], index) => ({
    category_id: chapters[index],
    name,
    dishes: dishes.map(([goods_name, motifs, price, listPrice, goods_sales, specs]): Listing => {
      // Undefined for a dish without choices, which then gets neither `sku` nor `specData`.
      const choice = specs && specsOf(specs, price, listPrice)
      const goods = createGoods({
        goods_id: goods_id++,
        goods_name,
        motifs: [motifs],
        goods_sales,
        bus_id,
        ...ONLY_DELIVERED,
        goods_price: yuan(price),
        line_price: yuan(listPrice),
        ...(choice && { sku: choice.sku }),
      })
      return { goods, more: choice ? { specData: choice.specData } : {} }
    }),
  }))
}

/** What a store brings is worth at least this. */
export const START_PRICE = '30.00'

export type MenuChapter = ReturnType<typeof createMenu>[number]

/** By the id of the delivering store. */
export const createMenus = (): Record<string, MenuChapter[]> => ({
  301: createMenu(MENU, [13, 11, 14, 12], 5001, 1),
  304: createMenu(DRINKS, [12, 15], 5101, 2),
})

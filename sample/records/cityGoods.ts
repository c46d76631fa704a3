import { KINDS } from '../../src/components/goods/kinds.ts'
import { createGoods, type GoodsGiven, type Listing } from './goods.ts'

type Line = [name: string, motifs: string, price: number, listPrice: number, sales: number, business?: number]

/** What else the city sells, by its category: enough to scroll through. */
const SOLD_IN_SHOPS: Record<number, Line[]> = {
  11: [
    ['虾爆鳝面 单人套餐', '🍜🦐', 38, 46, 1870],
    ['鲜肉小馄饨 + 葱油饼', '🥣🥟', 16, 22, 3204],
    ['蟹粉小笼 一屉八只', '🥟🦀', 32, 42, 2541],
    ['笋干老鸭煲 3–4 人', '🍲🦆', 138, 188, 905],
    ['定胜糕、条头糕 双拼', '🍡', 12, 15, 1190],
    ['清汤牛肉火锅 双人餐 含时蔬拼盘和手工牛肉丸', '🍲🥩', 158, 218, 476],
    ['临安山核桃酥饼 现烤六枚', '🥮🌰', 18, 24, 688],
  ],
  12: [
    ['美式咖啡 任意杯型', '☕', 15, 22, 4120, 2],
    ['桂花酒酿冰淇淋 双球', '🍨🌼', 26, 32, 830, 2],
    ['抹茶巴斯克 六寸', '🍰🍵', 88, 118, 264, 2],
    ['鲜榨橙汁 500 毫升', '🧃🍊', 18, 22, 1422, 2],
  ],
  21: [
    ['栖湖酒店 双人下午茶', '🫖🍰', 198, 298, 318, 3],
    ['山景民宿 周中两晚连住', '🏡⛰️', 880, 1360, 71, 3],
  ],
  31: [
    ['灵隐飞来峰 讲解两小时', '⛩️', 68, 98, 540, 4],
    ['湘湖龙舟体验 一小时', '🛶', 58, 80, 207, 4],
    ['良渚遗址公园 观光车票', '🚌🌾', 30, 40, 966, 4],
    ['城市热气球 晨间场', '🎈🌅', 398, 560, 83, 4],
  ],
  41: [
    ['学生剪发 凭学生证', '✂️', 38, 68, 2090, 5],
    ['全头染发 不限长度', '💇🎨', 268, 468, 377, 5],
  ],
  42: [
    ['纯色美甲 含卸甲', '💅', 68, 128, 1266, 5],
    ['肩颈放松 45 分钟', '💆', 99, 168, 804, 5],
  ],
  61: [
    ['私教体验课 一节', '🏋️', 59, 300, 451, 9],
    ['成人游泳票 不限时', '🏊', 45, 60, 1704, 9],
    ['篮球馆半场 2 小时', '🏀', 160, 200, 322, 9],
  ],
  62: [
    ['陶艺拉坯体验 两小时', '🏺', 128, 168, 296, 8],
    ['植物拓染帆布包', '👜🌿', 78, 98, 187, 8],
    ['木作小板凳 亲子同做', '🪑🪚', 168, 218, 94, 8],
  ],
  81: [
    ['擦玻璃 三居室', '🪟🧽', 168, 228, 730, 10],
    ['油烟机深度清洗', '🫧🍳', 119, 180, 1122, 10],
    ['羽绒服干洗 一件', '🧥🫧', 39, 59, 905, 10],
  ],
}

const SENT_HOME: Record<number, Line[]> = {
  12: [
    ['冷萃咖啡液 7 颗装', '☕🧊', 49.9, 69, 1560, 2],
    ['燕麦奶 1 升 咖啡师款', '🥛🌾', 19.9, 25, 2210, 2],
    ['陶瓷手冲滤杯 01 号', '🫖☕', 86, 0, 142, 2],
  ],
  51: [
    ['洋桔梗 一扎十枝', '💐', 39.9, 49, 1033, 6],
    ['每周一花 随机花材', '🌷💐', 29.9, 39, 3480, 6],
  ],
  52: [
    ['薄荷与迷迭香 两盆', '🌿🪴', 25.8, 36, 644, 6],
    ['多肉拼盘 手工陶盆', '🌵🪴', 58, 79, 391, 6],
  ],
  71: [
    ['九曲红梅 100 克', '🍵🫖', 128, 168, 233, 7],
    ['径山抹茶粉 40 克', '🍵', 68, 88, 510, 7],
  ],
  72: [
    ['临安山核桃仁 250 克 罐装', '🌰', 59.9, 79, 2874, 7],
    ['天目山笋干 500 克', '🎋', 46, 58, 917, 7],
    ['野生蜂蜜 500 克', '🍯🐝', 89, 118, 406, 7],
    ['高山红薯 五斤 现挖现发', '🍠', 22.8, 29, 5120, 7],
    ['手工年糕 两斤 真空装', '🍚', 15.8, 19, 3318, 7],
  ],
}

const write = (price: number) => price.toFixed(2)

/** They freeze in a parcel: people fetch them, or a courier brings them. */
const PLANTS = 52

const sellAll = (lines: Record<number, Line[]>, first: number, more: GoodsGiven): Listing[] =>
  Object.entries(lines)
    .flatMap(([category, rows]) => rows.map((row) => ({ category: Number(category), row })))
    .map(({ category, row: [name, motifs, price, listPrice, sales, business = 1] }, index) => ({
      goods: createGoods({
        goods_id: first + index,
        goods_name: name,
        motifs: [motifs],
        goods_price: write(price),
        line_price: write(listPrice),
        goods_sales: sales,
        bus_id: business,
        goods_category: [{ category_id: category }],
        ...more,
        ...(category === PLANTS && { isexpress: 0 }),
      }),
      more: {},
    }))

export const createCityGoods = () => [
  ...sellAll(SOLD_IN_SHOPS, 2001, {}),
  ...sellAll(SENT_HOME, 2061, {
    transport_type: KINDS.online.type,
    isexpress: 1,
    iszt: 1,
    run_errands: 1,
    is_shopping_cart: 1,
  }),
]

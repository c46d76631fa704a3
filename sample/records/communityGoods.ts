import { KINDS } from '../../src/components/goods/kinds.ts'
import { createGoods, createSku, type GoodsGiven, type Listing } from './goods.ts'

/** What neighbours buy together, by its categories. Ids end in 00 for the first level. */
const CATEGORIES: [name: string, ...children: string[]][] = [
  ['蔬菜水果', '当季水果', '新鲜蔬菜'],
  ['肉禽蛋奶', '鸡蛋豆腐', '牛奶酸奶', '鲜肉水产'],
  ['粮油点心', '米面年糕', '糕点零食'],
  ['鲜花'],
]

export const communityCategories = CATEGORIES.map(([name, ...children], top) => ({
  category_id: (top + 1) * 100,
  name,
  child: children.map((child, place) => ({ category_id: (top + 1) * 100 + place + 1, name: child })),
}))

/** A category and the one above it. */
export const withTop = (category: number) => [...new Set([category - (category % 100), category])]

/** Why something can't be ordered now, by goods. */
export const TIPS: Record<number, string> = { 3006: '今天的已经截单，明早 8:00 起可以预订' }

type Line = [
  categories: number[],
  name: string,
  motifs: string,
  price: string,
  listPrice: string,
  sales: number,
]

const LINES: Line[] = [
  [[101], '临海蜜橘 五斤 树上熟', '🍊🍃', '19.90', '29.90', 3120],
  [[101], '红美人柑橘 两斤 皮薄多汁，老人孩子都爱吃的冬天第一口甜', '🍊', '36.80', '49.00', 862],
  [[101], '烟台红富士 六只装', '🍎', '15.90', '22.00', 1904],
  [[102], '本地矮脚青菜 一斤', '🥬', '3.50', '4.80', 5230],
  [[102], '崇明番茄 两斤 自然熟', '🍅', '9.90', '14.00', 2277],
  [[102], '冬笋 一斤 现挖', '🎍', '18.80', '25.00', 640],
  [[201], '高山土鸡蛋 15 枚', '🥚🐔', '21.90', '28.00', 4415],
  [[201, 302], '盐卤老豆腐 一盒', '🍲', '4.50', '6.00', 1360],
  [[202], '鲜牛奶 950 毫升 当日到', '🥛🐄', '16.80', '19.90', 2860],
  [[202], '原味酸奶 六杯', '🥛', '18.00', '24.00', 977],
  [[203], '湖羊肉 一斤 切块', '🥩', '58.00', '72.00', 311],
  [[203], '鲜活河虾 半斤', '🦐', '39.90', '52.00', 428],
  [[301], '手工年糕 两斤', '🍚', '12.80', '16.00', 1822],
  [[301], '五常新米 十斤', '🌾🍚', '69.00', '89.00', 744],
  [[302], '苏式鲜肉月饼 六枚 现烤', '🥮', '30.00', '36.00', 1508],
  [[400], '每周一花 随机三枝', '🌷💐', '19.90', '29.00', 936],
]

const special: Record<number, GoodsGiven> = {
  3003: { sku_count: 0 },
  3007: { is_member_price: 1, coupon_price: '2.00' },
  3011: { sale_type: 2 },
  3012: { sku_count: 3 },
}

export const createCommunityGoods = (): Listing[] =>
  LINES.map(([categories, goods_name, motifs, goods_price, line_price, goods_sales], index) => {
    const goods_id = 3001 + index
    const { sku_count: stock_num = 200, ...more } = special[goods_id] ?? {}
    const prices = { goods_price, line_price, member_coupon_price: more.coupon_price }
    const sku = createSku({ spec_sku_id: '0', ...prices, stock_num })
    return {
      goods: createGoods({
        goods_id,
        goods_name,
        motifs: [motifs],
        goods_sales,
        sku: [sku],
        transport_type: KINDS.community.type,
        bus_id: 7,
        selling_point: '团长家自提，今晚截单，明天到货',
        goods_category: categories.map((category_id) => ({ category_id })),
        ...more,
      }),
      more: { expected_service: '今日 23:00 前下单，预计明天 15:00 后可提货' },
      isForNeighbours: true,
    }
  })

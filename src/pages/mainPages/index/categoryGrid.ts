/*
 * Lets a page switch between its layout and the goods of one category. A tap on the strip sets
 * `topCateIndex` and gives the paged list a new loader, and reaching the bottom of the page then
 * asks that list for more. The index counts positions in the strip, where 0 is the layout, so it
 * is one higher than the index in `topCateRes`.
 */
import { defineComponent } from 'vue'
import { toGoodsCard, type GoodsRow } from '@/components/goods/goods'
import { pagedList } from '@/common/pagedList'
import type { Numeric } from '@/common/records'
import { isSame } from '@/common/values'
import { fetchCategories, type Category } from '@/components/catalogue/api'
import { fetchCategoryGoods, PAGE_SIZE } from './api'
import type { StripEntry } from './components/HomeHeader.vue'

/** The category strip of the header, and the goods that take the layout's place. */
export const categoryGrid = defineComponent({
  data: () => ({
    /** Above 0 a category's goods show instead of the layout. */
    topCateIndex: -1,
    topCateRes: [] as Category[],
    goodsListRes: pagedList<GoodsRow>(),
    hasAskedForCategories: false,
  }),
  computed: {
    strip(): StripEntry[] {
      const entries = this.topCateRes.map((category) => ({
        _item: category,
        id: category.category_id,
        title: category.name ?? '',
      }))
      return [{ id: 'home', title: '推荐' }, ...entries]
    },
    showsCategory(): boolean {
      return this.topCateIndex > 0
    },
    // A setting with a 2 anywhere in its text, such as "1,2", gives '1-2'; a missing one gives
    // '3'.
    gridStyle(): Record<string, string> {
      const isLong = String(this.settingData.is_goods_long ?? '').includes('2')
      return { display: isLong ? '1-2' : '3', margincol: '10', marginrow: '15' }
    },
  },
  page: {
    reachBottom() {
      if (this.showsCategory) this.goodsListRes.more()
    },
  },
  methods: {
    async askForCategories() {
      if (this.hasAskedForCategories) return
      // Set before the request goes out, so that a second call made meanwhile doesn't ask again.
      this.hasAskedForCategories = true
      this.topCateRes = await fetchCategories().catch(() => [])
    },
    chooseCategory(entry: StripEntry, position: number) {
      const category = entry._item as Category | undefined
      // Returns before the index changes: a category that is a link leaves the strip and the goods
      // as they were.
      if (isSame(category?.link_type, 2)) return this.navigationTo(category?.link)
      this.topCateIndex = position
      if (position > 0) this.openCategory(entry.id)
    },
    // Twenty rows on page 2 make `last_page` 3; seven rows leave it at 2.
    openCategory(id: Numeric) {
      this.goodsListRes.open(async (page) => {
        const data = (await fetchCategoryGoods(id, page)).map(toGoodsCard)
        // The back end doesn't say how many pages there are: a full one promises another.
        return { data, last_page: data.length >= PAGE_SIZE ? page + 1 : page }
      })
    },
  },
})

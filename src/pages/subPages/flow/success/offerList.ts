import { defineComponent, type PropType } from 'vue'
import type { OfferItem } from './offers'
import OfferStrip from './components/OfferStrip.vue'

/** What the lists of offers have in common. */
export const offerList = defineComponent({
  components: { OfferStrip },
  props: { list: { type: Array as PropType<OfferItem[]>, default: () => [] } },
  emits: { 'on-item-click': (_item: OfferItem, _index: number) => true },
  methods: {
    tap(item: OfferItem, index: number) {
      this.$emit('on-item-click', item, index)
    },
  },
})

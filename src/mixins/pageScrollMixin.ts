import { defineComponent } from 'vue'

export const pageScrollMixin = defineComponent({
  data: () => ({
    /** Pixels that the page has been scrolled. */
    pageScroll: 0,
  }),
  page: {
    scroll(top) {
      this.pageScroll = top
    },
  },
})

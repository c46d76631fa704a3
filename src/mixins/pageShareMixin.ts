import { defineComponent } from 'vue'
import { createShareData, keyedShareData, type FreeShare, type ShareWords } from '@/common/sharing'
import type { ShareCard } from '@/platform/pages'

/** For pages that can be shared: their card, and two ways to build it. */
export const pageShareMixin = defineComponent({
  data: () => ({
    shareData: null as ShareCard | null | undefined,
    pageShareMixin_userPromise: false,
  }),
  methods: {
    pageShareMixin_createShareData(share?: FreeShare) {
      return createShareData(share, this.$page.route)
    },
    getPageShareData: (key: string, share?: ShareWords | null, extra?: Record<string, unknown>) =>
      keyedShareData(key, share, extra),
    /** Only builds for other channels share on their own; here the page's share action does. */
    pageShareMixin_openShareGuideInH5() {},
    pageShareMixin_afterShare() {},
  },
})

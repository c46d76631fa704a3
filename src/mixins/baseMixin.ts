import { defineComponent } from 'vue'
import { app } from '@/common/app'

/** For pages and components that draw their own header. */
export const baseMixin = defineComponent({
  computed: {
    baseMixin_cSystemInfo() {
      return this.$store.state.systemInfo
    },
    baseMixin_cClientType() {
      return this.$store.state.clientType
    },
    baseMixin_cThemeColor() {
      return this.$store.getters.getTheme
    },
    baseMixin_cPlatform() {
      return this.$store.state.systemInfo?.platform
    },
    baseMixin_cStatusBarHeight(): number {
      return this.$store.state.systemInfo?.statusBarHeight ?? 0
    },
    /** Design units. */
    baseMixin_cNavigationBarHeight: () => 88,
  },
  methods: {
    baseMixin_navigationTo({ url, success }: { url: string; success?: () => void }) {
      app.navigationTo({ url, success })
    },
  },
})

import { defineComponent } from 'vue'

/** How the operator calls the card wallet, and one use of a card; empty until the settings are here. */
export const cardWords = defineComponent({
  computed: {
    walletName(): string {
      return this.settingData.card?.font?.ka_bao ?? ''
    },
    useWord(): string {
      return this.settingData.card?.font?.ci ?? ''
    },
  },
})

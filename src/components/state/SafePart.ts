import { defineComponent } from 'vue'

/**
 * Where Vue met the error: while it drew a component, not after a tap. The built app has a number in place of the
 * words.
 */
const IS_DRAWING = /^(setup|render) function$|#runtime-[01]$/

const leaveOut = (error: unknown) => console.warn('Left out of the page:', error)

/**
 * Stands around a block, a card or a row: what stumbles over its record is left out, and the rest of the page stands.
 *
 *     <SafePart v-for="order in list.rows" :key="order.order_id"><article>…</article></SafePart>
 */
export default defineComponent({
  name: 'SafePart',
  inheritAttrs: false,
  errorCaptured(error, _, info) {
    if (!IS_DRAWING.test(info)) return
    leaveOut(error)
    return false
  },
  render() {
    try {
      return this.$slots.default?.()
    } catch (error) {
      leaveOut(error)
      return undefined
    }
  },
})

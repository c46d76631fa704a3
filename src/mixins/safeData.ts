import { callWithErrorHandling, ErrorCodes, type App, type ComponentInternalInstance } from 'vue'

interface Component {
  $: ComponentInternalInstance & { render?: () => null }
}
type Data = (this: Component, component: Component) => object
const seen = new WeakSet<object>()

/**
 * Vue leaves out a component that can't be drawn, but one whose `data` throws would stop every later change of the
 * page around it. Here it is left out too.
 */
export const installSafeData = (vue: App) =>
  vue.mixin({
    beforeCreate() {
      // One record of options serves all components of a kind.
      const options = this.$options as { data?: Data }
      const own = options.data
      if (!own || seen.has(options)) return
      seen.add(options)
      options.data = function (component) {
        const read = () => own.call(this, component)
        const data = callWithErrorHandling(read, this.$, ErrorCodes.SETUP_FUNCTION) as object | undefined
        if (!data) this.$.render = () => null
        return data ?? {}
      }
    },
  })

import type { App, ComponentPublicInstance } from 'vue'
import type { OpenPage, PageHooks } from '@/platform/pages'

declare module 'vue' {
  interface ComponentCustomOptions {
    /** What the component hears from the page that it stands in. */
    page?: PageHooks
  }
  interface ComponentCustomProperties {
    /** The open page that the component stands in. */
    $page: OpenPage
  }
}

const toList = (hooks: PageHooks | PageHooks[] | undefined) => [hooks ?? []].flat()

const stopListening = new WeakMap<ComponentPublicInstance, () => void>()

/** Ties the option `page` of every component to its open page. */
export const installPageHooks = (vue: App) => {
  // Hooks of mixins run before the component's own.
  vue.config.optionMergeStrategies.page = (base, own) => [
    ...toList(base as PageHooks[] | undefined),
    ...toList(own as PageHooks | undefined),
  ]
  vue.mixin({
    beforeCreate() {
      const parent = this.$parent as ComponentPublicInstance | null
      if (parent?.$page) this.$page = parent.$page
    },
    beforeMount() {
      const hooks = toList(this.$options.page)
      const page: OpenPage | undefined = this.$page
      if (!page || page.closed) return
      const isPage = page.component === this.$.type
      if (!hooks.length && !isPage) return
      stopListening.set(this, page.listen(this, hooks))
      if (!isPage) return
      page.instance = this
      page.run('load', page.options)
      page.appear()
    },
    mounted() {
      if (this.$page?.instance === this) this.$page.ready()
    },
    beforeUnmount() {
      stopListening.get(this)?.()
      stopListening.delete(this)
    },
  })
}

import type { Plugin } from 'vite'

/** Makes the script that every start waits for lighter. */
export const firstScript = (): Plugin => ({
  name: 'first-script',
  apply: 'build',
  enforce: 'post',
  transform: {
    filter: { id: /vuex\.esm-bundler/ },
    // The store would bring its developer tools along.
    handler: (code) => code.replace('if (useDevtools)', 'if (false)'),
  },
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      for (const file of Object.values(bundle)) {
        // Browsers that know this hint compile the script while it still arrives.
        if (file.type === 'chunk' && file.isEntry) file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
      }
    },
  },
})

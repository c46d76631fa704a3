import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'

const INLINE_FONT = /url\(data:font\/woff2;[^,)]*base64,([^)]+)\)/g

/** Makes what every start waits for lighter. */
export const firstScript = (): Plugin => ({
  name: 'first-script',
  apply: 'build',
  enforce: 'post',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      for (const file of Object.values(bundle)) {
        // Browsers that know this hint compile the script while it still arrives.
        if (file.type === 'chunk' && (file.isEntry || file.name === 'home'))
          file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
        // The icons' font lies within the styles that the first frame needs; as a file it comes when it is used.
        if (file.type === 'asset' && file.fileName.endsWith('.css'))
          file.source = String(file.source).replace(INLINE_FONT, (_, text) => {
            const source = Buffer.from(text, 'base64')
            const name = `icons-${createHash('sha256').update(source).digest('hex').slice(0, 8)}.woff2`
            this.emitFile({ type: 'asset', fileName: `assets/${name}`, source })
            return `url(./${name})`
          })
      }
    },
  },
})

import type { Plugin, Rule, RuleProps } from 'postcss'

const MIX = /color-mix\(in srgb, (var\([\w-]+\)) (\d+)%, (var\([\w-]+\)|[^()]+)\)/g

/** Of two mixed colours the one that there is more of. */
const plainColors = (value: string) =>
  value.replace(MIX, (_, color: string, share: string, ground: string) => {
    if (Number(share) >= 50) return color
    return ground === 'transparent' ? 'var(--ground)' : ground
  })

/** What the oldest browsers don't know, and what they get in its place. */
const NEWER = [
  { test: '(color: color-mix(in srgb, red, red))', pattern: /color-mix\(/, replace: plainColors },
  { test: '(overflow: clip)', pattern: /^clip$/, replace: () => 'hidden' },
]

/**
 * A plain value that stands before the newer one is of no use: browsers forget it when the newer one has a variable, and
 * the minifier drops some.
 */
export const olderStyles = (): Plugin => ({
  postcssPlugin: 'older-styles',
  Once(root, { AtRule }) {
    const addBehind = (rule: Rule, test: string, changes: Partial<RuleProps>) => {
      const nodes = [rule.clone(changes)]
      rule.after(new AtRule({ name: 'supports', params: `not ${test}`, nodes, source: rule.source }))
    }
    root.walkRules(/:where\(/, (rule) => {
      const selector = rule.selector.replaceAll(':where(', ':-webkit-any(')
      addBehind(rule, 'selector(:where(a))', { selector })
    })
    root.walkDecls((declaration) => {
      const { parent: rule, prop, value } = declaration
      if (prop === 'overflow-wrap' && value === 'anywhere')
        declaration.cloneBefore({ prop: 'word-break', value: 'break-word' })
      const newer = NEWER.find(({ pattern }) => pattern.test(value))
      if (!newer || rule?.type !== 'rule') return
      const plain = declaration.clone({ value: newer.replace(value) })
      addBehind(rule as Rule, newer.test, { nodes: [plain] })
    })
  },
})

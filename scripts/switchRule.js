import { readdirSync, readFileSync } from 'node:fs'

/** The members that a record declares as a `Switch`. As options of the rule they make ESLint forget what it has cached. */
export const switchNames = () => {
  const files = readdirSync('src', { recursive: true }).filter((file) => /\.(ts|vue)$/.test(file))
  const found = files.flatMap(
    (file) => readFileSync(`src/${file}`, 'utf8').match(/\w+(?=\??: Switch\b)/g) ?? [],
  )
  return [...new Set(found)].sort()
}

const WRAPPERS = ['ChainExpression', 'TSNonNullExpression', 'TSAsExpression']
const COMPARISONS = ['===', '!==', '==', '!=', '<', '>', '<=', '>=']
const QUESTIONS = ['filter', 'some', 'every', 'find', 'findIndex']
const isNothing = ({ type, name, value }) => name === 'undefined' || (type === 'Literal' && value === null)

/** Whether an expression is taken for true or false, or compared, as it came. */
const isTested = (node) => {
  const { parent } = node
  switch (parent?.type) {
    case 'UnaryExpression':
      return parent.operator === '!'
    case 'BinaryExpression':
      return COMPARISONS.includes(parent.operator) && ![parent.left, parent.right].some(isNothing)
    case 'LogicalExpression':
      return parent.operator !== '??' || isTested(parent)
    case 'ConditionalExpression':
      return parent.test === node || isTested(parent)
    case 'IfStatement':
      return parent.test === node
    case 'CallExpression':
      return parent.callee.name === 'Boolean' || (parent.callee.name === 'String' && isTested(parent))
    case 'ArrowFunctionExpression':
      return parent.body === node && QUESTIONS.includes(parent.parent.callee?.property?.name)
    case 'VExpressionContainer':
      return ['if', 'else-if', 'show'].includes(parent.parent.key?.name?.name)
    default:
      return WRAPPERS.includes(parent?.type) && isTested(parent)
  }
}

/** The back end writes a switch in several ways: only `isOn` and `isSame` read them all. */
export const readSwitches = {
  meta: { schema: false },
  create(context) {
    const { sourceCode } = context
    const names = new Set(context.options)
    const check = (node, name) => {
      if (isTested(node)) context.report({ node, message: `Read the switch "${name}" with isOn or isSame.` })
    }
    const checkVariable = (variable, name) => {
      let scope = sourceCode.getScope(variable)
      while (scope && !scope.set.has(variable.name)) scope = scope.upper
      scope?.set.get(variable.name).references.forEach(({ identifier }) => check(identifier, name))
    }
    const member = (node) => {
      const name = node.property.name ?? node.property.value
      // A component's own member is a plain value.
      if (!names.has(name) || node.object.type === 'ThisExpression') return
      check(node, name)
      const { parent } = node.parent.type === 'ChainExpression' ? node.parent : node
      if (parent.type === 'VariableDeclarator' && parent.id.type === 'Identifier')
        checkVariable(parent.id, name)
    }
    const call = (node) => {
      const [, path] = node.arguments
      const name = String(path?.value).split('.').at(-1)
      if ((node.callee.name ?? node.callee.property?.name) === 'deepGet' && names.has(name)) check(node, name)
    }
    const script = {
      MemberExpression: member,
      CallExpression: call,
      'ObjectPattern > Property'({ key, value }) {
        const variable = value.left ?? value
        if (names.has(key.name) && variable.type === 'Identifier') checkVariable(variable, key.name)
      },
    }
    const { defineTemplateBodyVisitor } = sourceCode.parserServices
    return defineTemplateBodyVisitor?.({ MemberExpression: member, CallExpression: call }, script) ?? script
  },
}

import DOMPurify from 'dompurify'

const purifier = DOMPurify()

/** Overlays over the rest of the app, and requests to other sites, are no part of a text. */
const FORBIDDEN_STYLES = /(?:position|z-index|behavior|-moz-binding)\s*:[^;]*;?|expression\s*\(/gi

purifier.addHook('afterSanitizeAttributes', (node) => {
  const style = node.getAttribute('style')
  if (style) node.setAttribute('style', style.replace(FORBIDDEN_STYLES, ''))
  if (node.tagName === 'IMG') node.setAttribute('loading', 'lazy')
})

/** Pictures, tables and styles stay; scripts, frames, forms, event attributes and script addresses go. */
export const cleanHtml = (html: string) =>
  purifier.sanitize(html, {
    USE_PROFILES: { html: true },
    FORBID_TAGS: [
      'style',
      'form',
      'input',
      'button',
      'textarea',
      'select',
      'iframe',
      'frame',
      'object',
      'embed',
    ],
    FORBID_ATTR: ['id', 'name', 'class'],
    ALLOWED_URI_REGEXP: /^(?:(?:https?|tel|mailto):|[^a-z]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i,
  })

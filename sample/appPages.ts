const files = import.meta.glob('../src/pages/**/*.vue')

/** Whether the app can open this link: the sample's operator offers nothing else. */
export const isOpen = (link: string) =>
  Object.hasOwn(files, `../src/${link.replace(/^\//, '').split('?')[0]}.vue`)

/** Line icons of the menu, in the colour that is asked for. */
const PATHS: Record<string, string> = {
  home: '<path d="M12 30 32 12l20 18v20a4 4 0 0 1-4 4H16a4 4 0 0 1-4-4z"/><path d="M26 54V38h12v16"/>',
  compass: '<circle cx="32" cy="32" r="22"/><path d="m41 23-5 13-13 5 5-13z"/>',
  cart: '<path d="M8 12h7l6 30h26l6-22H18"/><circle cx="25" cy="51" r="3.5"/><circle cx="44" cy="51" r="3.5"/>',
  share: '<path d="M36 14 56 32 36 50V39C22 39 14 43 8 52c1-16 10-27 28-27z"/>',
  order: '<path d="M16 10h32v44l-8-5-8 5-8-5-8 5z"/><path d="M24 23h16M24 34h16"/>',
  wallet: '<rect x="8" y="16" width="48" height="36" rx="5"/><path d="M8 26h48M40 40h8"/>',
  box: '<path d="m32 8 22 11v26L32 56 10 45V19z"/><path d="m10 19 22 11 22-11M32 30v26"/>',
  truck:
    '<path d="M6 16h32v30H6zM38 26h11l9 11v9H38z"/><circle cx="18" cy="48" r="5"/><circle cx="47" cy="48" r="5"/>',
  refund: '<path d="M14 22a22 22 0 1 1-3 17"/><path d="M14 10v12h12M24 26l8 9 8-9M32 35v13M24 39h16"/>',
  user: '<circle cx="32" cy="22" r="11"/><path d="M12 54c0-12 9-19 20-19s20 7 20 19z"/>',
}

/**
 * Written by icon and recognised by drawIcon, so both must share it.
 */
const ROOT = '/sample/icon'

/**
 * URLSearchParams encodes the # of a colour, so "#ff0000" becomes "%23ff0000". Left as it is, it
 * would begin the fragment, and the colour would never be among the parameters.
 */
export const icon = (name: keyof typeof PATHS, color: string) =>
  `${ROOT}?${new URLSearchParams({ name, color })}`

/**
 * Nothing for an address with another path, so that the caller can tell it isn't an icon.
 */
export const drawIcon = (address: URL) => {
  if (address.pathname !== ROOT) return undefined
  // The colour goes into the markup, so only # and six hex digits pass. "#fff" or a missing colour
  // gives the grey.
  const color = /^#[\da-f]{6}$/i.exec(address.searchParams.get('color') ?? '')?.[0] ?? '#666666'
  // A missing name gives a picture without lines, where the word "undefined" would otherwise stand
  // in the markup.
  const paths = PATHS[address.searchParams.get('name') ?? ''] ?? ''
  return `<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64" viewBox="0 0 64 64" fill="none" stroke="${color}" stroke-width="4" stroke-linejoin="round" stroke-linecap="round">${paths}</svg>`
}

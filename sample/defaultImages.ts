/** The back end's own pictures, which the app asks for by number. */
const MOTIFS: Record<string, string> = {
  '10.png': '📋',
  '11.png': '🛍️',
  '12.png': '🗂️',
  '13.png': '📮',
  '14.png': '🎟️',
  '18.png': '🛠️',
  '85.png': '🙂',
  '90.png': '💬',
}

const empty = (
  motif: string,
) => `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="400" viewBox="0 0 400 400">
<ellipse cx="200" cy="318" rx="118" ry="16" fill="#e6e8ec"/><circle cx="200" cy="192" r="112" fill="#eef0f3"/>
<text x="200" y="200" font-size="112" text-anchor="middle" dominant-baseline="central">${motif}</text></svg>`

const soldOut = `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200" viewBox="0 0 200 200">
<circle cx="100" cy="100" r="88" fill="none" stroke="#fff" stroke-width="6"/>
<text x="100" y="104" font-size="44" font-weight="700" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" fill="#fff" text-anchor="middle" dominant-baseline="central" transform="rotate(-16 100 100)">已售罄</text></svg>`

const badge = `<svg xmlns="http://www.w3.org/2000/svg" width="120" height="40" viewBox="0 0 120 40"><rect width="120" height="40" rx="20" fill="#35322c"/>
<text x="60" y="21" font-size="22" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" fill="#f7dfb0" text-anchor="middle" dominant-baseline="central">会员</text></svg>`

const NOTHING = '<svg xmlns="http://www.w3.org/2000/svg" width="1" height="1"/>'

export const drawDefaultImage = (name: string) => {
  if (name === '86.png') return soldOut
  if (name === 'member_user_index.png') return badge
  return Object.hasOwn(MOTIFS, name) ? empty(MOTIFS[name]) : NOTHING
}

import { picture } from '../pictures.ts'
import type { Shop } from '../shop.ts'
import { themeMemory, type Call } from '../theme.ts'
import { distanceTo } from './places.ts'

/** A neighbour who collects the orders of the others. */
export interface Leader {
  reg_id: number
  name: string
  avatarUrl: string
  phone: string
  /** The pickup point, and where it is. */
  title: string
  detail: string
  lat: number
  lng: number
  /** Only of a leader who uses the app: he says himself what has arrived. */
  user_id?: number
}

const leader = (
  reg_id: number,
  name: string,
  face: string,
  [title, detail]: [string, string],
  [lat, lng]: [number, number],
): Leader => ({
  reg_id,
  name,
  title,
  detail,
  lat,
  lng,
  phone: `1390000000${reg_id}`,
  avatarUrl: picture(face, { width: 120, height: 120, tone: reg_id * 12 }),
})

/** All leaders, and whom people have chosen, by user id. */
export const leaders = themeMemory(() => ({
  all: [
    leader(8, '住在文三路的小顾', '👩‍🦰', ['文三新村', '文三路 199 号 12 幢楼下的小店'], [30.2768, 120.1305]),
    leader(5, '翠苑的老郑', '👴', ['翠苑一区', '学院路 60 号 东门传达室'], [30.2868, 120.1243]),
    leader(6, '朝晖花店', '👩', ['朝晖六区', '朝晖路 168 号 花店'], [30.2882, 120.1677]),
  ],
  chosen: new Map<number, number>(),
}))

export const findLeader = (shop: Shop, regId: unknown) =>
  leaders(shop).all.find(({ reg_id }) => String(reg_id) === String(regId))

/** A leader as buyers are told about the one who is theirs. */
export const leaderRecord = (call: Pick<Call, 'params'>, own: Leader) => {
  const { name, avatarUrl, title: community, phone, detail, lat, lng } = own
  return { name, avatarUrl, community, phone, address: { detail }, width: distanceTo(call, own), lat, lng }
}

/** The leader from whom somebody fetches what the neighbours buy together; an empty list before he has chosen. */
export const leaderOf = (call: Pick<Call, 'shop' | 'user' | 'params'>) => {
  const own = findLeader(call.shop, leaders(call.shop).chosen.get(call.user?.user_id ?? 0))
  return own ? leaderRecord(call, own) : []
}

import { HOUR, now } from '../clock.ts'
import { picture } from '../pictures.ts'
import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import type { Listing } from './goods.ts'
import type { User } from './user.ts'

type Friend = Pick<User, 'user_id' | 'nickName' | 'avatarUrl'>

/** People who buy something together. */
export interface Group {
  id: number
  goods_id: number
  size: number
  /** Whoever has opened it comes first; `order_id` is his. */
  members: Friend[]
  order_id: number
  /** Unix seconds. */
  over_time: number
}

const friend = (user_id: number, nickName: string, face: string): Friend => ({
  ...{ user_id, nickName },
  avatarUrl: picture(face, { width: 120, height: 120, tone: (user_id % 10) * 60 }),
})

const FRIENDS = [
  friend(900, '橙子不酸', '🍊'),
  friend(901, '每天早睡', '😴'),
  friend(902, '文三路吃货', '🥟'),
  friend(903, '运河边的老陈', '🧔'),
]

/** Members of the groups that are under way for each of the goods. */
const BEGUN = [FRIENDS.slice(0, 2), FRIENDS.slice(1, 2), FRIENDS.slice(2)]

const FIRST = 7001

const createGroup = (place: number, { goods, more }: Listing, members: Friend[], hours: number): Group => ({
  ...{ id: FIRST + place, order_id: 8001 + place, members },
  ...{ goods_id: Number(goods.goods_id), size: Number(more.groupData?.join_num) },
  over_time: now() + Math.round(hours * HOUR),
})

/** The groups of every goods item that is sold to groups. */
export const groups = themeMemory(({ goods }) =>
  goods
    .filter(({ more }) => more.groupData?.is_show_groups)
    .flatMap((listing) => BEGUN.map((members, index) => ({ listing, members, hours: 1.1 + index * 1.5 })))
    .map(({ listing, members, hours }, place) => createGroup(place, listing, members, hours)),
)

/** Whoever has paid for goods of a group waits a day for the others. */
export const openGroup = (shop: Shop, listing: Listing, order_id: number, founder: Friend) => {
  const all = groups(shop)
  const { user_id, nickName, avatarUrl } = founder
  const group = { ...createGroup(all.length, listing, [{ user_id, nickName, avatarUrl }], 24), order_id }
  all.push(group)
  return group
}

export const missingOf = ({ size, members }: Group) => size - members.length

/** Those that still wait for others. */
export const openGroups = (shop: Shop, goodsId: unknown) =>
  groups(shop).filter(
    (group) => String(group.goods_id) === String(goodsId) && missingOf(group) > 0 && group.over_time > now(),
  )

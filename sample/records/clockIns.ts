import { DAY, dayText, now, timeText } from '../clock.ts'
import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import type { User } from './user.ts'

export const [MORNING, NIGHT] = [1, 2]

/** What the poster of a day is made of. */
export interface Look {
  file_id: number
  file_path: string
  clock_text: string
}

export interface ClockIn extends Look {
  clock_id: number
  user_id: number
  /** "2026-12-22" */
  day: string
  type: number
  /** Unix seconds; nothing for a day that a card has made up. */
  time?: number
}

/** What somebody has besides the days. */
export interface Habit {
  user_id: number
  cards: number
  invited: Pick<User, 'user_id' | 'avatarUrl'>[]
  remind: {
    is_morning_remind: number | string
    morning_remind_time: string
    is_night_remind: number | string
    night_remind_time: string
  }
}

export const clockIns = themeMemory(() => [] as ClockIn[])
const habits = themeMemory(() => [] as Habit[])

export const habitOf = (shop: Shop, { user_id }: Pick<User, 'user_id'>) => {
  const all = habits(shop)
  const known = all.find((one) => one.user_id === user_id)
  if (known) return known
  const remind = { is_morning_remind: 0, morning_remind_time: '', is_night_remind: 0, night_remind_time: '' }
  all.push({ user_id, cards: 0, invited: [], remind })
  return all.at(-1)!
}

/** The morning lasts until three in the afternoon, so that the shop can be tried at any time. */
export const typeNow = () => (Number(timeText().slice(11, 13)) < 15 ? MORNING : NIGHT)

export const daysOf = (shop: Shop, { user_id }: Pick<User, 'user_id'>, type?: number) =>
  clockIns(shop).filter((one) => one.user_id === user_id && (!type || one.type === type))

export const findDay = (shop: Shop, user: User, type: number, day = dayText()) =>
  daysOf(shop, user, type).find((one) => one.day === day)

/** So many clock-ins altogether, mornings or nights in a row, or new friends bring a repair card. */
export const EVERY = { total: 10, row: 7, friends: 2 }

export const addDay = (
  shop: Shop,
  user: User,
  look: Look,
  { type = typeNow(), time, day = dayText(time) }: Partial<ClockIn>,
) => {
  const all = clockIns(shop)
  const earned = () =>
    Math.floor(daysOf(shop, user).length / EVERY.total) + Math.floor(streakOf(shop, user, type) / EVERY.row)
  const before = earned()
  all.push({ clock_id: all.length + 301, user_id: user.user_id, day, type, time, ...look })
  habitOf(shop, user).cards += Math.max(0, earned() - before)
  return all.at(-1)!
}

/** Somebody has begun because of a friend's invitation. */
export const countFriend = (shop: Shop, inviter: User, { user_id, avatarUrl }: Habit['invited'][number]) => {
  const habit = habitOf(shop, inviter)
  habit.invited.push({ user_id, avatarUrl })
  if (habit.invited.length % EVERY.friends === 0) habit.cards += 1
}

/** The last days without a break, up to yesterday or today. */
export const streakOf = (shop: Shop, user: User, type: number) => {
  let at = now()
  if (!findDay(shop, user, type, dayText(at))) at -= DAY
  let days = 0
  for (; findDay(shop, user, type, dayText(at)); at -= DAY) days += 1
  return days
}

/** The latest of the past two weeks' days that was left out. */
export const missedDay = (shop: Shop, user: User, type: number) =>
  Array.from({ length: 14 }, (_, back) => dayText(now() - (back + 1) * DAY)).find(
    (day) => !findDay(shop, user, type, day),
  )

/** Hills under an evening or a morning sky, dark enough for white words. */
const landscape = (hue: number, place: number) => {
  const sun = { x: 180 + ((place * 137) % 420), y: 170 + ((place * 61) % 160) }
  const hills = [0, 1, 2, 3].map((row) => {
    const [y, swing] = [400 + row * 85, 50 + ((place * 29 + row * 47) % 70)]
    const color = `hsl(${(hue + 20 + row * 8) % 360} 38% ${38 - row * 8}%)`
    return `<path fill="${color}" d="M0 ${y}Q190 ${y - swing * 2} 375 ${y}T750 ${y - swing}V750H0z"/>`
  })
  const sky = `<linearGradient id="s" x2="0" y2="1"><stop stop-color="hsl(${hue} 48% 34%)"/><stop offset=".6" stop-color="hsl(${(hue + 30) % 360} 66% 62%)"/></linearGradient>`
  const glow = [190, 120, 66].map(
    (r, ring) => `<circle cx="${sun.x}" cy="${sun.y}" r="${r}" opacity="${0.12 + ring * 0.2}"/>`,
  )
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="750">${sky}<rect width="750" height="750" fill="url(#s)"/><g fill="#fff1cf">${glow.join('')}</g>${hills.join('')}</svg>`
  return `data:image/svg+xml;base64,${Buffer.from(drawing).toString('base64')}`
}

const CATEGORIES = [
  { id: 1, type_name: '日出日落', hue: 345, count: 13 },
  { id: 2, type_name: '山水', hue: 190, count: 10 },
  { id: 3, type_name: '春天的茶园', hue: 95, count: 4 },
  { id: 4, type_name: '星空与夜色里的运河', hue: 235, count: 3 },
]

/** Pictures to put behind the words. */
export const library = CATEGORIES.flatMap(({ id, hue, count }) =>
  Array.from({ length: count }, (_, place) => ({
    file_id: id * 1000 + place,
    type_id: id,
    clock_img: [{ file_path: landscape((hue + place * 3) % 360, place) }],
  })),
)

export const categories = CATEGORIES.map(({ id, type_name }) => ({ id, type_name }))

export const sentences = [
  '早起的人，先看见西湖的第一缕光',
  '今天也要好好吃饭，好好睡觉',
  '把每个普通的日子，过成喜欢的样子',
  '慢一点没关系，只要你还在往前走，山就会一座一座地退到身后去',
  '六点半的片儿川，是给早起的奖励',
  '心里有光，哪里都是晴天',
  '你跑过的每一步，都算数',
  '风会记得每一朵花的香',
  '早睡是最便宜的补品',
  '愿你今天遇见的人都温柔',
  '生活明朗，万物可爱',
  '一日之计，在于一碗热粥',
  '今日宜：出门，晒太阳',
].map((clock_text, place) => ({ id: place + 1, clock_text }))

/** What today's clock-in looks like until somebody has chosen another picture. */
export const lookOfToday = (): Look => {
  const day = Math.floor(now() / DAY)
  const { file_id, clock_img } = library[day % 4]
  return { file_id, file_path: clock_img[0].file_path, clock_text: sentences[day % 3].clock_text }
}

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createBackend } from './backend'
import { joinMembers } from './records/membership'
import { otherSales } from './records/otherSales'
import { createUser, type User } from './records/user'
import { createShop, tokenOf } from './shop'

let shop = createShop()
let backend = createBackend(shop)
let [player] = shop.users

const send = (route: string, params: object = {}, user: User = player) =>
  backend(route, { isPost: true, params: { token: tokenOf(user), ...params } })
const ask = <Data>(...question: Parameters<typeof send>) => send(...question).data as Data

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-11-02T10:00:00+08:00') })
  shop = createShop()
  backend = createBackend(shop)
  player = shop.users[0]
})
afterEach(() => void vi.useRealTimers())

const makeFriends = (count: number) => {
  const friends = Array.from({ length: count }, (_, place) =>
    createUser({ mobile: String(13811110000 + place) }),
  )
  shop.users.push(...friends)
  return friends
}

interface Prizes {
  prize: { prize_title?: string; prize_num?: number }[]
}

test('whoever has the likes that a prize asks for wins it once, while there are any', () => {
  const contest = { praise_id: '1' }
  const left = () => ask<Prizes>('praise.Praise/detail', contest).prize.map(({ prize_num }) => prize_num)
  const won = () =>
    ask<Prizes>('praise.Praise/prizeDetail', contest).prize.map(({ prize_title }) => prize_title)
  send('praise.Praise/join', { ...contest, lat: '30.27', lng: '120.15' })
  const before = left()
  const like = (friend: User) =>
    send('praise.Praise/praise', { ...contest, referee_id: String(player.user_id) }, friend)
  const friends = makeFriends(21)
  friends.slice(0, 19).forEach(like)
  expect(won()).toEqual([])
  friends.slice(19).forEach(like)
  expect([won(), left()]).toEqual([['手冲咖啡体验课'], [before[0], before[1], before[2]! - 1]])
})

test('whoever pays for a lottery after its last place has gone has his money back', () => {
  const lottery = { luck_id: '32', pay_type: 'wechat' }
  const players = makeFriends(6)
  const orders = players.map((user) => ask<{ order_id: number }>('luck.luck/payCode', lottery, user))
  const tickets = players.map((user, place) => {
    const order_id = String(orders[place].order_id)
    for (const route of ['sample/paid', 'user.order/selfCheckOrder']) send(route, { order_id }, user)
    return otherSales(shop).find((sale) => String(sale.order_id) === order_id)!.returned ?? 0
  })
  expect(tickets).toEqual([0, 0, 0, 0, 0, 100])
})

test('the first three places win once a contest is over', () => {
  const contest = { praise_id: '2' }
  const { order_lists: ranking } = ask<{ order_lists: User[] }>('praise.Praise/joinUser', contest)
  const { data: winners } = ask<{ data: User[] }>('praise.Praise/hasPrizeUser', contest)
  const ids = [ranking.slice(0, 3), winners].map((all) => all.map(({ user_id }) => user_id))
  expect(ids[1]).toEqual(ids[0])
})

test('each friend who opens a lottery’s link brings his codes once; members get more, and a prize on top', () => {
  const lottery = { luck_id: '31' }
  const codes = () => ask<{ code: object[] }>('luck.luck/LuckDetail', lottery).code.length
  const [friend, other] = makeFriends(2)
  const open = (guest: User) =>
    send('luck.luck/shareLuck', { ...lottery, main_user_id: String(player.user_id) }, guest)
  send('luck.luck/EnjoyLuck', lottery)
  for (const guest of [friend, friend, friend, player]) open(guest)
  expect(codes()).toBe(2)
  joinMembers(shop, player.user_id, 1)
  open(other)
  expect(codes()).toBe(4)
  vi.setSystemTime(Date.now() + 3 * 86_400_000)
  const { prize: won } = ask<Prizes>('luck.luck/prizeDetail', { ...lottery, type: '1' })
  expect(won.map(({ prize_title }) => prize_title)).toContain('会员加赠：大堂吧下午茶')
  expect(ask('luck.luck/review', { luck_id: '35' })).toMatchObject({ periods: [] })
})

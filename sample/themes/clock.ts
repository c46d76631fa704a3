import { paint, type DrawnItem } from '../drawings.ts'
import { DAY, dayText, HOUR, now, timeText, today } from '../clock.ts'
import { picture } from '../pictures.ts'
import { currentGoods } from '../prices.ts'
import { qrCode } from '../qrCodes.ts'
import {
  addDay,
  categories,
  countFriend,
  daysOf,
  EVERY,
  findDay,
  habitOf,
  library,
  lookOfToday,
  missedDay,
  MORNING,
  NIGHT,
  sentences,
  streakOf,
  typeNow,
  type ClockIn,
  type Look,
} from '../records/clockIns.ts'
import { isOnSale } from '../records/goods.ts'
import { changePoints } from '../records/purse.ts'
import { menuEntry } from '../records/userMenu.ts'
import { Done, needUser, once, pageOf, Refusal, type Call, type Theme } from '../theme.ts'
import { uploadedData, UPLOADS } from './uploads.ts'

const HOURS = ['', '00:00-15:00', '15:00-24:00']
const POINTS_FOR_CARD = 500

const RULES = [
  '<ol><li>每天可签到一次，早打卡和晚打卡都算。</li><li>漏签的日子可用补签卡补上。</li>',
  `<li>早上或晚上连续打卡 ${EVERY.row} 天得 1 张补签卡。</li></ol>`,
].join('')

const RIVALS = [
  ['🧔', '运河边的老陈'],
  ['👩‍🦰', '每天早睡早起身体好的小陆同学'],
  ['👨‍🦳', '跑步去灵隐'],
  ['👧', '橙子不酸'],
  ['👦', '文三路吃货'],
  ['👵', '阿婆的早点摊'],
  ['👨', '木子'],
  ['👩‍🦱', '一只鹿'],
].map(([face, nickName], place) => ({
  user_id: 940 + place,
  nickName,
  avatarUrl: picture(face, { width: 120, height: 120, tone: place * 45 }),
}))

const WEEK = ['星期日', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六']
const weekdayOf = (day: string) => WEEK[new Date(`${day}T00:00:00Z`).getUTCDay()]

const ranking = ({ shop, ...call }: Call) => {
  const user = needUser(call)
  const type = Number(call.params.clock_type) || MORNING
  const isMorning = type === MORNING
  const day = dayText(now() - (isMorning ? 0 : DAY))
  const own = findDay(shop, user, type, day)?.time
  const { user_id, nickName, avatarUrl } = user
  const rows = RIVALS.map((rival, place) => ({
    ...rival,
    clock_time: timeText(today(isMorning ? 5 : 21, 8) + place * 1170).slice(11),
  }))
  if (own) rows.push({ user_id, nickName, avatarUrl, clock_time: timeText(own).slice(11) })
  const list = rows.sort((one, other) => one.clock_time.localeCompare(other.clock_time))
  const place = list.findIndex((one) => one.user_id === user_id)
  return {
    list,
    user: {
      user_id,
      nickName,
      avatarUrl,
      Ranking: place + 1 || '未上榜',
      clock_time: list[place]?.clock_time ?? '',
    },
  }
}

const ownClockIn = (call: Call) => {
  const user = needUser(call)
  const own = daysOf(call.shop, user)
  const found = own.find(({ clock_id: id }) => id === Number(call.params.clock_id)) ?? own.at(-1)
  if (!found) throw new Refusal('请先打卡')
  return { user, found }
}

/** Where this person invites others to clock in. */
const linkOf = (call: Call) =>
  `${call.origin ?? ''}/#/pages/subPages/clock/index?referee_id=${needUser(call).user_id}`

/** The words and pictures that a day's poster shows. */
const posterOf = (call: Call) => {
  const { user, found } = ownClockIn(call)
  const isMorning = found.type === MORNING
  return {
    avatarUrl: user.avatarUrl,
    one: isMorning ? '早起打卡' : '早睡打卡',
    two: `第${daysOf(call.shop, user, found.type).length}天`,
    three: '打卡时间',
    four: found.time ? timeText(found.time).slice(11, 16) : '补卡',
    five: `已连续 ${streakOf(call.shop, user, found.type)} 天`,
    week: weekdayOf(found.day),
    clock_date: found.day.replaceAll('-', '.'),
    qr: qrCode(linkOf(call)),
    scan_code: '扫码一起打卡',
    img: found.file_path,
    file_id: found.file_id,
    clock_text: found.clock_text,
  }
}

/** The picture of this file, from the library or from somebody's phone. */
const pathOf = (id: string, origin = '') =>
  library.find(({ file_id }) => file_id === Number(id))?.clock_img[0].file_path ?? `${origin}${UPLOADS}${id}`

const putPicture = (look: Look, id: string, origin?: string) => {
  look.file_id = Number(id)
  look.file_path = pathOf(id, origin)
}

const paintsOf = (call: Call, color = '#FFFFFF'): DrawnItem[] => {
  const poster = posterOf(call)
  const text = (words: string, x: number, y: number, fontSize: number, more = {}): DrawnItem => ({
    type: 'text',
    text: words,
    x,
    y,
    fontSize,
    color,
    ...more,
  })
  const image = (url: string, x: number, y: number, size: number, more = {}): DrawnItem => ({
    type: 'image',
    url,
    x,
    y,
    width: size,
    height: size,
    ...more,
  })
  return [
    image(poster.img, 0, 0, 375),
    image(poster.avatarUrl, 15, 15, 50, { isCircular: true, radius: 25 }),
    text(poster.one, 15, 86, 14),
    text(poster.two, 15, 105, 27, { fontWeight: 600 }),
    text(poster.three, 15, 156, 14),
    text(poster.four, 15, 175, 27, { fontWeight: 600 }),
    text(poster.five, 15, 209, 10),
    text(poster.clock_text, 15, 245, 14, { maxWidth: 224, maxLine: 4, lineHeight: 21 }),
    text(poster.week, 318, 15, 14),
    text(poster.clock_date, 290, 35, 14),
    text(poster.scan_code, 285, 255, 10),
    image(poster.qr, 275, 275, 80),
  ]
}

const drawClockPoster = (call: Call) => {
  const { found } = ownClockIn(call)
  const { file_id, clock_text, color } = call.params
  if (clock_text) found.clock_text = clock_text
  if (file_id) putPicture(found, file_id, call.origin)
  return { width: 375, height: 375, children: [{ x: 0, y: 0, children: paintsOf(call, color) }] }
}

const paintedPoster = (call: Call, { clock_id }: ClockIn) => {
  const ofDay = { ...call, params: { clock_id: String(clock_id) } }
  return paint(375, 375, paintsOf(ofDay), (url) => uploadedData(call.shop, url))
}

const clockIn = (call: Call) => {
  const { shop, params, origin } = call
  const user = needUser(call)
  if (findDay(shop, user, typeNow())) throw new Refusal('您今天已经打过卡了')
  const look = lookOfToday()
  if (params.clock_text) look.clock_text = params.clock_text
  if (params.file_id) putPicture(look, params.file_id, origin)
  const inviter = shop.users.find(({ user_id: id }) => String(id) === params.referee_id)
  if (inviter && inviter !== user && !daysOf(shop, user).length) countFriend(shop, inviter, user)
  addDay(shop, user, look, { time: now() })
  return new Done('打卡成功')
}

/** The past ten days, today and the three to come. */
const calendar = (call: Call) => {
  const { shop } = call
  const user = needUser(call)
  const isSigned = (day: string) => daysOf(shop, user).some((one) => one.day === day)
  const clock_list = Array.from({ length: 14 }, (_, place) => {
    const day = dayText(now() + (place - 10) * DAY)
    const is_clock = isSigned(day) ? 1 : place < 10 ? 2 : 0
    return {
      name: `第${place + 1}天`,
      date: day.slice(5).replace('-', '.'),
      is_clock,
      is_today: place === 10,
    }
  })
  return { clock_list, is_clock: isSigned(dayText()), remark: RULES }
}

const remindKeys = [
  'is_morning_remind',
  'morning_remind_time',
  'is_night_remind',
  'night_remind_time',
] as const

/** Clocking in every morning and night: its posters, ranking, reminders and repair cards. */
export default {
  routes: {
    'clock.Clock/getClockInfo': (call) => {
      const type = typeNow()
      const found: ClockIn | undefined = findDay(call.shop, needUser(call), type)
      const { file_id, file_path, clock_text } = found ?? lookOfToday()
      const clock_img = found ? paintedPoster(call, found) : file_path
      return {
        clock_id: found?.clock_id ?? null,
        img: { clock_img: [{ file_id, file_path: clock_img }] },
        clock_img,
        clock_text,
        clock_type: type,
        clock_time: HOURS[type],
      }
    },
    'clock.Clock/getClockAd': () => [
      {
        id: 1,
        path: 'pages/subPages/couponCenter/index',
        ad_img: [
          {
            file_path: picture('🥣', {
              width: 690,
              height: 200,
              tone: 30,
              text: '早起领早餐券',
              banner: true,
            }),
          },
        ],
      },
    ],
    'clock.Clock/getClockGoodsList': ({ shop, params }) =>
      pageOf(
        // The app takes the first image itself here.
        shop.goods
          .filter(isOnSale)
          .slice(0, 23)
          .map((one) => ({ ...currentGoods(one), goods_image: undefined })),
        params,
      ),
    'clock.Clock/userClock': clockIn,
    'clock.Clock/getRankingList': ranking,
    'clock.Clock/getClockInvitePoster': (call) => {
      const text = `${needUser(call).nickName}邀你一起早起`
      return picture('🌅', { width: 750, height: 1200, text, code: linkOf(call) })
    },
    'clock.Clock/clockUserInfo': (call) => {
      const user = needUser(call)
      const { avatarUrl, nickName } = user
      const countOf = (type: number) => daysOf(call.shop, user, type).length
      const count = new Set(daysOf(call.shop, user).map(({ day }) => day)).size
      return { avatarUrl, nickName, m_count: countOf(MORNING), n_count: countOf(NIGHT), count }
    },
    'clock.Clock/clockList': calendar,
    'clock.Clock/getUserClockRemind': (call) => ({ ...habitOf(call.shop, needUser(call)).remind }),
    'clock.Clock/editUserClockRemind': (call) => {
      const { remind } = habitOf(call.shop, needUser(call))
      // They come back as texts.
      for (const key of remindKeys) remind[key] = call.params[key] ?? ''
      return new Done('设置成功')
    },
    'clock.Clock/getAssemblyClockInfo': posterOf,
    'clock.Clock/getClockTypeAll': () => categories,
    'clock.Clock/getClockTextPage': ({ params }) => pageOf(sentences, params),
    'clock.Clock/getClockImgPage': ({ params }) =>
      pageOf(
        library.filter(({ type_id }) => !params.id || type_id === Number(params.id)),
        params,
      ),
    'clock.Clock/newClockImg': drawClockPoster,
    'clock.Clock/repairClockInfo': (call) => {
      const { shop } = call
      const user = needUser(call)
      const { cards, invited } = habitOf(shop, user)
      const total = daysOf(shop, user).length
      const [morning, night] = [streakOf(shop, user, MORNING), streakOf(shop, user, NIGHT)]
      return {
        card_num: cards,
        continuity_morning_day: morning,
        continuity_night_day: night,
        invite_open: 1,
        invite_num: EVERY.friends,
        inviteing: invited.length,
        invite_num_progress: invited.length % EVERY.friends,
        cumulative: EVERY.total,
        cumulative_clock_num: EVERY.total,
        cumulative_clock_progress: total % EVERY.total,
        continuity_m: EVERY.row,
        continuity_m_clock_num: EVERY.row,
        continuity_m_clock_progress: morning % EVERY.row,
        continuity_n: EVERY.row,
        continuity_n_clock_num: EVERY.row,
        continuity_n_clock_progress: night % EVERY.row,
        integral: `${POINTS_FOR_CARD}`,
        user_integral: user.integral,
      }
    },
    'clock.Clock/seeInviteUser': (call) =>
      habitOf(call.shop, needUser(call)).invited.map(({ user_id: id, avatarUrl }) => ({ id, avatarUrl })),
    'clock.Clock/repairClock': (call) => {
      const { shop } = call
      const user = needUser(call)
      const habit = habitOf(shop, user)
      const type = Number(call.params.clock_type)
      if (habit.cards < 1) throw new Refusal('补签卡数量不足')
      const day = missedDay(shop, user, type)
      if (!day) throw new Refusal('最近没有漏打卡的日子')
      habit.cards -= 1
      addDay(shop, user, lookOfToday(), { type, day })
      return new Done('补卡成功')
    },
    'clock.Clock/integralExchange': once((call) => {
      const user = needUser(call)
      changePoints(call.shop, user, -POINTS_FOR_CARD, '兑换补签卡')
      habitOf(call.shop, user).cards += 1
      return new Done('兑换成功')
    }),
  },
  compose(shop) {
    shop.userMenu.push(
      menuEntry(34, 'clock', '⏰', '早起打卡', 'pages/subPages/clock/index'),
      menuEntry(35, 'clockCalendar', '🗓️', '签到活动', 'pages/subPages/clock/calendar'),
    )
  },
  /** The shopper has been at it for two weeks and has missed some days. */
  history(shop) {
    const [user] = shop.users
    for (let back = 13; back > 0; back -= 1) {
      const time = today(6, 12 + back * 3) - back * DAY
      if (back % 6) addDay(shop, user, lookOfToday(), { type: MORNING, time })
      if (back % 4) addDay(shop, user, lookOfToday(), { type: NIGHT, time: time + 16 * HOUR })
    }
    for (const friend of RIVALS.slice(3, 6)) countFriend(shop, user, friend)
    habitOf(shop, user).remind = {
      is_morning_remind: '1',
      morning_remind_time: '06:30',
      is_night_remind: '0',
      night_remind_time: '22:00',
    }
  },
} satisfies Theme

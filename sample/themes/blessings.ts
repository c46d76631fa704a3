/*
 * Serves the campaigns in which users draw cards, pass spare ones on and win a prize with a full
 * set. A request finds its campaign by blessing_id, then works on the campaign and on one user's
 * hand; the records do the drawing, wrapping and taking. The detail request is more than a read:
 * it counts the look, passes on the referee and remembers who has seen a campaign for followers.
 * The setup fills in the winners, which the lists, the ticker and the prize counts read.
 */
import { minuteText, now, today } from '../clock.ts'
import { picture } from '../pictures.ts'
import { qrCode } from '../qrCodes.ts'
import {
  blessings,
  campaignOf,
  countHelp,
  drawCard,
  handOf,
  joinedBy,
  PRIZE,
  takeCard,
  wonBy,
  wrapCard,
  type Campaign,
} from '../records/blessings.ts'
import { chip, goodsBeside, hubTabs, sponsorsOf } from '../records/campaigns.ts'
import { FRIENDS } from '../records/friends.ts'
import { wonPrize } from '../records/prizes.ts'
import { needUser, pageOf, themeMemory, type Call, type Theme } from '../theme.ts'

/** A card without its word, which the app writes on it. */
const art = (isHeld: boolean) => {
  // Red and gold for a card that is held, grays for one that is missing.
  const [from, to, line] = isHeld ? ['#ff6a4d', '#d81f2a', '#ffd98a'] : ['#d9dce1', '#b9bec6', '#eef0f3']
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="320"><defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>
<rect width="240" height="320" rx="24" fill="url(#g)"/><g fill="none" stroke="${line}" stroke-width="4"><rect x="14" y="14" width="212" height="292" rx="16"/>
<path d="M120 62l98 98-98 98-98-98z" fill="${line}" fill-opacity=".16"/><path d="M36 40q12-14 24 0t24 0M156 280q12-14 24 0t24 0"/></g></svg>`
  // Base64 keeps the # of the colours out of the address, where it would begin a fragment and cut
  // the picture off.
  return [{ file_path: `data:image/svg+xml;base64,${Buffer.from(svg).toString('base64')}` }]
}

/**
 * Both pictures are drawn once on loading and shared by all kinds of cards; the app picks one by
 * the count it gets.
 */
const COLOURED = art(true)
const GRAY = art(false)

const RULES = `1. 活动期间每人有 3 次抽卡机会，每邀请一位好友多 1 次。
2. 集齐五张不同的福卡，就能领取一份礼盒，先到先得。
3. 重复的福卡可以送给好友，每人最多送出 3 张。
4. 礼盒请在 30 天内到店领取。`

/** Who has been shown the account: the sample takes him for a follower from then on. */
const shown = themeMemory(() => new Set<number | undefined>())

const find = ({ shop, params }: Call) => campaignOf(shop, params.blessing_id)

const banner = ({ motif }: Campaign) => picture(motif, { width: 750, height: 420, banner: true })

/**
 * Asking changes the answer: for a campaign for followers, the first call says false and records
 * the user, the next says true. So call it once per request. The set belongs to the shop, not to a
 * campaign, and guests share the single entry undefined.
 */
const isFollower = ({ shop, user }: Call, { isForFollowers }: Campaign) => {
  const followers = shown(shop)
  // Must be read before the add below, or the first visit would already count as following.
  const hasBeenShown = followers.has(user?.user_id)
  if (isForFollowers) followers.add(user?.user_id)
  return !isForFollowers || hasBeenShown
}

const detail = (call: Call) => {
  const campaign = find(call)
  const { shop, user, params } = call
  const { blessing_id, title, start_time, end_time, kinds, prize, winners } = campaign
  // Without a referee_id this passes NaN, as Number(undefined) gives.
  countHelp(campaign, user, Number(params.referee_id))
  // Raised before the reply is built, so the visitor sees his own look counted.
  campaign.looks += 1
  const hand = handOf(campaign, user?.user_id)
  // The end itself already counts as over, which agrees with the test in hubItem.
  const isOver = end_time <= now()
  // May be undefined; the prize then goes out without a merchant's name and with no stores.
  const provider = shop.businesses.find(({ id }) => id === prize.bus_id)
  return {
    blessing_id,
    title,
    start_time,
    end_time,
    status: isOver ? 3 : 2,
    blessing_img: banner(campaign),
    blessing_music: '/sample/sound.wav',
    background_color: '#fff1e6',
    look_num: campaign.looks,
    forward_num: campaign.forwards,
    join_user_num: joinedBy(campaign),
    // Nobody draws any more once it is over.
    user_status: hand.hasWon ? 1 : isOver ? 3 : 2,
    is_win_user_draw: hand.hasWon ? 2 : 1,
    user_open_num: hand.draws,
    is_subscribe: campaign.isForFollowers ? 1 : 0,
    have_in_wechat: isFollower(call, campaign) ? 1 : 2,
    font: kinds.map(([name, description], kind) => ({
      id: 900 + kind,
      font_index: kind + 1,
      name,
      description,
      num: hand.cards[kind],
      colours_img: COLOURED,
      gray_img: GRAY,
    })),
    setting: {
      type: 1,
      template: 1,
      font_color: '#fff6da',
      font_color_no: '#6b7079',
      is_give: 1,
      share_title: '送你一张【{$font_name}】卡',
      share_description: '{$font_name}：{$font_description}',
    },
    send_number: hand.gives,
    prize: [
      {
        title: prize.title,
        image: picture(prize.motif),
        bus_name: provider?.name,
        prize_num: prize.num,
        prize_get_num: winners.length,
        store_ids: provider?.store ?? '',
      },
    ],
    prize_price: prize.price,
    goods: goodsBeside(shop),
    community: [
      {
        headimg: [{ file_path: qrCode('fuka-group') }],
        title: '福卡交换群',
        des: '缺哪张，来群里换',
        community_type: 1,
      },
    ],
    content: `<p>${prize.about}</p>`,
    blessing_rule: RULES,
  }
}

const hubItem = (call: Call, campaign: Campaign) => {
  const { blessing_id: id, title, end_time: end, prize, winners } = campaign
  // A win takes the place of the open or over chip, also while the campaign still runs.
  const hasWon = wonBy(call.shop, campaign, call.user?.user_id)
  const state = end > now() ? chip('进行中', 'open') : chip('已结束', 'over')
  return {
    to_path: `pages/subPages/blessBag/index?blessing_id=${id}`,
    type: 3,
    cover: picture(campaign.motif),
    title,
    price: prize.price,
    sub_title: '集齐福卡就领奖',
    num: winners.length ? `${winners.length}人已集齐` : '',
    stores: sponsorsOf(call, [prize.bus_id]),
    status_text: hasWon ? [chip('已中奖', 'won')] : [state],
  }
}

/** Cards that are drawn, given away and collected. */
export default {
  routes: {
    'blessing.blessing/detail': detail,
    'blessing.blessing/barrage': (call) =>
      find(call).winners.map(({ nickName }) => `${nickName} 集齐了全部福卡`),
    'blessing.blessing/hasPrizeUser': (call) => {
      const { winners, end_time } = find(call)
      // The least of the three, so that no winner is dated in the future or after the end.
      const last = Math.min(now(), today(9), end_time)
      // Times are derived from the place in the list: the first winner gets last, the third last -
      // 10800. All rows are built before paging, so a second page carries on where the first
      // stopped.
      const rows = winners.map((winner, place) => ({
        ...winner,
        create_time: minuteText(last - place * 5400),
      }))
      return pageOf(rows, call.params)
    },
    'blessing.blessing/join': (call) => drawCard(call.shop, find(call), needUser(call)),
    'blessing.blessing/userFontCount': (call) => {
      const { cards } = handOf(find(call), needUser(call).user_id)
      // font_index counts from 1 and the cards from 0: '3' reads cards[2]. A missing or unknown
      // index finds nothing and gives 0.
      return { count: cards[Number(call.params.font_index) - 1] ?? 0 }
    },
    'blessing.blessing/forward': (call) => wrapCard(find(call), needUser(call), call.params.font_index),
    'blessing.blessing/shareFont': (call) => {
      const { log_id, font_index } = call.params
      return takeCard(call.shop, find(call), needUser(call), log_id, font_index)
    },
    'blessing.blessing/lists': (call) =>
      pageOf(
        blessings(call.shop).map((campaign) => hubItem(call, campaign)),
        call.params,
      ),
    'blessing.blessing/blessingDetail': (call) => {
      const { user_id } = needUser(call)
      const campaign = find(call)
      const { title, blessing_id, prize } = campaign
      // Without a win this is falsy, and the prize list below stays empty.
      const won = wonBy(call.shop, campaign, user_id)
      return {
        detail: { cover: banner(campaign), tips: '集福', title, price: prize.price },
        prize: won ? [wonPrize(won, { l: blessing_id, k: PRIZE, j: user_id })] : [],
      }
    },
  },
  compose(shop) {
    // Needs at least two campaigns in the records; with fewer, setting the winners below would
    // throw.
    const [spring, autumn] = blessings(shop)
    // Copies just the name and the picture, because hasPrizeUser spreads each winner into its
    // reply.
    const people = FRIENDS.map(({ nickName, avatarUrl }) => ({ nickName, avatarUrl }))
    // The two slices overlap: friends at places 4 to 6 win in both campaigns.
    spring.winners = people.slice(0, 7)
    autumn.winners = people.slice(4, 9)
    shop.homeIcons.push({
      sort: 34,
      title: '集福卡',
      motif: '🧧',
      tone: 5,
      route: `pages/subPages/blessBag/index?blessing_id=${spring.blessing_id}`,
    })
    // The hub sorts its tabs by sort, so the order in which themes add them does not matter.
    hubTabs(shop).push({ key: 'blessing', value: '集福', api: 'blessing.blessing/lists', sort: 3 })
  },
  /** The shopper lacks one card, and the draw after the next brings it. */
  history(shop) {
    const hand = handOf(blessings(shop)[0], shop.users[0].user_id)
    // One count per kind, in the order of kinds: three of the first, none of the last.
    hand.cards = [3, 1, 1, 1, 0]
    hand.drawn = 5
    // Leaves one draw to spare after the two that are needed.
    hand.draws = 3
  },
} satisfies Theme

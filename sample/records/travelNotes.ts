import { DAY, HOUR, minuteText, now } from '../clock.ts'
import { motifsOf } from '../motifs.ts'
import { picture } from '../pictures.ts'
import { themeMemory } from '../theme.ts'
import type { Article } from './articles.ts'
import type { User } from './user.ts'

/** A travel note of the friend circle. */
export interface TravelNote {
  article_id: number
  title: string
  author: string
  cover: string
  cover_image: { file_id: number; file_path: string }[]
  videoUrl: string
  /** HTML. */
  content: string
  read_count: number
  share_count: number
  zan_count: number
  update_time: string
  /** The scenic spot that it tells of, 0 for none. */
  attraction_id: number
  /** When it was sent in, in Unix seconds. */
  at: number
}

/** Title, author, motif, the spot, and whether there is a film. */
const WRITTEN: [title: string, author: string, motif: string, spot: number, hasFilm?: boolean][] = [
  ['冬天的断桥，六点半只有我和一只猫', '西溪散步的人', '🌉🐱', 1],
  ['坐摇橹船看三潭印月', '小鹿', '🚣🏯', 1, true],
  ['西湖一日：从苏堤走到灵隐，只花了 38 块，附路线、厕所和能坐下来歇脚的地方', '慢慢走', '🥾🌸', 1],
  ['湿地里的柿子红了', '林间', '🌾🍊', 2],
  ['芦花白了，西溪的船慢下来', '山茶', '🌾⛵', 2],
  ['千岛湖骑了一圈，腿不是自己的', '湖滨夜跑团', '🚴🏞️', 3],
  ['乌镇的早茶', '阿芷', '🏮🫖', 4],
  ['带爸妈去安吉看竹海', '豆豆妈', '🎋🚡', 5],
]

/** What the first ones tell, between "|" the paragraphs. */
const TOLD = [
  '天还没全亮，湖面上一层薄雾，桥头只有我和一只橘猫。它蹲在石墩上等人，我分了它半个茶叶蛋。|想拍空着的断桥，六点四十前要到。七点一过，第一班游客就上桥了。',
  '船工不用马达，一支橹摇到湖心，四周只剩水声。|傍晚五点那一班最好，太阳正落在雷峰塔后面。',
  '早上从苏堤南口进，走到北山街吃碗片儿川，下午坐公交上灵隐。|门票、午饭、车费加起来 38 块。要歇脚，苏堤六座桥边都有石凳。',
  '柿子树在深潭口那边，红得很低，伸手就能碰到，但请留给鸟吃。',
  '芦花一白，摇橹船就不赶了。船娘说，这个月她只唱慢的歌。',
  '环湖一圈，租车点中午会关，记得先充好电。|最陡的坡在第三段，推着走也不丢人。',
  '六点的西栅只有本地人。一壶早茶，两碟点心，河对面在晾蓝印花布。',
  '我妈在竹林里走了两个小时，一次也没喊累。|缆车上山，走路下来，老人刚刚好。',
]

const DAILY = '从湖滨一公园走到断桥，来回五十分钟。早点出门，人少，光也好。'

/** Paragraphs, and in their midst what the cover shows besides. */
const toText = (text: string, motif: string) => {
  const [, other] = motifsOf(motif)
  const [first, ...more] = text.split('|').map((paragraph) => `<p>${paragraph}</p>`)
  const image = other ? `<img src="${picture(other, { width: 750, height: 562 })}">` : ''
  return [first, image, ...more].join('')
}

export const createNote = (given: Partial<TravelNote> & { article_id: number }): TravelNote => ({
  title: '',
  author: '',
  cover: '',
  cover_image: [],
  videoUrl: '',
  content: '',
  read_count: 0,
  share_count: 0,
  zan_count: 0,
  update_time: minuteText(),
  attraction_id: 0,
  at: 0,
  ...given,
})

/** The newest first. */
export const travelNotes = themeMemory((): TravelNote[] =>
  [...WRITTEN, ...Array.from({ length: 20 }, (_, days) => diary(20 - days))].map(
    ([title, author, motif, attraction_id, hasFilm], index) => {
      const file_path = motif && picture(motif, { width: 750, height: 562 })
      return createNote({
        article_id: index + 1,
        title,
        author,
        attraction_id,
        cover: file_path,
        cover_image: file_path ? [{ file_id: 8000 + index, file_path }] : [],
        videoUrl: hasFilm ? '/sample/video.mp4' : '',
        content: toText(TOLD[index] ?? DAILY, motif),
        read_count: (index * 373 + 61) % 2400,
        share_count: (index * 17) % 60,
        zan_count: (index * 29) % 210,
        update_time: minuteText(now() - (index + 0.4) * DAY),
      })
    },
  ),
)

const MOTIFS = ['🌅', '🌸', '🚶', '🍃', '⛵']

const diary = (day: number): (typeof WRITTEN)[number] => [
  `湖边散步第 ${day} 天`,
  '湖滨路的老顾',
  MOTIFS[day % MOTIFS.length],
  1,
]

/** Whoever likes which note: "user note". */
export const likes = themeMemory(() => new Set<string>())

export interface NoteComment {
  id: number
  article_id: number
  avatar: string
  nickname: string
  mobile: string
  content: string
  update_time: string
  /** When it was sent in, in Unix seconds. */
  at: number
}

let nextComment = 1

export const createComment = (
  given: Pick<NoteComment, 'article_id' | 'content' | 'at'>,
  { avatarUrl: avatar, nickName: nickname, mobile }: Pick<User, 'avatarUrl' | 'nickName' | 'mobile'>,
): NoteComment => ({
  id: nextComment++,
  avatar,
  nickname,
  mobile: mobile.replace(/(?<=^\d{3})\d{4}/, '****'),
  update_time: minuteText(given.at),
  ...given,
})

const WORDS: [reader: string, words: string][] = [
  ['阿芷', '照片拍得真好，周末就去。'],
  ['慢慢走', '请问停车方便吗？上次去找了半小时。'],
  ['湖滨夜跑团的副队长兼摄影师兼司机', '哈哈，那只猫我也见过，它每天早上都在桥头等人，喂过一次就认得你了。'],
  ['小鹿', '收藏了，谢谢分享！'],
  ['豆豆妈', '六点半？我家孩子七点都叫不醒。'],
  ['山茶', '断桥人少的样子太难得了。'],
  ['文三路吃货', '看完顺路去吃碗片儿川，完美。'],
  ['林间', '下雪那天也请再拍一次。'],
  ['钱塘江的风', '猫叫桥桥，卖早点的阿姨起的名字。'],
  ['九溪', '从北山街走过去大概十分钟。'],
  ['三分糖', '今天照着走了一遍，真的只有我和猫。'],
  ['青柠', '封面能做壁纸吗？好喜欢。'],
  ['晓风', '住了十年，还没见过这个时候的断桥。'],
]

const FACES = ['👧', '👵', '👨', '👩', '👱', '🧔', '👴']

/** The first note is the one that people talk about. The newest first. */
export const comments = themeMemory(() =>
  WORDS.map(([nickName, content], place) =>
    createComment(
      { article_id: 1, content, at: now() - (place + 0.3) * 0.7 * HOUR },
      {
        avatarUrl: place % 4 ? picture(FACES[place % FACES.length], { tone: place * 40 }) : '',
        nickName,
        mobile: `1380000${1000 + place * 37}`,
      },
    ),
  ),
)

/** What the operator tells, with the title, author and motif of each. */
const STORIES: [title: string, author: string, motif: string, hasFilm?: boolean][] = [
  ['一碗片儿川的二十四小时', '拾光编辑部', '🍜'],
  ['湖上的船工：他划了三十年，没看过一次完整的日落', '', '🛶🌅', true],
  ['西湖边还能安静喝茶的七个地方', '茶客老周', '🍵🌿'],
  ['冬至，去老街买一只汤圆', '拾光编辑部', '🥣'],
  ['凌晨四点的花市', '拾光编辑部', '💐'],
  ['一只碗在窑里待了两天', '陶艺师阿宽', '🏺'],
  ['龙井村的最后一锅手炒茶', '茶客老周', '🍃'],
  ['运河上的夜班船', '', '🚢🌙'],
  ['剪了三十年头发的人，怎样看流行', '拾光编辑部', '💇'],
  ['带孩子认识十种湿地的鸟', '豆豆妈', '🦆🌾'],
  ['菜场里的早餐地图', '文三路吃货', '🥟'],
  ['山核桃从树上到罐子里', '拾光编辑部', '🌰'],
  ['雨天的六个去处', '拾光编辑部', '☔'],
  ['骑车环湖，哪一段最好看', '湖滨夜跑团', '🚴🏞️'],
  ['修钟表的老沈收了第一个徒弟', '', '🕰️'],
  ['桂花落完以后，糖桂花才开始', '拾光编辑部', '🌼'],
  ['在羽毛球馆遇见的五种人', '小陆', '🏸'],
  ['安吉的雪，比天气预报早到一天', '慢慢走', '❄️🎋'],
  ['一封从旧书店寄来的信', '拾光编辑部', '📮'],
  ['老底子的年夜饭有几道菜', '徐大厨', '🍲'],
  ['城西最后一家胶卷冲印店', '', '📷'],
  ['给第一次来杭州的朋友', '拾光编辑部', '🌉'],
]

export const featuredArticles = themeMemory((): Article[] =>
  STORIES.map(([title, author, motif, hasFilm], index) => {
    const file_path = picture(motif, { width: 750, height: 420 })
    return {
      id: 9001 + index,
      title,
      author,
      cover: file_path,
      cover_image: [{ file_path }],
      videoUrl: hasFilm ? '/sample/video.mp4' : '',
      content: `${toText('这座城市的故事，大多发生在清晨。我们跟着走了一整天，一路听，一路记。', motif)}<p>如果你也有想讲的故事，欢迎发到 <b>e友圈</b>。</p>`,
      update_time: minuteText(now() - (index * 3 + 1) * DAY),
    }
  }),
)

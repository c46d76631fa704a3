import { DAY, minuteText, now } from '../clock.ts'
import { picture } from '../pictures.ts'
import { themeMemory } from '../theme.ts'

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
}

/** Title, author, motif, the spot, and whether there is a film. */
const WRITTEN: [title: string, author: string, motif: string, spot: number, hasFilm?: boolean][] = [
  ['冬天的断桥，六点半只有我和一只猫', '西溪散步的人', '🌉🐱', 1],
  ['坐摇橹船看三潭印月', '小鹿', '🚣🏯', 1, true],
  ['西湖一日：从苏堤走到灵隐，只花了 38 块，附路线、厕所和能坐下来歇脚的地方', '慢慢走', '🥾🌸', 1],
  ['湿地里的柿子红了', '林间', '🌾🍊', 2],
  ['', '', '', 2],
  ['千岛湖骑了一圈，腿不是自己的', '湖滨夜跑团', '🚴🏞️', 3],
  ['乌镇的早茶', '阿芷', '🏮🫖', 4],
  ['带爸妈去安吉看竹海', '豆豆妈', '🎋👵', 5],
]

export const createNote = (given: Partial<TravelNote> & { article_id: number }): TravelNote => ({
  ...{ title: '', author: '', cover: '', cover_image: [], videoUrl: '', content: '' },
  ...{ read_count: 0, share_count: 0, zan_count: 0, update_time: minuteText(), attraction_id: 0 },
  ...given,
})

/** The newest first. */
export const travelNotes = themeMemory((): TravelNote[] =>
  [...WRITTEN, ...Array.from({ length: 20 }, (_, day) => diary(day + 1))].map(
    ([title, author, motif, attraction_id, hasFilm], index) => {
      const file_path = motif && picture(motif, { width: 750, height: 562 })
      return createNote({
        ...{ article_id: index + 1, title, author, attraction_id, cover: file_path },
        cover_image: file_path ? [{ file_id: 8000 + index, file_path }] : [],
        videoUrl: hasFilm ? '/sample/video.mp4' : '',
        content: `<p>${title}。</p><p>早点出门，人少，光也好。</p>${file_path && `<img src="${file_path}">`}`,
        ...{
          read_count: (index * 373 + 61) % 2400,
          share_count: (index * 17) % 60,
          zan_count: (index * 29) % 210,
        },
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

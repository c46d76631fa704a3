/*
 * Lets people publish travel notes, count readings, shares and likes, and comment. Notes and
 * comments carry the time at which they were made, and the lists leave them out until the review
 * delay has passed. New ones go to the front of their memory, so lists show the latest first.
 * Likes are a set of marks made of user and note, written by the counting route and read by the
 * detail page.
 */
import { minuteText, now } from '../clock.ts'
import { articles } from '../records/articles.ts'
import {
  comments,
  createComment,
  createNote,
  featuredArticles,
  likes,
  travelNotes,
  type TravelNote,
} from '../records/travelNotes.ts'
import { menuEntry } from '../records/userMenu.ts'
import { needUser, pageOf, Refusal, type Call, type Theme } from '../theme.ts'
import { memory as uploads, UPLOADS } from './uploads.ts'

/** The operator reads everything before others do; here that takes some seconds. */
const REVIEW = 5

/**
 * Approval is worked out from the clock at each request, so nothing has to be marked or scheduled.
 * Something made at 100 is listed from 105 on.
 */
const isApproved = ({ at }: { at: number }) => at + REVIEW <= now()

/**
 * Called before anything is counted or stored, so a request for a note that does not exist changes
 * nothing.
 */
const find = ({ shop, params }: Call) => {
  const note = travelNotes(shop).find(({ article_id: id }) => String(id) === params.article_id)
  if (!note) throw new Refusal('游记不存在或已被删除', 2)
  return note
}

const sheetOf = <Row>(rows: Row[], { list_rows: listRow, ...params }: Record<string, string>) =>
  pageOf(rows, { ...params, listRow })

/**
 * Maps the record_type that a page sends to the counter it raises.
 */
const COUNTS = { read: 'read_count', share: 'share_count', zan: 'zan_count' } as const

/**
 * Drops the text and the number of likes from list rows; the detail page sends the note whole.
 */
const summary = ({ content: _, zan_count: __, ...note }: TravelNote) => note

/** Travel notes that people write for each other, and the operator's own stories. */
export default {
  routes: {
    'article/list': ({ shop, params }) => {
      const { attraction_id: spot } = params
      const rows = travelNotes(shop).filter((note) => !spot || String(note.attraction_id) === spot)
      return sheetOf(rows.filter(isApproved).map(summary), params)
    },
    'article/detail': (call) => {
      const note = find(call)
      // The mark must be written exactly as in article/record. For a visitor it starts with
      // "undefined", which matches nothing, because marks are stored for known users only.
      return { ...note, is_zan: likes(call.shop).has(`${call.user?.user_id} ${note.article_id}`) ? 1 : 0 }
    },
    'article/comments': ({ shop, params }) => {
      const rows = comments(shop).filter(({ article_id: id }) => String(id) === params.article_id)
      return sheetOf(rows.filter(isApproved), params)
    },
    /** A visitor's reading counts too. */
    'article/record': (call) => {
      const kind = call.params.record_type as keyof typeof COUNTS
      const note = find(call)
      // Only likes need a user and count once per person. A second like returns before the counter
      // is reached, without an error; readings and shares are added each time.
      if (kind === 'zan') {
        const mark = `${needUser(call).user_id} ${note.article_id}`
        if (likes(call.shop).has(mark)) return null
        likes(call.shop).add(mark)
      }
      note[COUNTS[kind]] += 1
      return null
    },
    'article/add': (call) => {
      const { nickName: author } = needUser(call)
      const { title, cover, content = '' } = call.params
      // A cover is the number of an upload counted from 1, so cover 3 is files[2]. A missing or
      // unreadable cover becomes NaN, finds no file and is refused like a missing title.
      if (!title || !uploads(call.shop).files[Number(cover) - 1]) throw new Refusal('请填写标题并上传封面')
      const notes = travelNotes(call.shop)
      const file_path = `${call.origin ?? ''}${UPLOADS}${cover}`
      // The new id is one above the highest, which needs at least one note to be there: Math.max
      // of nothing is minus infinity.
      notes.unshift(
        createNote({
          article_id: Math.max(...notes.map(({ article_id: id }) => id)) + 1,
          title,
          author,
          content,
          cover,
          cover_image: [{ file_id: Number(cover), file_path }],
          update_time: minuteText(),
          at: now(),
        }),
      )
      return null
    },
    'article/addcomments': (call) => {
      const user = needUser(call)
      const { article_id } = find(call)
      const { content } = call.params
      if (!content) throw new Refusal('请输入评论内容')
      comments(call.shop).unshift(createComment({ article_id, content, at: now() }, user))
      return null
    },
    'platformArticle/featuredArticle': ({ shop, params }) =>
      sheetOf(
        featuredArticles(shop).map(({ content: _, ...article }) => article),
        params,
      ),
  },
  compose(shop) {
    articles(shop).push(...featuredArticles(shop))
    shop.userMenu.push(
      menuEntry(32, 'friendCircle', '🏞️', 'e友圈', 'pages/subPages/firendCircle/index'),
      menuEntry(33, 'featured', '📖', '特色美文', 'pages/subPages/firendCircle/featuredArticle'),
    )
  },
} satisfies Theme

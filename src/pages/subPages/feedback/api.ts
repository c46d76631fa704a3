import { app } from '@/common/app'
import { asSender } from '@/common/asker'
import type { ImageRecord, Numeric, PageOf } from '@/common/records'
import { expectRecord, isSame, listOf, withLists } from '@/common/values'

export interface Question {
  id: Numeric
  title: string
}

export interface QuestionCategory {
  cate_name: string
  child?: Question[]
}

export const fetchQuestions = async () => {
  const search = { list_rows: 100, page: 1 }
  const { data } = await app._postP<PageOf<QuestionCategory> | null>('platformArticle/commonProblem', search)
  return listOf(withLists(data?.data, 'child'))
}

export interface Message {
  user_id: Numeric
  /** HTML */
  content?: string
  update_time?: string
}

export interface Feedback {
  id: Numeric
  aid?: Numeric
  title?: string
  /** Plain text. */
  content?: string
  create_time?: string
  /** 1: answered. */
  status?: Numeric
  imgList?: ImageRecord[]
  message_list?: Message[]
}

const FEEDBACK_LISTS = ['imgList', 'message_list'] as const

export const isAnswered = ({ status }: Feedback) => isSame(status, 1)

const ROWS = 10

export const fetchFeedbacks = async (page: number) => {
  const { data } = await app._postP<PageOf<Feedback> | null>('complaintSuggestion/list', {
    list_rows: ROWS,
    page,
  })
  const feedbacks = listOf(withLists(data?.data, ...FEEDBACK_LISTS))
  return { data: feedbacks, last_page: Math.ceil(Number(data?.total ?? 0) / ROWS) }
}

/** `aid`: the area that a feedback was sent from. A new one needs none, as every request names the present area. */
export interface FeedbackKey {
  id: string
  aid?: string
}

export const fetchFeedback = async (key: FeedbackKey) => {
  const { data } = await app._postP<Feedback>('complaintSuggestion/detail', { ...key })
  return withLists(expectRecord(data), ...FEEDBACK_LISTS)
}

export const sendReply = (key: FeedbackKey, content: string) =>
  asSender(() => app._postP('complaintSuggestion/reply', { ...key, content }))

export interface FeedbackForm {
  title: string
  content: string
  phone: string
  /** Ids of the pictures, joined by ",". */
  img: string
}

/** Gives the id of the new feedback. */
export const sendFeedback = async (form: FeedbackForm) =>
  (await app._postP<{ id?: Numeric } | null>('complaintSuggestion/add', { ...form })).data?.id

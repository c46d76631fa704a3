import type { PageRoute } from '@/config/pageTable'
import { topPage, type ShareCard } from '@/platform/pages'
import { shareMiniProgram } from '@/platform/share'
import { storage } from '@/platform/storage'
import { store } from '@/store'
import { withInviter } from './invitations'
import { getSender } from './login'
import { urlEncode } from './navigation'
import type { ImageRecord, Numeric, UserInfo } from './records'
import { deepGet, removeEmpty } from './util'
import { firstImage } from './values'

interface ActivityShare {
  /** 20: a title of the operator's own. */
  is_custom?: Numeric
  custom_share_content?: string
  /** 20: a picture of the operator's own. */
  activity_share?: Numeric
  share_image_id?: ImageRecord[]
}

export type ShareKind = 'goods' | 'group' | 'lottery' | 'bargain' | 'bonus'

interface KindDescription {
  route: PageRoute
  query: Record<string, unknown>
  title: string
  picture: string
}

const storedUser = () => storage.get<UserInfo>('userInfo') || store.state.userInfo || {}

const describe = (kind: ShareKind, record: object, extra: object): KindDescription => {
  const read = (path: string) => deepGet<string>(record, path, '')
  const invitation = `${storedUser().nickName ?? ''}邀请您参与抽奖~`
  const own = { title: read('goods_name'), picture: firstImage(deepGet(record, 'image')) }
  const more = (key: string) => deepGet(extra, key)
  switch (kind) {
    case 'goods': {
      const ids = ['goods_id', 'spike_id', 'group_id', 'bargain_id'].map((key) => [key, read(key)])
      return {
        route: 'pages/subPages/goods/index/index',
        query: removeEmpty(Object.fromEntries(ids)),
        ...own,
      }
    }
    case 'group': {
      const first = more('groups_group_id') ? 'groups_group_id' : 'order_id'
      const query = { [first]: more(first), orther_id: more('orther_id') }
      return { route: 'pages/subPages/groups/index/index', query, ...own }
    }
    case 'lottery': {
      const query = { luck_id: read('luck_id'), period_id: read('period_id'), main_user_id: getSender() }
      return { ...own, route: 'pages/subPages/drawlotter/index/index', query, title: invitation }
    }
    case 'bargain':
      return {
        route: 'pages/subPages/bargain/index/index',
        query: { group_id: read('group_id') },
        title: read('goods.goods_name'),
        picture: firstImage(deepGet(record, 'goods.image')),
      }
    case 'bonus': {
      const key = more('showSatus') === 1 ? 'active_id' : 'bonus_id'
      return {
        route: 'pages/subPages/bonus/index',
        query: { [key]: read('id') },
        title: invitation,
        picture: '',
      }
    }
  }
}

export const getPageShareData = (
  kind?: ShareKind,
  record?: object | null,
  extra: object = {},
): ShareCard | undefined => {
  if (!kind || !record) return undefined
  const { route, query, title, picture } = describe(kind, record, extra)
  const share = deepGet<ActivityShare>(record, 'share', {})
  return {
    title: share.is_custom === 20 ? (share.custom_share_content ?? '') : title,
    imageUrl: (share.activity_share === 20 ? firstImage(share.share_image_id) : picture) || undefined,
    path: `/${route}?${urlEncode({ referee_id: getSender(), ...query })}`,
  }
}

export interface FreeShare {
  url?: string
  query?: Record<string, unknown>
  imgUrl?: string
  desc?: string
  title?: string
}

/** `route`: that of the page that shares, if another one may be on top by now. */
export const createShareData = (
  { url = '', query = {}, imgUrl = '', desc = '', title = '' }: FreeShare = {},
  route = topPage()?.route ?? '',
) => {
  const base = url || `/${route}`
  const path = `${base}?${urlEncode(removeEmpty(query))}`
  return { path, ...removeEmpty({ title, imageUrl: imgUrl, desc }) } as ShareCard
}

export interface ShareWords {
  title?: string
  cover_image?: ImageRecord[]
}

/** Where the cards of these pages lead, and their titles if the operator hasn't written any. */
const KEYED: Record<string, { link: PageRoute; title: string }> = {
  'dealer/index': { link: 'pages/subPages/dealer/apply/apply', title: '' },
  'dealer/goods': { link: 'pages/subPages/dealer/index/goods', title: '购买商品' },
  'member/index': { link: 'pages/subPages/member/active/vip_detail', title: '开通会员卡' },
  'merchant/enter': { link: 'pages/subPages/merchant/enter/enter', title: '商家入驻' },
  'live/index': { link: 'pages/subPages/live/index', title: '直播分享' },
  'formerlotterlist/index': { link: 'pages/subPages/drawlotter/formerlotterlist/index', title: '抽奖分享' },
  'fabulous/index': { link: 'pages/subPages/fabulous/index', title: '点赞分享' },
  'drawlotterlist/drawlotterlist': {
    link: 'pages/subPages/drawlotter/drawlotterlist/drawlotterlist',
    title: '活动分享',
  },
  'subPages/couponCenter/index': { link: 'pages/subPages/couponCenter/index', title: '领券中心' },
}

export const keyedShareData = (
  key: string,
  share?: ShareWords | null,
  extra: Record<string, unknown> = {},
): ShareCard => {
  const { link, title: word } = KEYED[key] ?? { link: key, title: '' }
  const dealer = store.getters.getappSetting?.diy_font?.fxs ?? ''
  const ownTitle = key === 'dealer/index' ? `成为${dealer}~` : word
  const user = storage.get<UserInfo>('userInfo') ?? {}
  const chosen = share ?? { title: ownTitle }
  return {
    title: chosen.title || `${user.nickName ?? ''}邀请您${ownTitle}~`,
    imageUrl: firstImage(chosen.cover_image) || user.avatarUrl,
    path: `/${link}?${urlEncode({ referee_id: getSender(), ...extra })}`,
  }
}

/** If it fails, the picture may be the reason: it is tried once more with the app's logo. */
export const shareWithFriend = async (plain: ShareCard) => {
  const card = { ...plain, path: withInviter(plain.path) }
  const setting = store.getters.getappSetting
  const program = String(setting?.share?.miniProgramId ?? '')
  const result = await shareMiniProgram(card, program)
  if (result !== 'failed') return result
  return shareMiniProgram({ ...card, imageUrl: firstImage(setting?.app_logo) }, program)
}

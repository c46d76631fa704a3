import type { PageRoute } from '@/config/pageTable'
import type { OpenPage } from '@/platform/pages'
import { parseRoute, withQuery } from '@/platform/routes'
import { followInvitation, getSender, getRefereId } from './login'
import { getSceneData } from './navigation'

/** The key in a QR code's `scene` that names who has shared it. On other pages this letter means something else. */
const IN_SCENE: { [Route in PageRoute]?: 'a' | 'b' } = {
  'pages/subPages/goods/index/index': 'b',
  'pages/subPages/groups/index/index': 'b',
  'pages/subPages/drawlotter/index/index': 'b',
  'pages/subPages/drawlotter/index/newIndex': 'b',
  'pages/subPages/blessBag/index': 'b',
  'pages/subPages/dealer/index/goods': 'b',
  'pages/subPages/dealer/apply/apply': 'b',
  'pages/subPages/member/memberpay/memberpay': 'b',
  'pages/subPages/member/active/vip_detail': 'b',
  'pages/subPages/member/active/vip_detail2': 'b',
  'pages/subPages/card/index': 'a',
  'pages/subPages/card/createOrder': 'a',
  'pages/subPages/phoneBill/index': 'a',
}

/** On this page `referee_id` is the person whose entry is shown. */
const CONTEST = 'pages/subPages/fabulous/index' satisfies PageRoute
/** On this page the first invitation counts, not the last. */
const APPLICATION = 'pages/subPages/dealer/apply/apply' satisfies PageRoute

export const withInviter = (path: string) => {
  const id = getSender()
  return id && !parseRoute(path).options.referee_id ? withQuery(path, { referee_id: id }) : path
}

/** Called for every page that opens: whoever has sent its link or its code has invited the person who opens it. */
export const followLink = ({ route, options }: Pick<OpenPage, 'route' | 'options'>) => {
  if (route === CONTEST || (route === APPLICATION && getRefereId())) return
  const key = IN_SCENE[route as PageRoute]
  const scene = key ? getSceneData(options) : {}
  followInvitation((key && scene[key]) || scene.referee_id || options.referee_id)
}

import type { PageRoute } from '@/config/pageTable'
import type { OpenPage } from '@/platform/pages'
import { parseRoute } from '@/platform/routes'
import { followInvitation, getCurrentId, getRefereId } from './login'
import { getSceneData } from './navigation'
import { changeURLArg } from './util'

/** Under which key the scene of a code names who has shared it. Elsewhere the same letter is something else. */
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

/** There `referee_id` is whose entry is shown. */
const CONTEST = 'pages/subPages/fabulous/index' satisfies PageRoute
/** Whoever applies stays with the one who has invited him first. */
const APPLICATION = 'pages/subPages/dealer/apply/apply' satisfies PageRoute

/** What goes to a friend names its sender. */
export const withInviter = (path: string) => {
  const id = getCurrentId()
  return id && !parseRoute(path).options.referee_id ? changeURLArg(path, 'referee_id', id) : path
}

/** Every page that opens passes here: who has sent its link or its code invites whoever opens it. */
export const followLink = ({ route, options }: Pick<OpenPage, 'route' | 'options'>) => {
  if (route === CONTEST || (route === APPLICATION && getRefereId())) return
  const key = IN_SCENE[route as PageRoute]
  const scene = key ? getSceneData(options) : {}
  followInvitation((key && scene[key]) || scene.referee_id || options.referee_id)
}

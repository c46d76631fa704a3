import type { AppSetting, ShareSetting } from './records'
import type { getP, Params } from './requests'

/** The operator's settings as they are now; the store has those of the start. Some pages post the question. */
export const fetchSetting = async (ask: typeof getP, params?: Params) =>
  (await ask<AppSetting | null>('setting/index', params)).data

export const fetchShareSetting = async (ask: typeof getP) =>
  (await ask<ShareSetting | null>('user.index/getShareSetting', { no_login: 1 })).data

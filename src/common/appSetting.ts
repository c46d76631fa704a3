import type { AppSetting, ShareSetting } from './records'
import type { getP, Params } from './requests'
import { isSame } from './values'

/** One switch of the operator's: people are asked where they are, change their picture, and write travel notes. */
export const usesPlace = (setting?: AppSetting | null) => isSame(setting?.share?.arraign?.is_arraign, 1)

/** The newest settings of the operator; the store has those of the app's start. `ask`: some pages ask by POST. */
export const fetchSetting = async (ask: typeof getP, params?: Params) =>
  (await ask<AppSetting | null>('setting/index', params)).data

export const fetchShareSetting = async (ask: typeof getP) =>
  (await ask<ShareSetting | null>('user.index/getShareSetting', { no_login: 1 })).data

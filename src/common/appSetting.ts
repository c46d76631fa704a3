import type { AppSetting } from './records'
import type { getP, Params } from './requests'

/** The operator's settings as they are now; the store has those of the start. Some pages post the question. */
export const fetchSetting = async (ask: typeof getP, params?: Params) =>
  (await ask<AppSetting | null>('setting/index', params)).data

import { app } from '@/common/app'

/** One of the operator's texts, as HTML. */
export const fetchSettingText = async (type: string) =>
  String((await app._getP<string | null>('setting/getSettingContent', { type })).data ?? '')

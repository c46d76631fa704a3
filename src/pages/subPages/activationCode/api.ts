import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import { listOf } from '@/common/values'

interface ActivationCode {
  goods?: { gift?: { gift_id?: Numeric; title?: string; price?: Numeric }[] }
}

export const fetchGifts = async (code: string) => {
  const route = 'activation.Activation/getActivationCodeDetail'
  return listOf((await app._getP<ActivationCode | null>(route, { code })).data?.goods?.gift)
}

export const useActivationCode = (code: string) =>
  app._getP('activation.Activation/useActivationCode', { code })

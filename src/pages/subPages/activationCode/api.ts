import { app } from '@/common/app'
import type { Numeric } from '@/common/records'

interface ActivationCode {
  goods?: { gift?: { gift_id?: Numeric; title?: string; price?: Numeric }[] }
}

export const fetchActivationCode = async (code: string) =>
  (await app._getP<ActivationCode | null>('activation.Activation/getActivationCodeDetail', { code })).data ??
  {}

export const useActivationCode = (code: string) =>
  app._getP('activation.Activation/useActivationCode', { code })

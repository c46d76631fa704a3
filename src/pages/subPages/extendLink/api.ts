import { app } from '@/common/app'

export interface Extension {
  weChat_url?: string
  wxApp_url?: string
  weChat_qrcode?: string
  wxApp_qrcode?: string
}

export const fetchExtension = async () =>
  (await app._postP<Extension | null>('user.dealer.User/getDistributionExtension')).data ?? {}

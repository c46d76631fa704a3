import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import { storage } from '@/platform/storage'

interface Material {
  avatar_url: string
  nick_name: string
  birthday: string
  /** 1: wants recommendations. */
  is_like: 0 | 1
}

export const saveMaterial = (material: Partial<Material>) =>
  app._postP('user.index/saveUserMaterial', { ...material })

/** 2 closes the account, 1 opens it again. */
export const changeAccount = (status: 1 | 2) =>
  app._postP('user/updateStatus', { user_id: storage.get<Numeric>('user_id'), status })

export const bindMobile = (proof: { mobile: string; verCode: string; isWechat: string }) =>
  app._postP('user.index/bindMobile', proof)

import { tellIfLost } from './lostConnection'
import { showSuccess } from './messages'
import { postP } from './requests'

export type SmsPurpose = 'register' | 'findBack'

/** Asks for a code by SMS; true once it has been sent, false however else the request ends. */
export const sendSmsCode = async (mobile: string, type: SmsPurpose) => {
  try {
    await postP('user.H5/sendSms', { mobile, type })
    showSuccess('发送成功')
    return true
  } catch (failure) {
    tellIfLost(failure)
    return false
  }
}

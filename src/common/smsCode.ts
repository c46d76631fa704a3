import { asSender } from './asker'
import { tellIfLost } from './lostConnection'
import { showSuccess } from './messages'
import { postP } from './requests'

export type SmsPurpose = 'register' | 'findBack'

/** True if the code has been sent; otherwise the person has been told. */
export const sendSmsCode = async (mobile: string, type: SmsPurpose) => {
  try {
    await asSender(() => postP('user.H5/sendSms', { mobile, type }))
    showSuccess('发送成功')
    return true
  } catch (failure) {
    tellIfLost(failure)
    return false
  }
}

import { post, showSuccess } from './requests'

export type SmsPurpose = 'register' | 'findBack'

/** Asks for a code by SMS; true once it has been sent, false however else the request ends. */
export const sendSmsCode = (mobile: string, type: SmsPurpose) =>
  new Promise<boolean>((resolve) => {
    const sent = () => {
      showSuccess('发送成功')
      resolve(true)
    }
    const refused = () => resolve(false)
    // A refusal waits for its dialog; a lost connection ends here. The first to settle counts.
    post('user.H5/sendSms', { mobile, type }, sent, refused, refused)
  })

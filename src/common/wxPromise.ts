/*
 * Rejects the two basic WeChat calls with an errMsg and builds one guarded request on top of them.
 * That request turns away an empty template list, reads the standing setting, asks, and tells the
 * user the outcome unless showMessage is off.
 */
import { hideLoadingIndicator, showLoadingIndicator, showModal, showToast } from '@/platform/dialogs'
import { deepGet } from './util'

/** Only mini programs in WeChat can subscribe to messages. Here every request is refused. */
export interface SubscribeFailure {
  errMsg?: string
  message?: string
  errCode?: number
}

const refuse = (name: string) =>
  Promise.reject<Record<string, unknown>>({ errMsg: `${name}:fail not supported` })

export const wxGetSetting = (_options: { withSubscriptions?: boolean } = {}) => refuse('getSetting')

export const wxRequestSubscribeMessage = (_options: { tmplIds: string[] }) =>
  refuse('requestSubscribeMessage')

const REFUSED_FOR_GOOD = 20004

export const wxRequestSubscribeMessageX = async ({
  tmplIds = [],
  showMessage = true,
}: { tmplIds?: string[]; showMessage?: boolean } = {}) => {
  const toast = (text: string) => {
    if (showMessage) showToast(text)
  }
  if (!tmplIds.length) {
    toast('没有订阅模板')
    return Promise.reject(undefined)
  }
  showLoadingIndicator('请稍后')
  // A refusal becomes {}, so that unreadable settings don't stop the request itself.
  const settings = await wxGetSetting({ withSubscriptions: true }).catch(() => ({}))
  const standing = deepGet(settings, ['subscriptionsSetting', 'itemSettings', tmplIds[0]])
  hideLoadingIndicator()
  try {
    const reply = await wxRequestSubscribeMessage({ tmplIds })
    if (reply[tmplIds[0]] === 'reject') {
      // Thrown, so that the catch below shows the modal. The plain refusal returns its rejected
      // promise without await, which passes by that catch and brings no second toast.
      if (standing === 'reject') throw { errCode: REFUSED_FOR_GOOD } satisfies SubscribeFailure
      toast('取消')
      return Promise.reject(undefined)
    }
    toast('订阅成功')
  } catch (error) {
    const failure = error as SubscribeFailure
    hideLoadingIndicator()
    if (failure.errCode !== REFUSED_FOR_GOOD) toast(failure.message || failure.errMsg || '订阅失败')
    else if (showMessage) {
      showModal({
        title: '温馨提示',
        content:
          '点击小程序右上角「...」，选择「设置」，在「订阅消息」打开「接收订阅消息」和「相应消息模板」',
        showCancel: false,
      })
    }
    // Thrown on with showMessage off as well: callers have to catch in either case.
    throw failure
  }
}

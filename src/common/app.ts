import { copyText } from '@/platform/clipboard'
import { showToast } from '@/platform/dialogs'
import { chooseImages } from '@/platform/media'
import { topPage } from '@/platform/pages'
import { store } from '@/store'
import { getActivityStatus } from './dates'
import { doLogin, removeCurrentPage } from './askLogin'
import { hideLoading } from './loadingEvent'
import * as login from './login'
import {
  changeLink,
  changeLinkStatus,
  getSceneData,
  getTabBarLinks,
  navigationTo,
  urlEncode,
} from './navigation'
import { getLocation, openLocation } from './position'
import { showError, showSuccess } from './messages'
import * as requests from './requests'
import { scanCode } from './scanCode'
import { getPageShareData } from './sharing'
import * as sites from './site'

/** What every page may need: requests, messages, the login, the way to other pages, the phone. */
export const app = {
  weRequest: requests.weRequest,
  _get: requests.get,
  _post_form: requests.post,
  _getP: requests.getP,
  _postP: requests.postP,
  transformUrl: requests.transformUrl,
  _upLoad: requests.upLoad,
  _upLoadAll: requests.upLoadAll,
  showError,
  showSuccess,
  /** Does nothing: pages show their own indicator. */
  showLoading() {},
  hideLoading,

  getClientType: sites.getClientType,
  setClientType: () => store.commit('setClient', sites.getClientType()),
  getUniacid: sites.getUniacid,
  setSiteInfo: sites.setSiteInfo,
  setAppRoot: () => store.commit('setAppRoot', sites.setAppRoot()),
  checkVersion: sites.checkVersion,
  get siteInfo() {
    return sites.site.info
  },
  get api_root() {
    return sites.site.api_root
  },
  get img_root() {
    return sites.site.img_root
  },

  getCurrentPage: () => topPage()?.instance ?? undefined,
  async copyTextHandle(text: string) {
    if (text) showToast((await copyText(String(text))) ? '已复制' : '复制失败，请长按文字复制')
  },
  /** These two do nothing on a phone; some pages call them. */
  customDefaultShare(_share?: unknown) {},
  saveFormId(_event?: unknown) {},

  doLogin,
  removeCurrentPage,
  setUserinfo: login.setUserinfo,
  updateUserInfo: login.updateUserInfo,
  validateUserInfo: login.validateUserInfo,
  getUserId: login.getUserId,
  getRefereId: login.getRefereId,
  saveRefereeId: login.saveRefereeId,
  saveRefereeIdX: login.followInvitation,
  saveRefereeQuest: login.saveRefereeQuest,

  navigationTo,
  changeLink,
  changeLinkStatus,
  getTabBarLinks,
  urlEncode,
  getSceneData,

  getLocation,
  openLocation,
  chooseImage: chooseImages,
  scanCode,
  getActivityStatus,

  getPageShareData,
}

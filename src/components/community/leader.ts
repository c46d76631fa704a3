import { app } from '@/common/app'
import { sameLogin } from '@/common/askLogin'
import { getCurrentId } from '@/common/login'
import { outcomeOf } from '@/common/lostConnection'
import type { Numeric } from '@/common/records'
import { UNASKED, type SendOptions } from '@/common/requests'
import { pause } from '@/common/timing'
import type { OpenPage } from '@/platform/pages'
import { storage } from '@/platform/storage'

/** The leader whom a visitor has come by or has chosen. */
const WAITING = 'waitingLeader'
const PATIENCE = 3000

const bind = (reg_id: Numeric, options?: SendOptions) => app._postP('cgp.Reg/bindReg', { reg_id }, options)

/** Makes the buyer a customer of this group leader; a visitor becomes one when he logs in. */
export const bindLeader = async (reg_id: Numeric) => {
  const isSameLogin = sameLogin()
  const isVisitor = !getCurrentId()
  try {
    return await bind(reg_id)
  } catch (failure) {
    const outcome = outcomeOf(failure)
    const isUnbound = outcome === 'login' || (isVisitor && outcome === 'unknown')
    if (isUnbound && isSameLogin()) storage.set(WAITING, reg_id)
    throw failure
  }
}

/** For a page that a leader's poster may have opened. Opened anew, it must not undo what was chosen since. */
export const followLeader = (page: OpenPage) => {
  const reg_id = app.getSceneData(page.options).reg_id || page.options.reg_id
  if (!reg_id) return
  for (const option of ['scene', 'reg_id']) page.forget(option)
  bindLeader(reg_id).catch(() => undefined)
}

/** Somebody has logged in. The page that he comes back to may show his leader, and waits a moment for him. */
export const bindWaitingLeader = async () => {
  const reg_id = storage.get<Numeric>(WAITING)
  storage.remove(WAITING)
  if (reg_id) await Promise.race([bind(reg_id, UNASKED).catch(() => undefined), pause(PATIENCE)])
}

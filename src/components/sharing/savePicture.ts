import { app } from '@/common/app'
import { hideLoadingIndicator, showLoadingIndicator, showToast } from '@/platform/dialogs'
import { saveImage } from '@/platform/media'
import { openPermissionSettings } from '@/platform/permissions'

/**
 * Saves pictures to the album and tells how it went. Lies in a component's data: `saver: pictureSaver()`, and its
 * button calls `saver.save(address)`.
 */
export const pictureSaver = () => ({
  isSaving: false,
  /** The phone has refused: the next tap opens its settings, the one after that tries again. */
  isRefused: false,
  async save(address: string) {
    if (!address || this.isSaving) return
    if (this.isRefused) {
      this.isRefused = false
      return openPermissionSettings()
    }
    this.isSaving = true
    showLoadingIndicator()
    const result = await saveImage(address).catch(() => 'failed')
    hideLoadingIndicator()
    this.isSaving = false
    this.isRefused = result === 'denied'
    if (result === 'saved') app.showSuccess('保存成功')
    else if (result === 'denied') app.showError('获取权限失败,请重试')
    else if (result === 'failed') showToast('保存失败，请重试')
    else app.showError('图片获取失败,请确认图片域名已加入小程序downloadFile合法域名列表中')
  },
})

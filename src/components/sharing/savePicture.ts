import { app } from '@/common/app'
import { hideLoadingIndicator, showLoadingIndicator, showToast } from '@/platform/dialogs'
import { saveImage } from '@/platform/media'
import { openPermissionSettings } from '@/platform/permissions'

/**
 * Saves pictures to the album and tells how it went. Lies in a component's data: `saver: pictureSaver()`, and its
 * button calls `saver.save(address)`.
 */
export const pictureSaver = () => ({
  /** The next one may be opened and saved while the last one is still on its way. */
  saving: [] as string[],
  /** The phone has refused: the next tap opens its settings, the one after that tries again. */
  isRefused: false,
  get isSaving() {
    return this.saving.length > 0
  },
  async save(address: string) {
    if (!address || this.saving.includes(address)) return
    if (this.isRefused) {
      this.isRefused = false
      return openPermissionSettings()
    }
    this.saving.push(address)
    showLoadingIndicator()
    const result = await saveImage(address).catch(() => 'failed')
    hideLoadingIndicator()
    this.saving = this.saving.filter((one) => one !== address)
    this.isRefused = result === 'denied'
    if (result === 'saved') app.showSuccess('保存成功')
    else if (result === 'denied') app.showError('获取权限失败,请重试')
    else if (result === 'failed') showToast('保存失败，请重试')
    else app.showError('图片获取失败,请确认图片域名已加入小程序downloadFile合法域名列表中')
  },
})

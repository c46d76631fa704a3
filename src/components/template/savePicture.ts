import { app } from '@/common/app'
import { hideLoadingIndicator, showLoadingIndicator } from '@/platform/dialogs'
import { saveImage } from '@/platform/media'

/** Saves a picture to the album and tells how it went; true when the album has to be opened in the settings. */
export const savePicture = async (address: string) => {
  showLoadingIndicator()
  const result = await saveImage(address)
  hideLoadingIndicator()
  if (result === 'saved') app.showSuccess('保存成功')
  else if (result === 'denied') app.showError('获取权限失败,请重试')
  else app.showError('图片获取失败,请确认图片域名已加入小程序downloadFile合法域名列表中')
  return result === 'denied'
}

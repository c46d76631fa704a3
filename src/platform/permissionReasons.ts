import { showToast } from './dialogs'
import { storage } from './storage'
import { isPhone } from './system'

/** Shown once, before the phone asks for the permission. */
const REASONS = {
  chooseImage: '为了修改个人头像和发布信息图片视频等, 我们需要申请您设备的相机和存储权限',
  chooseVideo: '为了发布信息图片视频等, 我们需要申请您设备的相机和存储权限',
  saveImage: '为了保存推广海报到手机相册, 我们需要申请您设备的存储权限',
  location: '为了根据您的位置展示信息, 我们需要申请您设备的位置权限',
  phoneCall: '为了联系客服/用户/咨询等, 我们需要申请您设备的拨打电话权限',
  record: '为了使用语言消息功能等, 我们需要申请您设备的麦克风权限',
}

export const explainPermission = (operation: keyof typeof REASONS) => {
  const told = storage.get<string[]>('permissionReasons') ?? []
  if (!isPhone() || told.includes(operation)) return
  storage.set('permissionReasons', [...told, operation])
  showToast(REASONS[operation], { duration: 3000 })
}

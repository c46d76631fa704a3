/** What the phone builds are made from; the running app reads its name and its version. */
export const manifest = {
  name: 'Tovalen',
  description: '',
  versionName: '1.0.59',
  versionCode: 159,
  requestTimeout: 60000,
}

/** What only the phone projects need. Keys, ids and hosts are settings of a build, see `phone/settings.ts`. */
export const phoneManifest = {
  android: {
    features: ['android.hardware.camera', 'android.hardware.camera.autofocus'],
    permissions: [
      'ACCESS_COARSE_LOCATION',
      'ACCESS_FINE_LOCATION',
      'ACCESS_NETWORK_STATE',
      'ACCESS_WIFI_STATE',
      'CALL_PHONE',
      'CAMERA',
      'CHANGE_NETWORK_STATE',
      'CHANGE_WIFI_STATE',
      'FLASHLIGHT',
      'GET_ACCOUNTS',
      'INTERNET',
      'MODIFY_AUDIO_SETTINGS',
      'MOUNT_UNMOUNT_FILESYSTEMS',
      'READ_LOGS',
      'READ_PHONE_STATE',
      // Google Play doesn't like it: only updates without a store need it.
      'REQUEST_INSTALL_PACKAGES',
      'VIBRATE',
      'WAKE_LOCK',
      'WRITE_EXTERNAL_STORAGE',
      'WRITE_SETTINGS',
    ],
    abis: ['armeabi-v7a', 'arm64-v8a'],
    /** The oldest system that the phone runtime supports. */
    minSdk: 24,
    /** Google Play asks for a newer one. */
    targetSdk: 33,
  },
  ios: {
    usage: {
      NSCameraUsageDescription: '调用摄像头实现扫一扫功能',
      NSMicrophoneUsageDescription: '拍摄视频时录制声音',
      NSLocationWhenInUseUsageDescription: '获取您当前位置，为您推荐周边配套的服务',
      NSPhotoLibraryUsageDescription: '访问相册修改头像',
      NSPhotoLibraryAddUsageDescription: '保存海报到相册',
      NSAppleMusicUsageDescription: '访问相册修改头像',
      NSLocationAlwaysUsageDescription: '',
      NSLocationAlwaysAndWhenInUseUsageDescription: '',
    },
  },
  /** Edges in pixels. */
  icons: {
    android: { mdpi: 48, hdpi: 72, xhdpi: 96, xxhdpi: 144, xxxhdpi: 192 },
    notification: { ldpi: 18, mdpi: 24, hdpi: 36, xhdpi: 48, xxhdpi: 72 },
    /** Points, and the scales at which they are drawn. */
    iphone: { 20: [2, 3], 29: [2, 3], 40: [2, 3], 60: [2, 3] },
    ipad: { 20: [1, 2], 29: [1, 2], 40: [1, 2], 76: [1, 2], 83.5: [2] },
    store: 1024,
  },
}

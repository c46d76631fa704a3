import { takesResourcePackages } from '@/config/site'
import { isPhone } from './system'

/** Any other failure means that the file came, but could not be installed. */
export class DownloadFailure extends Error {}

type OnProgress = (percent: number) => void

const percentOf = (loaded: number, total: number) =>
  total > 0 ? Math.min(100, Math.floor((loaded / total) * 100)) : 0

const failDownload = () => {
  throw new DownloadFailure()
}

const downloadInBrowser = async (address: string, onProgress: OnProgress) => {
  const response = await fetch(address, { cache: 'no-store' })
  const reader = response.ok && response.body?.getReader()
  if (!reader) return failDownload()
  const total = Number(response.headers.get('content-length'))
  let loaded = 0
  for (let part = await reader.read(); !part.done; part = await reader.read()) {
    loaded += part.value.length
    onProgress(percentOf(loaded, total))
  }
}

/** The plugin says only in words what went wrong. */
const isLost = (error: unknown) => /download|timed out|timeout|connect|network/i.test(String(error))

/** Replaces the app's files by those of a package, from the next start on. `phone/updates.md` tells how one is made. */
export const installResources = async (
  address: string,
  version: string,
  onProgress: OnProgress,
  onDownloaded: () => void,
) => {
  if (!isPhone() || !takesResourcePackages) {
    await downloadInBrowser(address, onProgress).catch(failDownload)
    onDownloaded()
    throw new Error('此设备不支持在线安装')
  }
  const { LiveUpdate } = await import('@capawesome/capacitor-live-update')
  // An earlier download of it may have been broken off half-way.
  await LiveUpdate.deleteBundle({ bundleId: version }).catch(() => undefined)
  const listener = await LiveUpdate.addListener('downloadBundleProgress', ({ progress }) => {
    onProgress(percentOf(progress, 1))
    if (progress >= 1) onDownloaded()
  })
  try {
    await LiveUpdate.downloadBundle({ url: address, bundleId: version })
    await LiveUpdate.setNextBundle({ bundleId: version })
  } catch (error) {
    throw isLost(error) ? new DownloadFailure() : error
  } finally {
    listener.remove()
  }
}

const PACKAGE = 'application/vnd.android.package-archive'

/** For a whole new app, which the phone itself installs. */
export const installApp = async (address: string, onProgress: OnProgress) => {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const listener = await Filesystem.addListener('progress', ({ bytes, contentLength }) =>
    onProgress(percentOf(bytes, contentLength)),
  )
  try {
    const file = { url: address, path: 'update.apk', directory: Directory.Cache, progress: true }
    const { path } = await Filesystem.downloadFile(file).catch(failDownload)
    const { FileOpener } = await import('@capacitor-community/file-opener')
    await FileOpener.open({ filePath: path ?? '', contentType: PACKAGE })
  } finally {
    listener.remove()
  }
}

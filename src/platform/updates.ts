import { takesResourcePackages } from '@/config/site'
import { isPhone } from './system'

/** The file did not come; any other failure is one of installing it. */
export class DownloadFailure extends Error {}

/** Hears the whole percent that have arrived. */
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

/** The plugin tells by its words whether the package came. */
const isLost = (error: unknown) => /download|timed out|timeout|connect|network/i.test(String(error))

/**
 * Takes the app's new files from a package, for its next start. The phone checks the package's signature; a browser
 * has nothing to install into.
 */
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
  // An attempt that was broken off may have left its files.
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

/** Hands a whole new app to the phone's own installer. */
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

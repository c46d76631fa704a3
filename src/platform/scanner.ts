import { showModal } from './dialogs'
import { topPage } from './pages'
import './scanner.css'
import { isPhone, platformName } from './system'

export interface ScanResult {
  result: string
  /** "TYPED": there was no camera, and the person wrote what stands below the code. */
  scanType: 'QR_CODE' | 'BAR_CODE' | 'TYPED'
}

export interface ScanOptions {
  success?: (scanned: ScanResult) => void
  fail?: (failure: { errMsg: string }) => void
  complete?: () => void
  [option: string]: unknown
}

const typeCode = async (): Promise<ScanResult> => {
  const { confirm, text } = await showModal({
    title: '输入编码',
    content: '无法使用相机，请手动输入',
    input: '编码内容',
  })
  return { result: confirm ? (text ?? '').trim() : '', scanType: 'TYPED' }
}

/** Draws what lies over the camera's picture; the back key and the button call `cancel`. */
const showFinder = (cancel: () => void) => {
  const finder = document.createElement('div')
  finder.className = 'finder'
  // On a phone the picture lies behind the page.
  const picture = isPhone() ? '' : '<video autoplay muted playsinline></video>'
  finder.innerHTML = `${picture}<i></i><p>将二维码或条形码放入框内</p><button>取消</button>`
  finder.querySelector('button')?.addEventListener('click', cancel)
  document.documentElement.classList.add('is-scanning')
  document.body.append(finder)
  const removeOverlay = topPage()?.addOverlay({ close: cancel })
  return () => {
    removeOverlay?.()
    finder.remove()
    document.documentElement.classList.remove('is-scanning')
  }
}

/** Nothing is seen when the person cancels. */
type See = (text?: string, isQrCode?: boolean) => void

/** Android shows the camera's picture behind the web view. Gives the way to stop. */
const startOnAndroid = async (see: See) => {
  const { BarcodeScanner } = await import('@capacitor-mlkit/barcode-scanning')
  const listener = await BarcodeScanner.addListener('barcodesScanned', ({ barcodes: [code] }) =>
    see(code?.rawValue, code?.format === 'QR_CODE'),
  )
  const stop = () => {
    listener.remove()
    BarcodeScanner.stopScan()
  }
  await BarcodeScanner.startScan().catch((failure: unknown) => {
    stop()
    throw failure
  })
  return stop
}

/** A browser shows it in the finder. */
const startInBrowser = async (see: See) => {
  const { readCamera } = await import('./cameraReader')
  return readCamera(document.querySelector('.finder video')!, see)
}

const scanInFinder = async (start: (see: See) => Promise<() => unknown>): Promise<ScanResult> => {
  let see: See = () => {}
  const scanned = new Promise<ScanResult>((resolve) => {
    see = (result = '', isQrCode = false) => resolve({ result, scanType: isQrCode ? 'QR_CODE' : 'BAR_CODE' })
  })
  const hideFinder = showFinder(() => see())
  const started = start(see)
  try {
    // Whoever cancels needn't wait for the camera.
    await Promise.race([scanned, started])
    return await scanned
  } finally {
    started.then((stop) => stop()).catch(() => undefined)
    hideFinder()
  }
}

const scanWithCamera = async (): Promise<ScanResult> => {
  if (!isPhone()) return scanInFinder(startInBrowser)
  if (platformName() === 'android') return scanInFinder(startOnAndroid)
  const { CapacitorBarcodeScanner, CapacitorBarcodeScannerTypeHint } =
    await import('@capacitor/barcode-scanner')
  const { ScanResult: result, format } = await CapacitorBarcodeScanner.scanBarcode({
    hint: CapacitorBarcodeScannerTypeHint.ALL,
  })
  return { result, scanType: format === CapacitorBarcodeScannerTypeHint.QR_CODE ? 'QR_CODE' : 'BAR_CODE' }
}

const hasCamera = async () => {
  // Not every phone tells its web view so.
  if (isPhone()) return true
  const devices = await navigator.mediaDevices?.enumerateDevices?.().catch(() => [])
  return Boolean(devices?.some(({ kind }) => kind === 'videoinput'))
}

/** An iPhone's scanner says so with a failure. */
const isCancelled = (failure: unknown) => String(failure).includes('cancelled')

const readCode = async () => {
  if (!(await hasCamera())) return typeCode()
  try {
    return await scanWithCamera()
  } catch (failure) {
    if (isCancelled(failure)) throw failure
    return typeCode()
  }
}

let isScanning = false

/** Reads a QR or bar code; without a camera that can be used, the person types what stands below it. */
export const scan = async ({ success, fail, complete }: ScanOptions = {}) => {
  // The second half of a double tap: a phone would refuse it, and the person would be asked to type.
  if (isScanning) return
  isScanning = true
  try {
    const scanned = await readCode()
    if (scanned.result) success?.(scanned)
    else fail?.({ errMsg: 'scanCode:fail cancel' })
  } catch (error) {
    fail?.({ errMsg: `scanCode:fail ${String(error)}` })
  } finally {
    isScanning = false
    complete?.()
  }
}

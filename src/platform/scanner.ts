import { showModal } from './dialogs'
import { topPage } from './pages'
import './scanner.css'
import { isPhone, platformName } from './system'

export interface ScanResult {
  result: string
}

export interface ScanOptions {
  success?: (scanned: ScanResult) => void
  fail?: (failure: { errMsg: string }) => void
  complete?: () => void
  [option: string]: unknown
}

const typeCode = async () => {
  const { confirm, text } = await showModal({
    title: '输入编码',
    content: '无法使用相机，请手动输入',
    input: '编码内容',
  })
  return confirm ? (text ?? '').trim() : ''
}

/** Draws what lies over the camera's picture; the back key and the button call `cancel`. */
const showFinder = (cancel: () => void) => {
  const finder = document.createElement('div')
  finder.className = 'finder'
  finder.innerHTML = '<i></i><p>将二维码或条形码放入框内</p><button>取消</button>'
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

/** Android shows the camera's picture behind the web view. */
const scanOnAndroid = async () => {
  const { BarcodeScanner } = await import('@capacitor-mlkit/barcode-scanning')
  let finish: (text: string) => void = () => {}
  const scanned = new Promise<string>((resolve) => (finish = resolve))
  const hideFinder = showFinder(() => finish(''))
  const listener = await BarcodeScanner.addListener('barcodesScanned', ({ barcodes }) =>
    finish(barcodes[0]?.rawValue ?? ''),
  )
  try {
    await BarcodeScanner.startScan()
    return await scanned
  } finally {
    hideFinder()
    listener.remove()
    BarcodeScanner.stopScan()
  }
}

const scanWithCamera = async () => {
  if (isPhone() && platformName() === 'android') return scanOnAndroid()
  const { CapacitorBarcodeScanner, CapacitorBarcodeScannerTypeHint } =
    await import('@capacitor/barcode-scanner')
  const { ScanResult } = await CapacitorBarcodeScanner.scanBarcode({
    hint: CapacitorBarcodeScannerTypeHint.ALL,
  })
  return ScanResult
}

const hasCamera = async () => {
  // Not every phone tells its web view so.
  if (isPhone()) return true
  const devices = await navigator.mediaDevices?.enumerateDevices?.().catch(() => [])
  return Boolean(devices?.some(({ kind }) => kind === 'videoinput'))
}

/** Reads a QR or bar code; where there is no camera, the person types what stands below it. */
export const scan = async ({ success, fail, complete }: ScanOptions = {}) => {
  try {
    const result = (await hasCamera()) ? await scanWithCamera() : await typeCode()
    if (result) success?.({ result })
    else fail?.({ errMsg: 'scanCode:fail cancel' })
  } catch (error) {
    fail?.({ errMsg: `scanCode:fail ${String(error)}` })
  } finally {
    complete?.()
  }
}

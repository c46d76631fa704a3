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
  let finish: (scanned: ScanResult) => void = () => {}
  const scanned = new Promise<ScanResult>((resolve) => (finish = resolve))
  const see = (text = '', format = '') =>
    finish({ result: text, scanType: format === 'QR_CODE' ? format : 'BAR_CODE' })
  const hideFinder = showFinder(() => see())
  const listener = await BarcodeScanner.addListener('barcodesScanned', ({ barcodes: [code] }) =>
    see(code?.rawValue, code?.format),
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

const scanWithCamera = async (): Promise<ScanResult> => {
  if (isPhone() && platformName() === 'android') return scanOnAndroid()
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

/** Reads a QR or bar code; where there is no camera, the person types what stands below it. */
export const scan = async ({ success, fail, complete }: ScanOptions = {}) => {
  try {
    const scanned = (await hasCamera()) ? await scanWithCamera() : await typeCode()
    if (scanned.result) success?.(scanned)
    else fail?.({ errMsg: 'scanCode:fail cancel' })
  } catch (error) {
    fail?.({ errMsg: `scanCode:fail ${String(error)}` })
  } finally {
    complete?.()
  }
}

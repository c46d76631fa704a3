import { showModal } from './dialogs'
import { topPage } from './pages'
import './scanner.css'
import { isPhone, platformName } from './system'

export interface ScanResult {
  result: string
  /** "TYPED": there was no camera, so the person has typed what is printed below the code. */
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

/** The frame and the button over the camera's picture. */
const showFinder = (cancel: () => void) => {
  const finder = document.createElement('div')
  finder.className = 'finder'
  // On a phone the camera's picture is behind the page, not in it.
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

/** Called without a text if the person cancels. */
type See = (text?: string, isQrCode?: boolean) => void

/** Gives the function that stops it. */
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
    // People can cancel while the camera is still starting.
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
  // Some phones don't tell the web view about it.
  if (isPhone()) return true
  const devices = await navigator.mediaDevices?.enumerateDevices?.().catch(() => [])
  return Boolean(devices?.some(({ kind }) => kind === 'videoinput'))
}

/** On an iPhone the scanner rejects if the person cancels. */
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

export const scan = async ({ success, fail, complete }: ScanOptions = {}) => {
  // A double tap: the phone would refuse a second scanner, and the person would be asked to type the code.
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

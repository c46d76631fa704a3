import { showModal } from './dialogs'
import { isPhone } from './system'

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

const scanWithCamera = async () => {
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

import { beforeEach, expect, test, vi } from 'vitest'
import { layers } from './dialogs'
import { pages, pressBackKey, pushPage, stopPages } from './pages'
import { scan } from './scanner'

const camera = vi.hoisted(() => ({
  see: (_event: { barcodes: { rawValue: string }[] }) => {},
  stopScan: vi.fn(),
  startScan: vi.fn(),
}))

vi.mock('@capacitor-mlkit/barcode-scanning', () => ({
  BarcodeScanner: {
    ...camera,
    addListener: async (_name: string, listener: typeof camera.see) => {
      camera.see = listener
      return { remove: () => {} }
    },
  },
}))

beforeEach(() => {
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true, getPlatform: () => 'android' })
  camera.startScan.mockReset().mockResolvedValue(undefined)
  camera.stopScan.mockReset()
  stopPages()
  pushPage('pages/mainPages/order/index')
})

test.each([
  ['a code', () => camera.see({ barcodes: [{ rawValue: 'A-1' }] }), 'A-1'],
  ['the back key', pressBackKey, 'scanCode:fail cancel'],
  [
    'the button',
    () => document.querySelector<HTMLElement>('.finder button')?.click(),
    'scanCode:fail cancel',
  ],
])('on an Android phone %s ends the scan and the app comes back', async (_, act, expected) => {
  const scanning = new Promise<string>((resolve) => {
    scan({ success: ({ result }) => resolve(result), fail: ({ errMsg }) => resolve(errMsg) })
  })
  await vi.waitFor(() => expect(camera.startScan).toHaveBeenCalled())
  expect(document.querySelector('.is-scanning')).not.toBeNull()
  act()
  expect(await scanning).toBe(expected)
  expect(camera.stopScan).toHaveBeenCalledOnce()
  expect(document.querySelector('.finder, .is-scanning')).toBeNull()
  expect(pages).toHaveLength(1)
})

test('without leave to use the camera the code can be typed, once for a double tap', async () => {
  camera.startScan.mockRejectedValue(new Error('denied'))
  const success = vi.fn()
  const scanning = scan({ success })
  await scan({ success })
  await vi.waitFor(() => expect(layers.modals).toHaveLength(1))
  expect(document.querySelector('.finder, .is-scanning')).toBeNull()
  layers.modals[0].settle({ confirm: true, cancel: false, text: ' A-1 ' })
  await scanning
  expect(success).toHaveBeenCalledWith({ result: 'A-1', scanType: 'TYPED' })
})

import { reactive, watch } from 'vue'

export interface ModalOptions {
  title?: string
  content?: string
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
  /** The back key leaves it open: the person has to choose. */
  compulsory?: boolean
  /** A line to type into, with this placeholder. */
  input?: string
  /** What stands in that line at first. */
  typed?: string
  /** Names and routes of pages that the person may want to read before choosing. */
  reads?: Record<string, string>
}

export interface ModalResult {
  confirm: boolean
  cancel: boolean
  /** What was typed into a dialog with an input. */
  text?: string
  /** Nobody has answered: it was no longer so. */
  isWithdrawn?: boolean
  /** Nothing chosen yet: this page is to be read first. */
  read?: string
}

interface OpenModal extends ModalOptions {
  id: number
  /** Its `content` at first. */
  opened?: string
  settle(result: ModalResult): void
}

interface Cover {
  title: string
  /** Its page is on top. */
  isSeen(): boolean
}

interface OpenSheet {
  items: string[]
  settle(index: number): void
}

type ToastIcon = 'none' | 'success' | 'error'

/** What the system shows over every page; drawn by `SystemLayers`. */
export const layers = reactive({
  toast: null as null | { title: string; icon: ToastIcon; mask: boolean },
  loading: null as null | { title: string; mask: boolean },
  /** They belong to a tap (`coverPage`), and no other answer lifts them. */
  covers: [] as Cover[],
  /** Dialogs queue: the first one shows. */
  modals: [] as OpenModal[],
  sheet: null as null | OpenSheet,
  /** The navigation bar's busy mark. */
  busy: false,
})

let nextModal = 1

/** Whether both only tell something, and the same. */
const isSameNotice = (one: ModalOptions, other: ModalOptions) =>
  [one, other].every(({ showCancel, input }) => showCancel === false && !input) &&
  one.title === other.title &&
  one.content === other.content

export const showModal = (options: ModalOptions) =>
  new Promise<ModalResult>((resolve) => {
    const id = nextModal++
    const settle = (result: ModalResult) => {
      const index = layers.modals.findIndex((modal) => modal.id === id)
      if (index < 0) return
      layers.modals.splice(index, 1)
      resolve(result)
      // An outage refuses many requests in the same words: nobody has to close them one by one.
      layers.modals.find((waiting) => isSameNotice(options, waiting))?.settle(result)
    }
    layers.modals.push({ showCancel: true, ...options, id, opened: options.content, settle })
  })

/**
 * Says more than a notice that is open, in its place; where none was opened with these words, in a dialog of its own.
 * Whoever has opened the notice hears that it has been read.
 */
export const showInPlaceOf = (notice: string, options: ModalOptions) => {
  const open = layers.modals.find(({ opened }) => opened === notice)
  if (!open) return showModal(options)
  const endNotice = open.settle
  return new Promise<ModalResult>((resolve) => {
    const settle = (result: ModalResult) => {
      endNotice({ confirm: true, cancel: false })
      resolve(result)
    }
    Object.assign(open, { showCancel: true, ...options, settle })
  })
}

/** Fulfilled once the person has closed every dialog: what a refusal leads to waits until it has been read. */
export const dialogsClosed = () =>
  new Promise<void>((resolve) => {
    if (!layers.modals.length) return resolve()
    const stop = watch(
      () => layers.modals.length,
      (open) => {
        if (open) return
        stop()
        resolve()
      },
    )
  })

/** What they tell is no longer so. True if one was open. */
export const withdrawNotices = (content: string) => {
  const open = layers.modals.filter((one) => one.content === content)
  for (const modal of open) modal.settle({ confirm: false, cancel: true, isWithdrawn: true })
  return open.length > 0
}

/** Takes them away unanswered: somebody else holds the phone now, and it was not he who was asked. */
export const dropModals = () => {
  layers.modals.splice(0)
}

let toastTimer = 0

export const hideToast = () => {
  clearTimeout(toastTimer)
  layers.toast = null
}

export const showToast = (
  title: string,
  {
    icon = 'none',
    mask = false,
    duration = 1500,
  }: { icon?: ToastIcon; mask?: boolean; duration?: number } = {},
) => {
  hideToast()
  layers.toast = { title, icon, mask }
  toastTimer = window.setTimeout(hideToast, duration)
}

/**
 * The loading indicator; `mask` holds back every tap. Any answer of the back end hides it: what somebody sends is covered
 * by `coverPage`.
 */
export const showLoadingIndicator = (title = '', { mask = false } = {}) => {
  layers.loading = { title, mask }
}

export const hideLoadingIndicator = () => {
  layers.loading = null
}

/** What turns on the screen now; a dialog can be answered over every cover. */
export const shownIndicator = () => {
  const cover = !layers.modals.length && !layers.sheet && layers.covers.filter((one) => one.isSeen()).at(-1)
  return cover ? { title: cover.title, mask: true } : layers.loading
}

/** The position of the chosen item, -1 when the person chose none. */
export const showActionSheet = (items: string[]) =>
  new Promise<number>((resolve) => {
    layers.sheet?.settle(-1)
    const settle = (index: number) => {
      layers.sheet = null
      resolve(index)
    }
    layers.sheet = { items, settle }
  })

/** Closes the uppermost of these layers for the back key; false when none is open. */
export const dismissTopLayer = () => {
  if (layers.sheet) layers.sheet.settle(-1)
  else if (layers.modals[0]) {
    if (!layers.modals[0].compulsory) layers.modals[0].settle({ confirm: false, cancel: true })
  } else return false
  return true
}

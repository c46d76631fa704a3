import { showImagePreview as show } from 'vant'
import 'vant/es/image-preview/style/index'

export const showImagePreview = (images: string[], startPosition: number, onClose: () => void) =>
  show({ images, startPosition, onClose, closeable: true, closeOnPopstate: false })

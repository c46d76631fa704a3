import type { Numeric, ServerLink } from '@/common/records'
import { toNumber } from '@/common/values'

/** Cells on a grid that the operator drew 280 pixels wide. */
export interface SquareCell {
  data: {
    thumb?: string
    link?: ServerLink | string
    path?: string
    beginOver?: Numeric
    endStart?: Numeric
  }
  style: Record<string, string>
}

const DESIGN_WIDTH = 280
const MODEL_WITH_BORDER = 5

/** Scales the cells to the window; the height is a share of its width, in hundredths. */
export const layOutSquare = (
  cells: SquareCell[],
  { model, gap, width, edge }: { model: number; gap: number; width: number; edge: number },
) => {
  const room = model === MODEL_WITH_BORDER ? width + 4 * gap - 2 * edge : width
  const scale = ([key, value]: [string, string]): [string, string] => {
    if (!['top', 'left', 'width', 'height'].includes(key) || !String(value).includes('px'))
      return [key, value]
    const length = (parseFloat(value) / DESIGN_WIDTH) * (room - 2 * gap)
    return [key, `${key === 'width' || key === 'height' ? length - 2 * gap : length}px`]
  }
  const spans = cells
    .filter(({ data, style }) => Object.keys(style ?? {}).length && data.endStart !== undefined)
    .map(({ data }) => toNumber(data.endStart) - toNumber(data.beginOver) + 1)
  const rows = Math.max(0, ...spans)
  const placed = cells.map(({ data, style }) => ({
    data,
    style: Object.fromEntries(Object.entries(style ?? {}).map(scale)),
  }))
  // Cells that span few rows may still lie far down.
  const lowest = Math.max(
    ...placed.map(({ style }) => toNumber(style.top) + toNumber(style.height) + 2 * gap),
  )
  return {
    /** Keeps the cells in the middle. */
    offset: (width - room + 2 * gap) / 2,
    height: Math.max((100 * (rows || model)) / model, (100 * lowest) / width),
    cells: placed,
  }
}

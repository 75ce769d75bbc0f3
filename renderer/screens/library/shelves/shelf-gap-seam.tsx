import { useTranslation } from '@pages/foundation/texts/translate'
import { LARGEST_SHELF_GAP, normalizeShelfGap, SHELF_GAP_SNAP } from '@shared/library/library-rules'
import { clamp } from '@shared/utils/clamp'
import { type KeyboardEvent, type PointerEvent, use, useRef } from 'react'
import { ShelfGapsContext } from './bookshelf-context'

const MIN_GRAB_WIDTH = 8
const LARGE_STEP = 50

type ShelfGapSeamProps = {
  readonly projectId: number
  readonly name: string
  /** The writer's own gap. */
  readonly gap: number
  /** All the space before the book. */
  readonly space: number
}

/** A change by pointer or by keys, which is previewed until it ends. */
type Change = { readonly start: number; readonly value: number; readonly pointerX?: number }

/** The handle before a book by which space is opened and closed. */
export function ShelfGapSeam({ projectId, name, gap, space }: ShelfGapSeamProps) {
  const { t } = useTranslation()
  const { previewGaps, saveGaps } = use(ShelfGapsContext)!
  const change = useRef<Change>(null)

  const preview = (value: number) => {
    change.current = { start: gap, ...change.current, value }
    previewGaps([{ projectId, gapBefore: value }])
  }
  const commit = () => {
    const { start, value } = change.current ?? { start: gap, value: gap }
    change.current = null
    if (value !== start) saveGaps([{ projectId, gapBefore: value }])
  }
  const onPointerDown = ({ button, clientX, currentTarget, pointerId }: PointerEvent) => {
    if (button !== 0) return
    currentTarget.setPointerCapture(pointerId)
    change.current = { start: gap, value: gap, pointerX: clientX }
  }
  const onPointerMove = ({ clientX }: PointerEvent) => {
    const { start = gap, pointerX } = change.current ?? {}
    if (pointerX !== undefined) preview(normalizeShelfGap(start + clientX - pointerX))
  }
  const onPointerCancel = () => {
    preview(change.current?.start ?? gap)
    commit()
  }
  const onKeyDown = (event: KeyboardEvent) => {
    const value = gapAfterKey(event, change.current?.value ?? gap)
    if (value === undefined) return
    event.preventDefault()
    preview(clamp(value, 0, LARGEST_SHELF_GAP))
  }
  return (
    <hr
      tabIndex={0}
      className="shelf-seam"
      style={{ width: Math.max(MIN_GRAB_WIDTH, space) }}
      aria-orientation="vertical"
      aria-label={t('overview.library.spaceBefore', { name })}
      aria-description={t('overview.library.spaceHint')}
      aria-valuemin={0}
      aria-valuemax={LARGEST_SHELF_GAP}
      aria-valuenow={gap}
      {...{ onPointerDown, onPointerMove, onPointerCancel, onKeyDown }}
      onPointerUp={commit}
      onKeyUp={commit}
      onBlur={commit}
      onDoubleClick={() => gap !== 0 && saveGaps([{ projectId, gapBefore: 0 }])}
    />
  )
}

function gapAfterKey({ key, shiftKey }: KeyboardEvent, gap: number): number | undefined {
  // A smaller first step would be stored as no gap.
  const step = shiftKey ? LARGE_STEP : SHELF_GAP_SNAP
  return {
    ArrowRight: gap + step,
    ArrowLeft: gap - step,
    Delete: 0,
    Backspace: 0,
    Home: 0,
    End: LARGEST_SHELF_GAP,
  }[key]
}

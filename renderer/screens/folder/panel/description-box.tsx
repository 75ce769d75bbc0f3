/*
 * A scrolling box whose lower edge can be dragged. While a drag runs, the height lives in local
 * state, and the finished size goes to the caller, whose height prop then counts again.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import { useResizeSeparator } from '@pages/workspace/panels/use-resize-separator'
import { type ReactNode, useRef, useState } from 'react'

const DEFAULT_HEIGHT = 240
const SMALLEST_HEIGHT = 120

type DescriptionBoxProps = {
  readonly height: number | undefined
  readonly onHeightChange: (height: number) => void
  readonly children: ReactNode
}

/** Holds a text of any length in the height that the writer gives it. */
export function DescriptionBox({
  height = DEFAULT_HEIGHT,
  onHeightChange,
  children,
}: DescriptionBoxProps) {
  const { t } = useTranslation()
  const box = useRef<HTMLDivElement>(null)
  const [draggedHeight, setDraggedHeight] = useState<number | null>(null)
  const { handleProps } = useResizeSeparator({
    label: t('planning.resizeFolderDescription'),
    axis: 'vertical',
    size: height,
    minSize: SMALLEST_HEIGHT,
    // Leaves 120 px of the panel for the rest: 700 px allow a box of 580. At 240 px or less, or
    // before a panel is found, the maximum falls to the minimum.
    maxSize: () => {
      const panel = box.current?.closest('.inspector-surface')
      return Math.max(SMALLEST_HEIGHT, (panel?.clientHeight ?? 0) - SMALLEST_HEIGHT)
    },
    onSizePreview: setDraggedHeight,
    // The preview is dropped, since it would otherwise keep outranking the height prop.
    onSizeChange: size => {
      setDraggedHeight(null)
      onHeightChange(size)
    },
  })
  return (
    <>
      <div
        ref={box}
        className="-ms-4 -me-1.5 overflow-y-auto ps-4 pe-1.5"
        style={{ height: draggedHeight ?? height }}
      >
        {children}
      </div>
      <div {...handleProps} className="description-resize" />
    </>
  )
}

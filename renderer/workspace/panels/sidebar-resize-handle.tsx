import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useResizeSeparator } from './use-resize-separator'

const MOVEMENT_THRESHOLD_PX = 6

type SidebarResizeHandleProps = {
  readonly width: number
  readonly isOpen?: boolean
  readonly setWidth: (width: number) => void
  /** Hears of widths on the way, at most once a frame. */
  readonly onWidthPreview?: (width: number) => void
  readonly setDragging?: (isDragging: boolean) => void
  /** Lets the panel be dragged shut, and open again. */
  readonly onOpenChange?: (isOpen: boolean) => void
  readonly minWidth?: number
  readonly maxWidth?: number
  /** A panel that is let go below this width closes. */
  readonly collapseThreshold?: number
  readonly defaultWidth?: number
  /** The edge of the panel that the handle stands on. */
  readonly side?: 'left' | 'right'
  readonly variant?: 'grip' | 'border'
  readonly className?: string
}

/** The edge of a side panel, by which it is made wider or narrower. */
export function SidebarResizeHandle({
  width,
  isOpen = true,
  setWidth,
  onWidthPreview,
  setDragging,
  onOpenChange,
  minWidth = 320,
  maxWidth = 600,
  collapseThreshold = minWidth,
  defaultWidth,
  side = 'right',
  variant = 'grip',
  className,
}: SidebarResizeHandleProps) {
  const { t } = useTranslation()
  const open = () => {
    if (!isOpen) onOpenChange?.(true)
  }
  const commit = (size: number) => {
    if (size < collapseThreshold && (isOpen || size <= width)) return onOpenChange?.(false)
    setWidth(isOpen ? size : Math.max(minWidth, size))
    open()
  }
  const { handleProps, isResizing } = useResizeSeparator({
    label: t('common.shared.resizeSidebar'),
    axis: 'horizontal',
    size: width,
    minSize: isOpen ? minWidth : width,
    maxSize: maxWidth,
    previewMinSize: isOpen && onOpenChange ? 0 : undefined,
    direction: side === 'left' ? -1 : 1,
    movementThreshold: MOVEMENT_THRESHOLD_PX,
    onSizeChange: commit,
    // always given: without it, widths on the way would count as chosen ones, and close the panel
    onSizePreview: size => onWidthPreview?.(size),
    onResizeStateChange: setDragging,
  })
  const reset = () => {
    const size = Math.max(minWidth, Math.min(maxWidth, defaultWidth ?? width))
    onWidthPreview?.(size)
    setWidth(size)
    open()
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: its role comes with the other properties
    <div
      {...handleProps}
      className={mergeClassNames('sidebar-resize-handle', className)}
      data-side={side}
      data-variant={variant}
      data-resizing={isResizing || undefined}
      onPointerDown={event => {
        event.stopPropagation()
        handleProps.onPointerDown(event)
      }}
      onDoubleClick={reset}
    />
  )
}

/*
 * Draws one book at the place its row gives it, and makes it draggable. The drag starts on the
 * book itself, while the seam before it handles the gap. How a running drag would affect this book
 * comes in from the shelf as props.
 */
import { useDraggable } from '@dnd-kit/core'
import type { LibraryProject } from '@pages/foundation/data/library/project-lists'
import { memo, type PointerEvent } from 'react'
import { StandingBook } from '../books/standing-book'
import { ShelfBookMenuItems } from '../menus/shelf-book-menu-items'
import { type PackedBook, ROW_INSET } from './pack-shelf'
import { ShelfGapSeam } from './shelf-gap-seam'

type ShelfBookItemProps = PackedBook<LibraryProject> & {
  readonly bottom: number
  readonly seriesName: string | undefined
  readonly isOpen: boolean
  /**
   * Undefined for the last book of a row. It travels with the drag data.
   */
  readonly nextInRowId: number | undefined
  /** The side on which the dragged book would land. */
  readonly dropSide: 'before' | 'after' | undefined
  /** How far this book would be pushed. */
  readonly pushOffset: number | undefined
  readonly onOpen: (projectId: number) => void
}

/**
 * `memo` compares props one by one, so the box arrives as single numbers: packing builds new box
 * objects each time.
 */
export const ShelfBookItem = memo(function ShelfBookItem(props: ShelfBookItemProps) {
  const {
    project,
    left,
    bottom,
    width,
    height,
    gap,
    seriesName,
    isOpen,
    nextInRowId,
    pushOffset,
    onOpen,
  } = props
  const { node, setNodeRef, listeners, isDragging } = useDraggable({
    id: project.id,
    data: { nextInRowId },
  })
  // React also bubbles presses up from the book's menus and popovers.
  const beginDrag = (event: PointerEvent) => {
    if ((event.target as Element).closest('.book')) listeners?.onPointerDown?.(event)
  }
  // The seam gets both the stored gap and the space really laid out: a stored 20 between two
  // spines takes 22, and a gap that fits no row takes 0. A `pushOffset` of 0 still draws the push
  // mark.
  return (
    <div
      ref={setNodeRef}
      className="shelf-slot"
      data-book-id={project.id}
      data-dragged={isDragging || undefined}
      data-drop-side={props.dropSide}
      style={{ left: ROW_INSET + left, bottom, width, height }}
      onPointerDown={beginDrag}
    >
      <ShelfGapSeam
        projectId={project.id}
        name={project.name}
        gap={project.shelf_gap_before}
        space={gap}
      />
      <StandingBook
        {...{ project, seriesName, isOpen, onOpen }}
        slot={node}
        menuItems={<ShelfBookMenuItems project={project} />}
      />
      {pushOffset !== undefined && (
        <span className="shelf-push" style={{ translate: pushOffset }} />
      )}
    </div>
  )
})

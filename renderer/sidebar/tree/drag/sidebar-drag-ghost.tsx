import {
  DragOverlay,
  type DragStartEvent,
  type Modifier,
  useDndContext,
  useDndMonitor,
} from '@dnd-kit/core'
import { getEventCoordinates } from '@dnd-kit/utilities'
import { isManuscriptDrop } from '@pages/features/manuscripts/entries/entry-drops'
import { ManuscriptEntryGlyph } from '@pages/features/manuscripts/entries/entry-glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useAtom } from 'jotai'
import { useEffect, useState } from 'react'
import { activeSidebarDragAtom, markSidebarDragging, readSidebarDrag } from './active-sidebar-drag'

const BESIDE_POINTER_PX = 14

/**
 * Puts the dragged name next to the pointer. The row is as wide as the sidebar, so the name would be far from it or
 * cover the target.
 */
const besidePointer: Modifier = ({ activatorEvent, draggingNodeRect, transform }) => {
  const start = activatorEvent && getEventCoordinates(activatorEvent)
  if (!start || !draggingNodeRect) return transform
  return {
    ...transform,
    x: transform.x + start.x - draggingNodeRect.left + BESIDE_POINTER_PX,
    y: transform.y + start.y - draggingNodeRect.top + BESIDE_POINTER_PX,
  }
}

/**
 * Releasing a row where it was picked up is a click. dnd-kit stops that event before the link's handler, so the
 * browser would follow the link itself, out of the program.
 */
function cancelClickOnRelease() {
  const over = new AbortController()
  const options = { capture: true, signal: over.signal }
  window.addEventListener('click', event => event.preventDefault(), options)
  for (const end of ['pointerup', 'pointercancel']) {
    window.addEventListener(end, () => setTimeout(() => over.abort()), options)
  }
}

/** Follows the pointer while a row of the sidebar is dragged, and lets the whole page know of it. */
export function SidebarDragGhost() {
  const [item, setItem] = useAtom(activeSidebarDragAtom)
  const [isByPointer, setIsByPointer] = useState(false)
  const forget = () => setItem(null)
  useDndMonitor({
    onDragStart: ({ active, activatorEvent }: DragStartEvent) => {
      setItem(readSidebarDrag(active.data.current))
      setIsByPointer(activatorEvent instanceof MouseEvent)
      if (activatorEvent instanceof MouseEvent) cancelClickOnRelease()
    },
    onDragEnd: forget,
    onDragCancel: forget,
  })
  const isDragging = item !== null
  useEffect(() => {
    markSidebarDragging(isDragging)
    return () => void markSidebarDragging(false)
  }, [isDragging])
  return (
    <DragOverlay
      dropAnimation={null}
      modifiers={[besidePointer]}
      zIndex={90}
      className="pointer-events-none"
    >
      {item && isByPointer && <Ghost name={item.name} />}
    </DragOverlay>
  )
}

function Ghost({ name }: { readonly name: string }) {
  const { t } = useTranslation()
  const { over } = useDndContext()
  if (!isManuscriptDrop(over?.data.current?.type))
    return <div className="sidebar-drag-ghost">{name}</div>
  return (
    <div className="flex w-fit max-w-64 items-center gap-2 rounded-md bg-popover p-2 pe-3 text-foreground shadow-md">
      <ManuscriptEntryGlyph type="segment" />
      <span className="grid">
        <span className="truncate">{name}</span>
        <span className="text-xs text-muted-foreground">{t('manuscript.panel.dragGhost')}</span>
      </span>
    </div>
  )
}

/*
 * Offers a left and a right target while a tab is being dragged and splits the view on the side
 * where it is dropped. The side under the pointer is local state, used only for highlighting. The
 * dragged tab lives in a shared atom, and clearing it when the drag ends is what makes the zones
 * go away.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import type { PaneRef, PaneSide } from '@pages/workspace/tabs/workspace-tab'
import { useSetAtom } from 'jotai'
import { type DragEvent, useEffect, useState } from 'react'
import { draggedTabAtom, readDraggedTab } from '../tabs/dragged-tab'
import { useActionThenWrite } from '../tabs/use-resume-writing'
import { useTabActions } from '../tabs/use-tab-actions'

/**
 * The const assertion keeps the sides and text keys as literals, as the typed calls below need.
 */
const sides = [
  ['left', 'workspace.split.tileToLeft'],
  ['right', 'workspace.split.tileToRight'],
] as const

/** Two places over the page, where a dragged tab is put beside what is shown. */
export function SplitDropZones({ draggedTab }: { readonly draggedTab: PaneRef }) {
  const { t } = useTranslation()
  const { splitWith } = useTabActions()
  const toWriting = useActionThenWrite()
  const [dropSide, setDropSide] = useState<PaneSide | null>(null)
  useForgetDraggedTab()

  const drop = (event: DragEvent, side: PaneSide) => {
    event.preventDefault()
    // Data carried by the event wins, and the tab from the props steps in when there is none.
    // toWriting only wraps the action, hence the second call.
    toWriting(() => splitWith(side, readDraggedTab(event) ?? draggedTab))()
  }
  return (
    <div className="split-drop-zones">
      {sides.map(([side, label]) => (
        // biome-ignore lint/a11y/noStaticElementInteractions: tabs are dropped here, nothing is pressed
        <div
          key={side}
          className="split-drop-zone"
          data-over={dropSide === side || undefined}
          onDragOver={event => {
            // Browsers refuse a drop on an element unless its dragover event is cancelled.
            event.preventDefault()
            setDropSide(side)
          }}
          onDragLeave={() => setDropSide(null)}
          onDrop={event => drop(event, side)}
        >
          <p className="font-semibold">{t(label)}</p>
          <p className="max-w-full truncate text-muted-foreground">{draggedTab.name}</p>
        </div>
      ))}
    </div>
  )
}

/** Removes the drop zones however the drag ends. */
function useForgetDraggedTab() {
  const setDraggedTab = useSetAtom(draggedTabAtom)
  useEffect(() => {
    const forget = () => setDraggedTab(null)
    // Listening on the window covers a drag that ends outside the zones. A drop in a zone reaches
    // the zone's handler first, so the tab is read before it is forgotten.
    window.addEventListener('dragend', forget)
    window.addEventListener('drop', forget)
    return () => {
      window.removeEventListener('dragend', forget)
      window.removeEventListener('drop', forget)
    }
  }, [setDraggedTab])
}

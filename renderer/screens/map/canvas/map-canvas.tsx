import { conceptsById, useConcepts } from '@pages/foundation/data/concepts/concepts'
import { useMapPins } from '@pages/foundation/data/maps/maps'
import { useCurrentNames } from '@pages/foundation/data/mentions/current-names'
import { useProjectNotes } from '@pages/foundation/data/notes/notes'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useSetAtom } from 'jotai'
import { type PointerEvent, useEffect, useRef } from 'react'
import { useStore } from '../document/store'
import { withConceptNames } from '../drawing/draw-regions'
import { NO_NAMES, useMapEditor, useToolState } from '../editing/map-editor'
import { recentMapIconsAtom } from '../editing/recent-sprites'
import { mountCanvas } from './mount-canvas'
import { PinButtons } from './pin-buttons'
import { ToolCursor } from './tool-cursor'

type Props = {
  /** For a new map: its button is gone with the map that was open before. */
  readonly takesFocus: boolean
}

export function MapCanvas({ takesFocus }: Props) {
  const { t } = useTranslation()
  const editor = useMapEditor()
  const element = useRef<HTMLDivElement>(null)
  const cursor = useRef<HTMLDivElement>(null)
  const canvas = useRef<ReturnType<typeof mountCanvas>>(null)
  const recordRecentMapIcon = useSetAtom(recentMapIconsAtom)
  const { data: pins } = useMapPins(editor.document.id)
  const { data: concepts } = useConcepts(editor.document.projectId)
  const { data: names } = useCurrentNames(editor.document.projectId)
  const { data: notes } = useProjectNotes(editor.document.projectId, {
    enabled: pins?.some(pin => pin.pin_type === 'note') ?? false,
  })
  const isLoading = useStore(editor.document, ({ storedLand }) => storedLand === 'loading')
  const tool = useToolState('selectedTool')
  const isRelocating = useToolState('relocatingPinId') !== null

  useEffect(() => {
    canvas.current = mountCanvas(element.current!, editor, recordRecentMapIcon)
    return canvas.current.unmount
  }, [editor, recordRecentMapIcon])

  useEffect(() => {
    if (takesFocus) element.current!.focus()
  }, [takesFocus])

  // a region keeps the last name of a concept that is deleted for good
  useEffect(() => {
    const { document } = editor
    if (names) document.set({ state: withConceptNames(document.map, names.concept) })
  }, [editor, names])

  // biome-ignore lint/correctness/useExhaustiveDependencies: the renderer reads them from the query cache
  useEffect(() => canvas.current?.redrawPins(), [pins, concepts, names, notes])

  const moveCursor = ({ clientX, clientY, currentTarget }: PointerEvent) => {
    const { left, top } = currentTarget.getBoundingClientRect()
    cursor.current!.style.translate = `${clientX - left}px ${clientY - top}px`
  }

  return (
    <div
      ref={element}
      role="application"
      aria-label={t('mapTools.canvas')}
      aria-busy={isLoading}
      // Focusable, so that a press takes the focus from the panel's fields. In the tab order, since a closing dialog
      // returns the focus only to tabbable elements, and would choose the first pin.
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it has keys of its own
      tabIndex={0}
      data-tool={isRelocating ? 'pin' : tool}
      className="map-canvas"
      onPointerMove={moveCursor}
    >
      <PinButtons
        pins={pins ?? []}
        pinned={{
          concepts: conceptsById(concepts),
          names: names ?? NO_NAMES,
          notes: notes ?? [],
        }}
        onNudge={(pin, offset) => canvas.current?.nudgePin(pin, offset)}
        onNudged={pin => canvas.current?.storeNudgedPin(pin)}
      />
      <div ref={cursor} className="map-cursor">
        <ToolCursor />
      </div>
    </div>
  )
}

/*
 * Gives each pin marker a hidden button, so that pins can be reached, opened and moved without a
 * pointer. Focus selects the pin and brings it into view, a click opens its preview, and arrow
 * keys nudge it. Moving is split in two: `onNudge` runs at each key press, and `onNudged` once
 * when the key is released or the focus leaves.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import type { MapPin } from '@shared/maps/map-pin'
import { type KeyboardEvent, useEffect, useLayoutEffect, useRef } from 'react'
import { type PinMarker, type Pinned, pinMarkers } from '../drawing/draw-pins'
import { useMapEditor, useMapState, useToolState } from '../editing/map-editor'
import { reveal } from '../editing/selection-edits'
import { NOTHING_SELECTED } from '../editing/tool-state'
import { type Point, plus } from '../geometry/points'
import { toScreen } from '../geometry/view'

/** In screen pixels. */
const STEP = 8

/**
 * Looked up by `event.key`; other keys find nothing and are left alone.
 */
const DIRECTIONS: Readonly<Record<string, Point>> = {
  ArrowLeft: { x: -STEP, y: 0 },
  ArrowRight: { x: STEP, y: 0 },
  ArrowUp: { x: 0, y: -STEP },
  ArrowDown: { x: 0, y: STEP },
}

type Moves = {
  readonly onNudge: (pin: MapPin, offset: Point) => void
  readonly onNudged: (pin: MapPin) => void
}

type Props = Moves & {
  readonly pins: readonly MapPin[]
  readonly pinned: Pinned
}

/** The pins are drawn on a canvas: these buttons are for the keyboard and for screen readers. */
export function PinButtons({ pins, pinned, ...moves }: Props) {
  const canvas = useMapState(state => state.canvas)
  const display = useMapState(state => state.display)
  return pinMarkers({ canvas, display }, pins, pinned).map(marker => (
    <PinButton key={marker.pin.id} marker={marker} {...moves} />
  ))
}

function PinButton({ marker, onNudge, onNudged }: Moves & { readonly marker: PinMarker }) {
  const { t } = useTranslation()
  const editor = useMapEditor()
  const { document, tools } = editor
  const button = useRef<HTMLButtonElement>(null)
  // A ref, since it is read in handlers alone and needs no render.
  const isNudged = useRef(false)
  const { pin, label } = marker

  const takesFocus = useToolState('pinToFocus') === pin.id
  useEffect(() => {
    if (!takesFocus) return
    button.current!.focus()
    // The request is used up once met; otherwise a button mounted later for the same pin would
    // take the focus again.
    tools.set({ pinToFocus: null })
  }, [takesFocus, tools])

  useLayoutEffect(() => {
    // Both are held from the mount. It has to be a layout effect: its cleanup runs while the
    // button is still in the page and can be the active element, whereas that of `useEffect` may
    // come after the removal.
    const element = button.current!
    const canvas = element.parentElement!
    // keeps the focus on the map when the pin is deleted
    return () => {
      if (element === element.ownerDocument.activeElement) canvas.focus()
    }
  }, [])

  const select = () => {
    tools.set({ ...NOTHING_SELECTED, selectedPinId: pin.id })
    reveal(editor, marker)
  }
  const open = () => {
    // The marker's position is relative to the canvas, the anchor to the window. A canvas at (200,
    // 50) and a marker at (30, 40) give (230, 90).
    const { x, y } = button.current!.parentElement!.getBoundingClientRect()
    const anchor = plus({ x, y }, toScreen(marker, document.map.view))
    tools.set({ pinPreview: { pin, anchor, takesKeys: true } })
  }
  const nudge = (event: KeyboardEvent) => {
    const direction = DIRECTIONS[event.key]
    // Combinations with these modifiers stay free for other shortcuts; Shift does not stop a
    // nudge.
    if (!direction || event.ctrlKey || event.metaKey || event.altKey) return
    // Keeps the arrow keys from scrolling.
    event.preventDefault()
    isNudged.current = true
    onNudge(pin, direction)
  }
  // Serves both key release and blur. Whichever comes first stores the move and clears the flag,
  // so the other does nothing, and focus passing through without a nudge stores nothing.
  const finishNudge = () => {
    if (isNudged.current) onNudged(pin)
    isNudged.current = false
  }
  return (
    <button
      ref={button}
      type="button"
      className="sr-only"
      onFocus={select}
      onClick={open}
      onKeyDown={nudge}
      onKeyUp={finishNudge}
      onBlur={finishNudge}
    >
      {label || t(`common.${pin.pin_type}`)}
    </button>
  )
}

/*
 * Turns stored pins into markers and draws them. `pinMarkers` resolves each pin to a map point, a
 * label, a look and an icon, and drops those that can't be shown; `drawPinMarker` then paints one
 * marker around its point, and `markerBox` tells the area it covers. Drawing and box share
 * `labelStart` and `PIN_FONT`, so a change to the layout has to reach both. The only state kept
 * here between calls is the cache of note labels.
 */
import { resolveConceptIconName } from '@pages/foundation/concepts/concept-icon'
import type { ConceptRow } from '@pages/foundation/data/concepts/concepts'
import type { CurrentNames, MentionNames } from '@shared/content/entity-mentions'
import { deriveNoteLabel } from '@shared/content/note-label'
import type { MapPin } from '@shared/maps/map-pin'
import type { AppNote } from '@shared/planning/note-record'
import type { Box, Point } from '../geometry/points'
import type { MapEditorState } from '../state/map-state'
import { type PinLook, pinLookOf } from '../state/pin-styles'
import { type Context, isolated } from './canvases'
import { PIN_FONT } from './fonts'
import { loadedPinIcon, NOTE_PIN_ICON, type PinIcon } from './pin-icons'
import type { Measurer } from './text-layout'

const PILL_HEIGHT = 16
const NOTE_LABEL_LENGTH = 32

/** A pin as it is drawn, at its map point. */
export type PinMarker = Point & {
  readonly pin: MapPin
  readonly label: string
  readonly look: PinLook
  readonly icon: PinIcon
}

/** What pins show of their concepts and notes. */
export type Pinned = {
  readonly concepts: ReadonlyMap<number, ConceptRow>
  /** Also of concepts in the trash. */
  readonly names: CurrentNames
  readonly notes: readonly AppNote[]
}

type PinnedNote = Pick<AppNote, 'id' | 'content'>

export const noteLabel = ({ id, content }: PinnedNote, names: MentionNames) =>
  deriveNoteLabel(content, names, id, NOTE_LABEL_LENGTH)

/**
 * Keyed by the note object: a changed note has to arrive as a new object to get a new label, and
 * an entry can go when its note is garbage collected.
 */
const noteLabels = new WeakMap<AppNote, { readonly names: CurrentNames; readonly label: string }>()

/** Pins are drawn with every frame of a drag. */
function cachedNoteLabel(note: AppNote, names: CurrentNames): string {
  const last = noteLabels.get(note)
  // Compared by identity, so a new `names` object renews the label even if its content is equal.
  if (last?.names === names) return last.label
  const label = noteLabel(note, names)
  noteLabels.set(note, { names, label })
  return label
}

/** What the pin's concept or note is called today. */
function targetName({ pin_type, ref_id }: MapPin, { names, notes }: Pinned) {
  if (pin_type === 'concept') return names.concept[ref_id]
  const note = notes.find(({ id }) => id === ref_id)
  return note && cachedNoteLabel(note, names)
}

/** The visible pins: none for a concept that has been deleted for good, or for a note in the trash. */
export function pinMarkers(
  state: Pick<MapEditorState, 'canvas' | 'display'>,
  pins: readonly MapPin[],
  pinned: Pinned,
): PinMarker[] {
  return pins.flatMap(pin => {
    const isConcept = pin.pin_type === 'concept'
    // Positions are stored as text, in fractions of the canvas: '0.5' on a canvas 800 wide gives
    // 400.
    const x = Number.parseFloat(pin.x) * state.canvas.width
    const y = Number.parseFloat(pin.y) * state.canvas.height
    const name = targetName(pin, pinned)
    const isHidden = isConcept && !state.display.visibility.concepts
    // The sum is NaN if either coordinate is. Only an undefined name drops the pin; an empty one
    // doesn't.
    if (!Number.isFinite(x + y) || name === undefined || isHidden) return []
    // A concept can have a name but no row; its pin is still drawn, without a colour or icon from
    // the row.
    const row = isConcept ? pinned.concepts.get(pin.ref_id) : undefined
    const look = pinLookOf(state, pin, row?.concept_types?.color)
    const conceptIcon = resolveConceptIconName(row?.concepts.icon, row?.concept_types?.icon)
    const icon = {
      name: isConcept ? conceptIcon : NOTE_PIN_ICON,
      color: look.style === 'icon-only' ? look.colorHex : '#ffffff',
    }
    // A concept pin's own label wins unless it is null or empty; a note pin's stored label is
    // ignored.
    return { pin, x, y, look, icon, label: (isConcept && pin.label) || name }
  })
}

/** `pixel` is the length in map points of what counts as a pixel of the marker. */
export function drawPinMarker(context: Context, marker: PinMarker, pixel: number): void {
  const { x, y, look, icon, label } = marker
  isolated(context, () => {
    context.translate(x, y)
    context.scale(pixel, pixel)
    if (look.style !== 'icon-only') drawPill(context, look)
    if (look.style !== 'solid-pill') drawIcon(context, icon, look.style === 'icon-only' ? 20 : 11)
    drawLabel(context, label, look)
  })
}

function drawPill(context: Context, look: PinLook): void {
  const width = look.style === 'solid-pill' ? 24 : 18
  const radius = Math.min(look.borderRadius, PILL_HEIGHT / 2)
  context.beginPath()
  context.roundRect(-width / 2, -PILL_HEIGHT / 2, width, PILL_HEIGHT, radius)
  context.fillStyle = look.colorHex
  context.fill()
  if (look.borderWidth === 0) return
  context.strokeStyle = look.borderColorHex
  context.lineWidth = look.borderWidth
  context.stroke()
}

/** A dot stands in for an icon that has not loaded. */
function drawIcon(context: Context, icon: PinIcon, size: number): void {
  const image = loadedPinIcon(icon)
  if (image) {
    context.drawImage(image, -size / 2, -size / 2, size, size)
    return
  }
  context.beginPath()
  context.arc(0, 0, size / 4, 0, 2 * Math.PI)
  context.fillStyle = icon.color
  context.fill()
}

/**
 * For a pill this is half its width, 12 or 9, a gap of 4, and the half of the border that lies
 * outside its edge: a solid pill with a border of 2 gives 17.
 */
const labelStart = (look: PinLook) => (look.style === 'solid-pill' ? 16 : 13) + look.borderWidth / 2

/** What a marker and its name cover of the map. */
export function markerBox(measurer: Measurer, marker: PinMarker, pixel: number): Box {
  const { x, y, look, label } = marker
  measurer.font = PIN_FONT
  const start = labelStart(look)
  const width = start + measurer.measureText(label).width
  // The box reaches as far left of the point as the label starts to its right. With a start of 13,
  // a text 40 wide and a `pixel` of 1, it runs from x - 13 to x + 53.
  return {
    x: x - start * pixel,
    y: y - (PILL_HEIGHT / 2) * pixel,
    width: (start + width) * pixel,
    height: PILL_HEIGHT * pixel,
  }
}

function drawLabel(context: Context, label: string, look: PinLook): void {
  const x = labelStart(look)
  context.font = PIN_FONT
  context.textBaseline = 'middle'
  context.lineJoin = 'round'
  context.lineWidth = 3
  context.strokeStyle = 'rgba(255,255,255,0.85)'
  context.fillStyle = look.textColorHex
  // Outline first, so that the fill covers its inner half and 1.5 of the 3 remain around the
  // letters.
  context.strokeText(label, x, 0)
  context.fillText(label, x, 0)
}

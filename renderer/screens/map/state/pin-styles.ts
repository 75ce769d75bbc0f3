/*
 * Cleans, edits and resolves the look of map pins. Overrides are stored sparsely, in one record
 * for concepts and one for notes, keyed by id. Every edit runs its record through the same
 * normalizer that reads stored maps, so both obey the same limits, and `pinLookOf` lays the result
 * over the defaults when a pin is drawn.
 */
import type { PinTarget } from '@shared/maps/map-pin'
import { oneOf } from '@shared/utils/one-of'
import { type MapEditorState, type MapPinStyle, PIN_STYLES } from './map-state'
import {
  fieldsOf,
  readBoolean,
  readColor,
  readNumber,
  unlessEmpty,
  withoutUndefined,
} from './read-values'

/**
 * Any pin type other than 'concept' ends up among the notes.
 */
const bucketOf = ({ pin_type }: PinTarget) => (pin_type === 'concept' ? 'concepts' : 'notes')

/** `isLegacy` also reads `showTypeIcon`, which older concept records have in place of `style`. */
export function normalizeMapPinStyles(value: unknown, isLegacy = false) {
  const styles: Record<string, MapPinStyle> = {}
  for (const [key, stored] of Object.entries(fieldsOf(value))) {
    const id = readNumber(key) ?? 0
    const style = unlessEmpty(readPinStyle(fieldsOf(stored), isLegacy))
    // Ids are rounded, so key 12.4 is stored as 12. If two keys round to the same id, the one read
    // later wins.
    if (id > 0 && style) styles[Math.round(id)] = style
  }
  return styles
}

function readPinStyle(stored: Record<string, unknown>, isLegacy: boolean): MapPinStyle {
  const showTypeIcon = isLegacy ? readBoolean(stored.showTypeIcon) : undefined
  // A valid stored `style` wins over `showTypeIcon`. Dropping the undefined fields lets the caller
  // see that a style is empty and remove it.
  return withoutUndefined({
    colorHex: readColor(stored.colorHex),
    textColorHex: readColor(stored.textColorHex),
    borderColorHex: readColor(stored.borderColorHex),
    borderWidth: readNumber(stored.borderWidth, 0, 8),
    borderRadius: readNumber(stored.borderRadius, 0, 24),
    style: oneOf(PIN_STYLES, stored.style) ?? (showTypeIcon === false ? 'solid-pill' : undefined),
    showTypeIcon,
  })
}

/** Restyles all pins of one concept or note. A cleared or invalid value removes its field. */
export function setPinDisplayOverride(
  state: MapEditorState,
  target: PinTarget,
  patch: MapPinStyle,
): MapEditorState {
  const bucket = bucketOf(target)
  const styles = state.display[bucket]
  // An undefined value in the patch has to overwrite the old one here; the cleaning below then
  // removes the field. A border width of 12 is likewise stored as 8.
  const patched = { ...styles, [target.ref_id]: { ...styles[target.ref_id], ...patch } }
  const cleaned = normalizeMapPinStyles(patched, bucket === 'concepts')
  return { ...state, display: { ...state.display, [bucket]: cleaned } }
}

/**
 * Notes ignore `typeColor`. For other pins a null or empty one falls back to the fixed colour.
 */
export const defaultPinLook = ({ pin_type }: PinTarget, typeColor?: string | null) =>
  ({
    colorHex: pin_type === 'note' ? '#38bdf8' : typeColor || '#7c5cff',
    textColorHex: '#111827',
    borderColorHex: '#111827',
    borderWidth: 1.5,
    borderRadius: 24,
    style: 'type-icon',
  }) as Required<Omit<MapPinStyle, 'showTypeIcon'>>

export type PinLook = ReturnType<typeof defaultPinLook>

/**
 * The override is spread last, so its fields win. This relies on stored styles having no undefined
 * fields, which would otherwise blank out a default.
 */
export const pinLookOf = (
  { display }: Pick<MapEditorState, 'display'>,
  target: PinTarget,
  typeColor?: string | null,
): PinLook => ({
  ...defaultPinLook(target, typeColor),
  ...display[bucketOf(target)][target.ref_id],
})

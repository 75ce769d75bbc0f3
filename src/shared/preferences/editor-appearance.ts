/*
 * Mends each appearance field by itself through a schema, then settles the one rule that spans two
 * fields: a background's opacity follows from its colour. For that second step the caller passes
 * the opacity and colour held before the change.
 */
import { z } from 'zod'
import { normalizeHexColor } from '../colors/hex-color'
import { numberWithin } from '../utils/number-within'
import { oneOf } from '../utils/one-of'
import { backgroundImageRules } from './background-image-rules'

const DEFAULT_BACKGROUND_OPACITY = 0.25

const hexColor = field(value => (typeof value === 'string' ? normalizeHexColor(value) : null))
const opacity = field(value => numberWithin(value, 0, 1))

/**
 * How the page behind a document's text looks. Segments and concepts have these columns; whatever a
 * page sends for one becomes something that the editor can show.
 */
export const editorAppearanceSchema = z.object({
  editor_background_color: hexColor,
  editor_background_opacity: opacity,
  editor_text_color: hexColor,
  editor_background_image_id: field(backgroundImageRules.id),
  editor_background_image_opacity: field(backgroundImageRules.opacity),
  editor_background_image_size: field(backgroundImageRules.size),
  editor_background_image_position_x: field(backgroundImageRules.position),
  editor_background_image_position_y: field(backgroundImageRules.position),
  editor_background_image_blur: field(backgroundImageRules.blur),
  editor_background_image_zoom: field(backgroundImageRules.zoom),
  editor_background_image_mode: field(value => oneOf(['custom', 'none', 'studio'], value) ?? null),
})

export type EditorAppearancePatch = z.output<typeof editorAppearanceSchema>

/** The appearance that a change names; of all other fields it holds nothing. */
export function normalizeEditorAppearancePatch(
  change: object,
  previousOpacity: number | null,
  previousColor: string | null,
): EditorAppearancePatch {
  const patch = editorAppearanceSchema.parse(change)
  const { editor_background_color: newColor, editor_background_opacity: newOpacity } = patch
  // A change that touches neither leaves the opacity out, so the earlier one is not overwritten.
  if (newColor === undefined && newOpacity === undefined) return patch
  // No colour means no opacity, even if the change sends one. An unreadable colour such as "red"
  // has become null by now and ends here too.
  if (newColor === null) return { ...patch, editor_background_opacity: null }
  // Undefined means not mentioned and keeps the earlier value; null is a reset and goes on to the
  // default.
  const chosen = newOpacity === undefined ? previousOpacity : newOpacity
  const whenUnset = newColor || previousColor ? DEFAULT_BACKGROUND_OPACITY : null
  // `??` lets a chosen opacity of 0 stand.
  return { ...patch, editor_background_opacity: chosen ?? whenUnset }
}

function field<Value>(normalize: (value: unknown) => Value) {
  // `optional` wraps the transform, so a missing field never reaches its normalizer. Otherwise an
  // unmentioned position would come out as 50.
  return z.unknown().transform(normalize).optional()
}

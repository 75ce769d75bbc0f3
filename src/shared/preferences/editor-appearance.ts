import { z } from 'zod'
import { normalizeHexColor } from '../colors/hex-color'
import { numberWithin } from '../utils/number-within'

const DEFAULT_BACKGROUND_OPACITY = 0.25

const hexColor = field(value => (typeof value === 'string' ? normalizeHexColor(value) : null))
const imageId = field(value => {
  const id = typeof value === 'string' ? Number(value) : value
  return z.int().positive().safeParse(id).data ?? null
})
const opacity = field(value => numberWithin(value, 0, 1))

/**
 * How the page behind a document's text looks. Segments and concepts have these columns; whatever a
 * page sends for one becomes something that the editor can show.
 */
export const editorAppearanceSchema = z.object({
  editor_background_color: hexColor,
  editor_background_opacity: opacity,
  editor_text_color: hexColor,
  editor_background_image_id: imageId,
  editor_background_image_opacity: opacity,
  editor_background_image_size: field(value => oneOf(value, 'contain', 'auto') ?? 'cover'),
  editor_background_image_position_x: field(value => numberWithin(value, 0, 100) ?? 50),
  editor_background_image_position_y: field(value => numberWithin(value, 0, 100) ?? 50),
  editor_background_image_blur: field(value => numberWithin(value, 0, 24) ?? 0),
  editor_background_image_zoom: field(value => numberWithin(value, 0.5, 3) ?? 1),
  editor_background_image_mode: field(value => oneOf(value, 'custom', 'none', 'studio')),
})

export type EditorAppearancePatch = z.output<typeof editorAppearanceSchema>

export const editorAppearanceFields = editorAppearanceSchema.keyof().options

/** The appearance that a change names; of all other fields it holds nothing. */
export function normalizeEditorAppearancePatch(
  change: object,
  previousOpacity: number | null,
  previousColor: string | null,
): EditorAppearancePatch {
  const patch = editorAppearanceSchema.parse(change)
  const { editor_background_color: newColor, editor_background_opacity: newOpacity } = patch
  if (newColor === undefined && newOpacity === undefined) return patch
  if (newColor === null) return { ...patch, editor_background_opacity: null }
  const chosen = newOpacity === undefined ? previousOpacity : newOpacity
  const whenUnset = newColor || previousColor ? DEFAULT_BACKGROUND_OPACITY : null
  return { ...patch, editor_background_opacity: chosen ?? whenUnset }
}

function field<Value>(normalize: (value: unknown) => Value) {
  return z.unknown().transform(normalize).optional()
}

function oneOf<Name extends string>(value: unknown, ...names: readonly Name[]): Name | null {
  return names.find(name => name === value) ?? null
}

import { knownMapIconIds } from '@pages/features/maps/sprites/sprite-catalog'
import { parseJson } from '@shared/utils/parse-json'
import { clampedTo, plus } from '../geometry/points'
import { addElement, byId } from '../state/layer-edits'
import { normalizeMapStamp } from '../state/read-elements'
import { fieldsOf } from '../state/read-values'
import type { MapEditor } from './map-editor'
import type { CopiedStamp } from './tool-settings'
import { selectArt } from './tool-state'

const PASTE_OFFSET = { x: 24, y: 24 }

/** Stricter than a stored stamp: numbers must be numbers, and the sprite must exist. */
export function sanitizeStampRecord(value: unknown): CopiedStamp | null {
  const { x, y, scale, rotation, opacity = 1 } = fieldsOf(value)
  if (![x, y, scale, rotation, opacity].every(Number.isFinite)) return null
  const stamp = normalizeMapStamp({ ...fieldsOf(value), id: '', opacity })
  if (!stamp || stamp.scale <= 0 || !knownMapIconIds.has(stamp.iconId)) return null
  const { id: _, ...copied } = stamp
  return copied
}

/** Returns whether a stamp was copied. */
export function copyStamp({ document, tools, settings }: MapEditor): boolean {
  const stamp = byId(document.map.layers.icons, tools.get().selectedStampIds.at(-1))
  const stampClipboard = sanitizeStampRecord(stamp)
  if (!stampClipboard) return false
  settings.set({ stampClipboard })
  // For other screens. This one pastes its own copy, even if the system refuses.
  navigator.clipboard.writeText(JSON.stringify(stampClipboard)).catch(() => {})
  return true
}

/** Each paste lands one offset further on. */
export function pasteStamp({ document, tools, settings }: MapEditor, clipboardText = ''): boolean {
  const copied = settings.get().stampClipboard ?? sanitizeStampRecord(parseJson(clipboardText))
  if (!copied) return false
  const moved = { ...copied, ...clampedTo(plus(copied, PASTE_OFFSET), document.map.canvas) }
  const id = crypto.randomUUID()
  document.edit(addElement('icons', { id, ...moved }))
  tools.set(selectArt({ selectedStampIds: [id] }))
  settings.set({ stampClipboard: moved })
  return true
}

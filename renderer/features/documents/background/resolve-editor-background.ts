import type { BackgroundSetting } from '@pages/foundation/kit/background/background-setting'
import { numberWithin } from '@shared/utils/number-within'

/** The stored settings of an image; any of them may be missing or invalid. */
type StoredImageSettings = {
  readonly imageId: unknown
  readonly opacity: unknown
  readonly size: unknown
  readonly positionX: unknown
  readonly positionY: unknown
  readonly blur: unknown
  readonly zoom: unknown
}

type BackgroundImage = Omit<BackgroundSetting, 'mode' | 'customImageId' | 'imageUrl'> & {
  readonly imageId: number
}

/** The document's own image, none, or the default of its kind ("studio"). */
export type BackgroundMode = 'custom' | 'none' | 'studio'

export function backgroundModeOf(stored: unknown, ownImageId: unknown): BackgroundMode {
  if (stored === 'custom' || stored === 'none' || stored === 'studio') return stored
  return isImageId(ownImageId) ? 'custom' : 'studio'
}

/** The background image of a text and its styles; null for none. */
export function resolveEditorBackground(
  mode: unknown,
  custom: StoredImageSettings,
  studio: StoredImageSettings,
): BackgroundImage | null {
  const source = backgroundModeOf(mode, custom.imageId)
  if (source === 'none') return null
  const settings = source === 'custom' ? custom : studio
  const { imageId, size, opacity, positionX, positionY, blur, zoom } = settings
  if (!isImageId(imageId)) return null
  return {
    imageId,
    size: size === 'contain' || size === 'auto' ? size : 'cover',
    opacity: numberWithin(opacity, 0, 1) ?? 0.25,
    positionX: numberWithin(positionX, 0, 100) ?? 50,
    positionY: numberWithin(positionY, 0, 100) ?? 50,
    blur: numberWithin(blur, 0, 24) ?? 0,
    zoom: numberWithin(zoom, 0.5, 3) ?? 1,
  }
}

const isImageId = (value: unknown): value is number => Number.isInteger(value) && Number(value) > 0

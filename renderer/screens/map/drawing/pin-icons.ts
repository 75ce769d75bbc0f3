/*
 * Turns a named icon in one colour into an image and keeps it, so that drawing code can get it
 * synchronously from `loadedPinIcon` once `loadPinIconImage` has resolved.
 */
import { DEFAULT_CONCEPT_ICON } from '@pages/foundation/concepts/concept-icon'
import { renderIconMarkup } from '@pages/foundation/icons/icon-markup'
import { svgDataUrl } from '@pages/foundation/icons/svg-data-url'
import { loadImage } from './canvases'

export const NOTE_PIN_ICON = 'StickyNote02Icon'

export type PinIcon = { readonly name: string; readonly color: string }

/**
 * Keeps failed loads too, whose promises resolve all the same; only `images` tells whether there
 * is a picture.
 */
const loads = new Map<string, Promise<void>>()
const images = new Map<string, HTMLImageElement>()

/**
 * The colour goes into the markup, so one name in two colours needs two images.
 */
const keyOf = ({ name, color }: PinIcon) => `${name}\t${color}`

export const loadedPinIcon = (icon: PinIcon) => images.get(keyOf(icon))

/** Loads each icon once. Never rejects; one that failed is not tried again. */
export function loadPinIconImage(icon: PinIcon): Promise<void> {
  const key = keyOf(icon)
  const load =
    loads.get(key) ??
    pinIconDataUrl(icon)
      .then(loadImage)
      .then(image => void images.set(key, image))
      .catch(() => {})
  loads.set(key, load)
  return load
}

async function pinIconDataUrl({ name, color }: PinIcon): Promise<string> {
  const options = { color, size: 48, strokeWidth: 2 }
  const markup =
    (await renderIconMarkup(name, options)) ??
    (await renderIconMarkup(DEFAULT_CONCEPT_ICON, options))
  return svgDataUrl(markup ?? '')
}

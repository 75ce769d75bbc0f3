/*
 * Recolours key-coloured pixels with the chosen tints. tintStampImage copies the picture to a new
 * canvas and passes its pixels to tintPixels, which works on plain arrays and so runs without a
 * canvas too.
 */
import { hexToRgba } from '@themes/color/hex'
import type { SpriteTints } from './sprite-definition'

/**
 * A key channel exceeds 90 and leads both others by more than 18. Only one channel can do so,
 * which makes the order of the checks below irrelevant.
 */
const isKey = (own: number, one: number, other: number) =>
  own > 90 && own > one + 18 && own > other + 18

/** Replaces the key colours of RGBA pixels in place. A darker key gives a darker tint. */
export function tintPixels(pixels: Uint8ClampedArray, tints: SpriteTints): void {
  const [green, red, blue] = [tints.green, tints.red, tints.blue].map(hex => hexToRgba(hex ?? ''))
  for (let i = 0; i < pixels.length; i += 4) {
    if (pixels[i + 3] === 0) continue
    const r = pixels[i]!
    const g = pixels[i + 1]!
    const b = pixels[i + 2]!
    const tint = isKey(g, r, b) ? green : isKey(r, g, b) ? red : isKey(b, r, g) ? blue : null
    if (!tint) continue
    // The greatest channel is the key itself: a green of 128 gives about half of the tint's
    // brightness.
    const weight = Math.max(r, g, b) / 255
    pixels[i] = Math.round(tint.r * weight)
    pixels[i + 1] = Math.round(tint.g * weight)
    pixels[i + 2] = Math.round(tint.b * weight)
    pixels[i + 3] = Math.round(pixels[i + 3]! * tint.a)
  }
}

/** A recoloured copy of a loaded picture, in its natural size. */
export function tintStampImage(image: HTMLImageElement, tints: SpriteTints): HTMLCanvasElement {
  const canvas = document.createElement('canvas')
  canvas.width = image.naturalWidth
  canvas.height = image.naturalHeight
  const context = canvas.getContext('2d', { willReadFrequently: true })
  // Without a context the result is a blank canvas of the right size.
  if (!context) return canvas
  context.drawImage(image, 0, 0)
  const pixels = context.getImageData(0, 0, canvas.width, canvas.height)
  tintPixels(pixels.data, tints)
  context.putImageData(pixels, 0, 0)
  return canvas
}

/*
 * Draws the tiles it receives on one canvas of the full size and answers with that picture as a
 * PNG data URL.
 */
import { createContext, toPngDataUrl } from '../drawing/canvases'
import type { Point, Size } from '../geometry/points'

export type EncodeRequest = Size & {
  readonly tiles: readonly (Point & { readonly image: ImageBitmap })[]
  readonly asMask: boolean
}

async function encode({ tiles, asMask, ...size }: EncodeRequest): Promise<string> {
  const context = createContext(size, true)
  for (const { x, y, image } of tiles) context.drawImage(image, x, y)
  // `source-in` keeps the alpha already drawn and replaces the colour, so half-covered pixels at
  // the coast become half-opaque white.
  if (asMask) {
    context.globalCompositeOperation = 'source-in'
    context.fillStyle = '#ffffff'
    context.fillRect(0, 0, size.width, size.height)
  }
  return toPngDataUrl(context.canvas)
}

/** Answers with the data URL, or with the error. */
self.onmessage = async ({ data }: MessageEvent<EncodeRequest>) =>
  self.postMessage(await encode(data).catch(error => new Error(String(error))))

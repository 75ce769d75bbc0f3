import { createContext } from '../drawing/canvases'
import type { Size } from '../geometry/points'
import { compressStrip, type PixelFormat, type PngStrip } from './png-strips'

/** The worker takes the bitmaps over. */
export type RowRequest = Size & {
  readonly tiles: readonly { readonly x: number; readonly image: ImageBitmap }[]
}

export type EncodedRow = Readonly<Record<PixelFormat, PngStrip>>

function encode({ tiles, width, height }: RowRequest): EncodedRow {
  const context = createContext({ width, height }, true)
  for (const { x, image } of tiles) context.drawImage(image, x, 0)
  const { data } = context.getImageData(0, 0, width, height)
  const alpha = new Uint8Array(width * height)
  for (let at = 0; at < alpha.length; at++) alpha[at] = data[4 * at + 3]!
  return {
    rgba: compressStrip(new Uint8Array(data.buffer), width, 'rgba'),
    alpha: compressStrip(alpha, width, 'alpha'),
  }
}

/** Posts the strips, or the error. */
self.onmessage = ({ data }: MessageEvent<RowRequest>) => {
  try {
    self.postMessage(encode(data))
  } catch (error) {
    self.postMessage(new Error(String(error)))
  }
}

import type { Point, Size } from '../geometry/points'

export type PngRequest = Size & {
  /** The parts of the picture. The worker takes the bitmaps over. */
  readonly tiles: readonly (Point & { readonly image: ImageBitmap })[]
  /** Keeps the alpha alone, in white. */
  readonly asMask?: boolean
}

/** Returns a PNG data URL. In a worker: a large map takes seconds. */
export function encodePng(request: PngRequest): Promise<string> {
  const worker = new Worker(new URL('./encode-png.worker.ts', import.meta.url), { type: 'module' })
  return new Promise<string>((resolve, reject) => {
    worker.onmessage = ({ data }) => (typeof data === 'string' ? resolve(data) : reject(data))
    worker.onerror = () => reject(new Error('The picture could not be encoded'))
    worker.postMessage(request, { transfer: request.tiles.map(({ image }) => image) })
  }).finally(() => worker.terminate())
}

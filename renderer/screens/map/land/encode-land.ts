import type { LandImages } from '../state/map-state'
import type { EncodeRequest } from './encode-land.worker'
import { type Land, tileBoxes } from './land'

let latest: { land: WeakRef<Land>; images: LandImages } | undefined

/** The land as the two PNG images that are stored. They are encoded in a worker, once for each land. */
export async function encodeLand(land: Land): Promise<LandImages> {
  if (latest?.land.deref() === land) return latest.images
  const [landMask, landColorMap] = await Promise.all([encode(land, true), encode(land, false)])
  latest = { land: new WeakRef(land), images: { landMask, landColorMap } }
  return latest.images
}

async function encode(land: Land, asMask: boolean): Promise<string> {
  const copies = tileBoxes(land).flatMap(({ x, y }, index) => {
    const tile = land.tiles[index]
    return tile ? createImageBitmap(tile).then(image => ({ x, y, image })) : []
  })
  const tiles = await Promise.all(copies)
  const request: EncodeRequest = { width: land.width, height: land.height, tiles, asMask }
  const worker = new Worker(new URL('./encode-land.worker.ts', import.meta.url), { type: 'module' })
  return new Promise<string>((resolve, reject) => {
    worker.onmessage = ({ data }) => (typeof data === 'string' ? resolve(data) : reject(data))
    worker.onerror = () => reject(new Error('The land could not be encoded'))
    worker.postMessage(request, { transfer: tiles.map(({ image }) => image) })
  }).finally(() => worker.terminate())
}

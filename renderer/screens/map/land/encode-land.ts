/*
 * Turns land into a mask and a colour picture by copying its tiles to bitmaps, each with its place
 * on the map, and having them encoded as PNG.
 */
import { encodePng } from '../drawing/encode-png'
import type { LandImages } from '../state/map-state'
import { type Land, tileBoxes } from './land'

/**
 * Comparing by identity is enough, since tiles never change; the weak reference does not keep an
 * old land in memory.
 */
let latest: { land: WeakRef<Land>; images: LandImages } | undefined

/** The land as the two PNG images that are stored. Each land is encoded once. */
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
  return encodePng({ ...land, tiles: await Promise.all(copies), asMask })
}

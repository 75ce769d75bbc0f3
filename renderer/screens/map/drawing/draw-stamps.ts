/*
 * Paints the stamps whose bounds meet a given area, in array order so that later ones cover
 * earlier ones, and passes over a stamp whose sprite is not loaded.
 */
import { type Box, boxAround, boxesMeet } from '../geometry/points'
import { STAMP_SIDE } from '../state/defaults'
import type { MapStamp } from '../state/map-state'
import { type Context, enterFrame, isolated } from './canvases'
import type { SpritePictures } from './sprite-pictures'

/** Holds the stamp however it is turned. */
export const stampBounds = (stamp: MapStamp): Box =>
  boxAround(stamp, STAMP_SIDE * Math.abs(stamp.scale) * Math.SQRT1_2)

export function drawMapStamps(
  context: Context,
  stamps: readonly MapStamp[],
  sprites: SpritePictures,
  area: Box,
): void {
  // Read before the frame of a stamp is entered, since a rotation would change `a`. At scale 2, a
  // stamp 30 wide asks for a picture 60 pixels wide.
  const pixelsPerUnit = context.getTransform().a
  for (const stamp of stamps) {
    if (!boxesMeet(stampBounds(stamp), area)) continue
    const { width, height } = sprites.sizeOf(stamp)
    const picture = sprites.pictureOf(stamp, width * pixelsPerUnit)
    if (!picture) continue
    isolated(context, () => {
      context.globalAlpha *= stamp.opacity ?? 1
      enterFrame(context, stamp)
      context.drawImage(picture, -width / 2, -height / 2, width, height)
    })
  }
}

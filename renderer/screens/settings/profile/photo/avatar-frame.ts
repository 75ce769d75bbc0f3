import type { WorkspaceProfile } from '@pages/foundation/data/workspace/workspace-profile'
import { clamp } from '@shared/utils/clamp'

/** `x` and `y`: the percentage of the image's overflow that lies left of, or above, the visible square. */
export type AvatarFrame = { readonly x: number; readonly y: number; readonly zoom: number }

export const DEFAULT_FRAME: AvatarFrame = { x: 50, y: 50, zoom: 1 }
export const MIN_ZOOM = 1
export const MAX_ZOOM = 3

export const storedFrame = (profile: WorkspaceProfile | undefined): AvatarFrame =>
  profile
    ? { x: profile.avatarPositionX, y: profile.avatarPositionY, zoom: profile.avatarZoom }
    : DEFAULT_FRAME

/** The image's box in percent of the square's side. `ratio` is width over height, null until it has loaded. */
export function placeImage({ x, y, zoom }: AvatarFrame, ratio: number | null) {
  const width = ratio ? Math.max(ratio, 1) * zoom * 100 : 100
  const height = ratio ? Math.max(1, 1 / ratio) * zoom * 100 : 100
  return { width, height, left: ((100 - width) * x) / 100, top: ((100 - height) * y) / 100 }
}

/** Moves the image by pixels in a square of `side` pixels. An axis without overflow is centred. */
export function panFrame(
  frame: AvatarFrame,
  ratio: number | null,
  side: number,
  [dx, dy]: readonly [number, number],
): AvatarFrame {
  const { width, height } = placeImage(frame, ratio)
  const pan = (position: number, pixels: number, size: number) => {
    const overflow = ((size - 100) / 100) * side
    return overflow > 0 ? clamp(position - (pixels / overflow) * 100, 0, 100) : 50
  }
  return { ...frame, x: pan(frame.x, dx, width), y: pan(frame.y, dy, height) }
}

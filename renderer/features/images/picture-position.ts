import { toObjectPosition } from '@pages/foundation/previews/preview-images'
import { clamp } from '@shared/utils/clamp'

/** Which part of a picture a frame shows, in percent: 0 is its left or top edge. */
export type PicturePosition = { readonly x: number; readonly y: number }

type Size = { readonly width: number; readonly height: number }

export const parsePosition = (stored: string | null | undefined) =>
  Number.parseFloat(toObjectPosition(stored))

/** Stored values up to 1 are read as the fractions of older versions, so 1 % would return as 100 %. */
export function toStoredPosition(percent: number): string {
  const rounded = Math.round(percent * 100) / 100
  return String(rounded > 1 ? rounded : 0)
}

/** Where a picture that covers its frame stands after it has followed the pointer by so many pixels. */
export function dragPicture(
  start: PicturePosition,
  travel: PicturePosition,
  picture: Size,
  frame: Size,
): PicturePosition {
  const scale = Math.max(frame.width / picture.width, frame.height / picture.height)
  const along = (axis: 'x' | 'y', side: 'width' | 'height') => {
    const overflow = picture[side] * scale - frame[side]
    return overflow >= 1
      ? clamp(start[axis] - (travel[axis] / overflow) * 100, 0, 100)
      : start[axis]
  }
  return { x: along('x', 'width'), y: along('y', 'height') }
}

/*
 * Draws the frame of a cover as an SVG from one path for the top left quarter, placed four times
 * through matrices that mirror it across and down.
 */
import type { BookCoverFrame as FrameId } from '@shared/library/book-look'

/**
 * The top left quarter of each frame in a box 100 wide, given the half height; the other quarters mirror it.
 */
const QUARTERS: Readonly<Record<Exclude<FrameId, 'none'>, (middle: number) => string>> = {
  // The sides run to the middle, where they meet their mirror image; the corner frames below
  // ignore it.
  folio: middle => `M6.5 ${middle}V6.5H50 M9.5 ${middle}V9.5H50`,
  mitred: middle => `M5.5 ${middle}V5.5H50 M10.5 ${middle}V10.5H50 M5.5 5.5l5 5`,
  heraldic: middle => `M7 ${middle}V16a9 9 0 0 0 9-9H44l6-3 M44 7l6 3 M7 9.5L9.5 7 7 4.5 4.5 7z`,
  'straight-corners': () => 'M6.5 26.5v-20h20 M9.5 19.5v-10h10',
  'clipped-corners': () => 'M6.5 26.5v-13l7-7h13 M9.5 21v-6.3l5.2-5.2H21',
}

type FrameProps = { readonly frame: FrameId; readonly width: number; readonly height: number }

export function BookCoverFrame({ frame, width, height }: FrameProps) {
  if (frame === 'none') return null
  // The box keeps the proportions of the cover: 100 by 150 px and 200 by 300 px both give 150,
  // with the middle at 75.
  const boxHeight = (100 * height) / width
  const quarter = QUARTERS[frame](boxHeight / 2)
  const mirrors = [
    '1 0 0 1 0 0',
    '-1 0 0 1 100 0',
    `1 0 0 -1 0 ${boxHeight}`,
    `-1 0 0 -1 100 ${boxHeight}`,
  ]
  return (
    <svg
      aria-hidden="true"
      className="book-frame"
      viewBox={`0 0 100 ${boxHeight}`}
      strokeWidth={100 / width}
    >
      {mirrors.map(matrix => (
        <path key={matrix} d={quarter} transform={`matrix(${matrix})`} />
      ))}
    </svg>
  )
}

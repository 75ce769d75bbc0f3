import type { StageRect } from '../types'

type Size = { readonly width: number; readonly height: number }

const rectangle = ({ x, y, width, height }: StageRect) => `M${x},${y}h${width}v${height}h${-width}Z`

/** The window with a rounded hole, by the even-odd rule. */
export function buildOverlayPath(window: Size, { x, y, width, height }: StageRect, radius: number) {
  const r = Math.max(0, Math.min(radius, width / 2, height / 2))
  const corner = (dx: number, dy: number) => `a${r},${r} 0 0 1 ${dx},${dy}`
  const around = `M${window.width},0L0,0L0,${window.height}L${window.width},${window.height}L${window.width},0Z`
  const across = width - 2 * r
  const down = height - 2 * r
  return `${around}M${x + r},${y}h${across}${corner(r, r)}v${down}${corner(-r, r)}h${-across}${corner(-r, -r)}v${-down}${corner(r, -r)}Z`
}

const edges = (rects: readonly StageRect[], at: 'x' | 'y', size: 'width' | 'height') =>
  [...new Set(rects.flatMap(rect => [rect[at], rect[at] + rect[size]]))].sort((a, b) => a - b)

const holds = (rect: StageRect, x: number, y: number) =>
  x > rect.x && x < rect.x + rect.width && y > rect.y && y < rect.y + rect.height

/**
 * More holes, for elements that stay usable beside the stage. Where two lie over each other the even-odd
 * rule would close them again, so they are cut into cells that each count once.
 */
export function buildAllowedHolesPath(
  stage: StageRect,
  allowed: readonly StageRect[],
  radius: number,
): string {
  if (allowed.length === 0) return ''
  const xs = edges([stage, ...allowed], 'x', 'width')
  const ys = edges([stage, ...allowed], 'y', 'height')
  const isOpen = (x: number, y: number) => allowed.some(rect => holds(rect, x, y))
  const cells = xs.slice(1).flatMap((right, column) =>
    ys.slice(1).flatMap((bottom, row) => {
      const [x, y] = [xs[column]!, ys[row]!]
      const [middleX, middleY] = [(x + right) / 2, (y + bottom) / 2]
      const isHole = isOpen(middleX, middleY) && !holds(stage, middleX, middleY)
      return isHole ? rectangle({ x, y, width: right - x, height: bottom - y }) : []
    }),
  )
  return [...cells, ...cornerSlivers(stage, radius, isOpen)].join('')
}

/** What the stage's round corners would leave dark within an open element. */
function cornerSlivers(
  { x, y, width, height }: StageRect,
  radius: number,
  isOpen: (x: number, y: number) => boolean,
): string[] {
  const r = Math.max(0, Math.min(radius, width / 2, height / 2))
  if (r === 0) return []
  const corners = [
    { x, y, right: 1, down: 1 },
    { x: x + width, y, right: -1, down: 1 },
    { x: x + width, y: y + height, right: -1, down: -1 },
    { x, y: y + height, right: 1, down: -1 },
  ]
  return corners
    .filter(corner => isOpen(corner.x + (corner.right * r) / 2, corner.y + (corner.down * r) / 2))
    .map(corner => {
      const isClockwise = corner.right === corner.down ? 0 : 1
      return `M${corner.x},${corner.y}h${corner.right * r}a${r},${r} 0 0 ${isClockwise} ${-corner.right * r},${corner.down * r}Z`
    })
}

import { createRequire } from 'node:module'
import { crescent, marksOf } from './marks.mjs'
import { boundsOf, contoursOf } from './outlines.mjs'
import { paper } from './palette.mjs'

const { icons } = createRequire(import.meta.url)('@iconify-json/game-icons/icons.json')

/** Game icons are 512 units wide and separate their pieces by gaps of about this width. */
const iconGap = 19

/** A game icon redrawn in ink, standing on the origin, `size` long on its longer side. */
export function figure(name, size = 100, fill = paper, inside = []) {
  if (!icons[name]) throw new Error(`There is no game icon "${name}"`)
  const drawn = [...icons[name].body.matchAll(/ d="([^"]+)"/g)].flatMap(([, d]) => contoursOf(d))
  const { left, bottom, width, height } = boundsOf(drawn.flat())
  const scale = size / Math.max(width, height)
  const contours = drawn.map(points =>
    points.map(([x, y]) => [(x - left - width / 2) * scale, (y - bottom) * scale]),
  )
  return {
    kind: 'figure',
    contours,
    fill,
    weight: 1,
    gap: iconGap * scale,
    inside: marksOf([inside, crescent(contours, size * 0.03, size * 0.035)]),
  }
}

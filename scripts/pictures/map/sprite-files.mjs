import sharp from 'sharp'
import { seedWith } from './pen/chance.mjs'
import { marksOf } from './pen/marks.mjs'
import { defaultTints } from './pen/palette.mjs'
import { toSvg } from './pen/to-svg.mjs'
import { spriteSets } from './sprite-sets.mjs'

export const artFolder = 'renderer/features/maps/generated'

const side = 512

/** Small enough for the build to inline them as data URLs. */
const smallMountains = { 19: [134, 52], 24: [96, 51] }

export const sprites = Object.entries(spriteSets).flatMap(([set, recipes]) =>
  Object.entries(recipes).map(([name, [label, draw]]) => ({
    set,
    name,
    label,
    draw,
    file: `${artFolder}/sprites/${set}/${name}.${set === 'mountains' ? 'png' : 'webp'}`,
  })),
)

/** The sprite's file content, and the default tint of each key colour that it contains. */
export async function renderSprite({ set, name, draw }) {
  seedWith(name)
  const drawing = marksOf(draw())
  const svg = Buffer.from(toSvg(drawing, side))
  const picture = sharp(
    await sharp(svg)
      .trim({ background: '#0000', threshold: 1 })
      .png({ compressionLevel: 0 })
      .toBuffer(),
  )
  const smallSize = set === 'mountains' && smallMountains[name.slice(-2)]
  if (smallSize) picture.resize(...smallSize, { fit: 'fill', kernel: 'linear' })
  // lossy compression would smear the key colours: fewer colours keep the file small instead
  const pixels = await picture.raw().toBuffer({ resolveWithObject: true })
  const reduced = sharp(posterize(pixels.data), { raw: { ...pixels.info, premultiplied: false } })
  const encoded =
    set === 'mountains'
      ? reduced.png({ palette: true, dither: 0 })
      : reduced.webp({ lossless: true, effort: 5 })
  const chosen = Object.assign({}, defaultTints, ...drawing.map(mark => mark.tints))
  const tints = Object.fromEntries(keysIn(pixels.data).map(key => [key, chosen[key]]))
  return { content: await encoded.toBuffer(), tints }
}

/** Snaps every pixel to the nearest of the picture's most frequent colours. */
function posterize(pixels) {
  const colors = new Uint32Array(Uint8Array.from(pixels).buffer)
  const counts = new Map()
  for (const color of colors) counts.set(color, (counts.get(color) ?? 0) + 1)
  const palette = []
  const nearest = new Map()
  for (const [color, count] of [...counts].sort((a, b) => b[1] - a[1])) {
    const match = palette.reduce(
      (best, each) => (gap(each, color) < gap(best, color) ? each : best),
      palette[0],
    )
    const isNew = palette.length === 0 || gap(match, color) > (count > 150 ? 10 : 36)
    if (isNew) palette.push(color)
    nearest.set(color, isNew ? color : match)
  }
  return Buffer.from(colors.map(color => nearest.get(color)).buffer)
}

/** The distance of two RGBA colours; the more transparent, the less their hue counts. */
function gap(a, b) {
  const difference = shift => ((a >>> shift) & 255) - ((b >>> shift) & 255)
  const opacity = Math.min(a >>> 24, b >>> 24) / 255
  return Math.hypot(
    difference(0) * opacity,
    difference(8) * opacity,
    difference(16) * opacity,
    difference(24) * 1.3,
  )
}

/** Which key a pixel belongs to, by the map editor's rule, and the value of that channel. */
export function keyOf(r, g, b) {
  const leads = (own, one, other) => own > 90 && own > one + 18 && own > other + 18
  if (leads(g, r, b)) return ['green', g]
  if (leads(r, g, b)) return ['red', r]
  return leads(b, r, g) ? ['blue', b] : []
}

function keysIn(pixels) {
  const found = new Set()
  for (let i = 0; i < pixels.length; i += 4)
    if (pixels[i + 3] > 128) found.add(keyOf(pixels[i], pixels[i + 1], pixels[i + 2])[0])
  return ['red', 'green', 'blue'].filter(key => found.has(key))
}

/*
 * Draws layered clouds as SVG text, one picture per scene, while the module loads. A scene's seed
 * feeds one random generator that serves the cloud banks first, from far to near, and then the
 * stars, so another order of draws gives another picture. The banks are painted over the stars and
 * the light. The scenes and the size must stand above the line that maps them, as that line
 * already draws.
 */
import { between, circle, picture, seededRandom, sheet } from './paper.mjs'

export const width = 576
export const height = 324

/** Sheets run from the farthest to the nearest. */
export const scenes = [
  {
    name: 'light',
    seed: 11,
    sky: ['#bcd5de', '#dfe7e0', '#f6ecd9'],
    sheets: ['#dbe6e6', '#e6ebe5', '#f0efe6', '#f8f4ea', '#fffcf5'],
    light: { x: 420, y: 92, radius: 34, color: '#fff6dd' },
    shadowColor: '#5d7686',
  },
  {
    name: 'dark',
    seed: 23,
    sky: ['#0d1526', '#1d2b47', '#4a5f80'],
    sheets: ['#4b6083', '#3c5073', '#2f4160', '#23324d', '#19253b'],
    light: { x: 150, y: 84, radius: 26, color: '#f1e6c8', isCrescent: true },
    stars: 46,
    shadowColor: '#050912',
  },
  {
    name: 'purple',
    seed: 37,
    sky: ['#3b2d5c', '#7a5a8f', '#dca9b6'],
    sheets: ['#b184a8', '#96709f', '#7b5b90', '#61487c', '#493765'],
    light: { x: 300, y: 118, radius: 30, color: '#ffe3cf' },
    stars: 16,
    shadowColor: '#24193d',
  },
  {
    name: 'blue',
    seed: 41,
    sky: ['#2c6390', '#6ea6c6', '#cfe5e6'],
    sheets: ['#a9cedb', '#bfdbe2', '#d3e6e8', '#e6f0ee', '#f7f8f2'],
    light: { x: 128, y: 76, radius: 28, color: '#fdf4d8' },
    shadowColor: '#274e70',
  },
  {
    name: 'sunset',
    seed: 59,
    sky: ['#40406b', '#b8606a', ['#ee9a62', 0.62], '#fbd79a'],
    sheets: ['#f0a670', '#dd7f62', '#b95f61', '#86486a', '#4f3860'],
    light: { x: 404, y: 124, radius: 38, color: '#fff0c2' },
    shadowColor: '#3a2145',
  },
  {
    name: 'rose',
    seed: 67,
    sky: ['#d99ba3', '#efc3bd', '#fbe9dc'],
    sheets: ['#f0c9c4', '#f3d4cd', '#f7dfd7', '#fbeae2', '#fff6ef'],
    light: { x: 456, y: 96, radius: 30, color: '#fff7e6' },
    shadowColor: '#a05f6b',
  },
]

export const cloudPictures = scenes.map(scene => ({
  file: `clouds/cloud-${scene.name}.webp`,
  svg: drawScene(scene),
  // as a banner they are as wide as the window
  scale: 3,
}))

function drawScene({ seed, sky, sheets, light, stars = 0, shadowColor }) {
  const random = seededRandom(seed)
  const banks = sheets.map((fill, index) => {
    // Runs from 0 for the farthest sheet to 1 for the nearest, so five sheets give 0, 0.25, 0.5,
    // 0.75 and 1. A scene needs at least two sheets: one alone would divide 0 by 0.
    const depth = index / (sheets.length - 1)
    return sheet(cloudBank(random, depth), { fill })
  })
  const body = [drawStars(random, stars, light), drawLight(light), ...banks].join('\n')
  return picture({ width, height, sky, body, shadowColor })
}

/** A row of round heads that rise and fall together, higher and smaller the farther away. */
function cloudBank(random, depth) {
  // The farthest bank lies at 168 with heads of size 20, the nearest at 290 with size 42.
  const baseline = 168 + depth * 122
  const size = 20 + depth * 22
  const phase = between(random, 0, Math.PI * 2)
  const swell = between(random, 1.1, 1.9)
  const heads = []
  for (let x = -size; x < width + size; x += size * between(random, 0.62, 1.05)) {
    const rise = Math.sin((x / width) * Math.PI * 2 * swell + phase)
    const radius = size * between(random, 0.72, 1.2) * (1 + rise * 0.3)
    const y = baseline - rise * (20 + depth * 8) + between(random, -5, 5)
    heads.push(circle(x, y, radius), column(x, y, radius))
  }
  return heads.join('')
}

/** What is below a head, so that no sky shows through the sheet. */
export function column(x, y, radius) {
  // Starts at the centre of the head to keep its round top, and is as tall as the picture so that
  // it reaches the lower edge.
  return `<rect x="${x - radius}" y="${y}" width="${radius * 2}" height="${height}"/>`
}

export function drawLight({ x, y, radius, color, isCrescent }) {
  const halo = circle(x, y, radius * 1.9, `fill="${color}" opacity="0.42" filter="url(#glow)"`)
  const disc = circle(x, y, radius, `fill="${color}"`)
  if (!isCrescent) return halo + disc
  // White keeps the disc and black cuts it, so the smaller circle up to the right leaves a
  // crescent. The halo stays outside the mask and keeps its full round.
  const mask = `<mask id="bite"><rect width="${width}" height="${height}" fill="#fff"/>${circle(x + radius * 0.52, y - radius * 0.28, radius * 0.86, 'fill="#000"')}</mask>`
  return `${halo}${mask}<g mask="url(#bite)">${disc}</g>`
}

export function drawStars(random, count, light) {
  const drawOne = () => {
    const x = between(random, 8, width - 8)
    const y = between(random, 6, 150)
    const opacity = between(random, 0.35, 0.95).toFixed(2)
    // A star closer than 1.6 radii to the centre of the light is dropped without a second try, so
    // `count` is an upper limit.
    const isOutshone = Math.hypot(x - light.x, y - light.y) < light.radius * 1.6
    return isOutshone
      ? ''
      : circle(x, y, between(random, 0.5, 1.5), `fill="#fff6dd" opacity="${opacity}"`)
  }
  return Array.from({ length: count }, drawOne).join('')
}

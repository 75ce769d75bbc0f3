/*
 * Paints square grounds from a table of colours, noise strengths and stroke recipes. A render
 * seeds chance with the texture's name, scatters the strokes as SVG, then builds the noisy ground
 * as raw pixels and lays the strokes over it. Strokes and noise share one random sequence, so a
 * changed stroke count also changes the ground beneath.
 */
import sharp from 'sharp'
import { between, pick, seedWith, times } from './pen/chance.mjs'

const size = 512

/** `mottle` is the strength of the cloudy noise; `strokes` draws SVG marks around the origin. */
const textures = {
  grass: {
    colors: ['#9cb26f', '#b0bd7e'],
    mottle: 9,
    strokes: [
      [170, () => pen('M-2 0l-2 -4M0 0v-5M2 0l2 -4', '#5f7543', 0.42)],
      [500, () => pen('M0 0l.6 -2.5', pick('#6f854e', '#cdd59c'), 0.35)],
    ],
  },
  sand: {
    colors: ['#dfc891', '#ead9a9'],
    mottle: 6,
    strokes: [
      [60, () => pen('M-16 2q9 0 15 -5q6 5 17 5', '#a98c55', 0.36)],
      [1500, () => pen('M0 0h.3', '#a98c55', 0.4)],
    ],
  },
  snow: {
    colors: ['#dfe8ec', '#f8f9f5'],
    mottle: 3,
    strokes: [
      [55, () => pen('M-15 1q8 -5 16 -2t14 0', '#9db3c2', 0.36)],
      [500, () => pen('M0 0h.3', pick('#fff', '#a9bcc8'), 0.6)],
    ],
  },
  rock: {
    colors: ['#9f9a8e', '#b7b0a0'],
    mottle: 13,
    strokes: [
      [
        90,
        () =>
          pen(
            `M-9 0l5 ${between(-4, 4)}l4 ${between(-4, 4)}l7 ${between(-3, 3)}m-7 0l2 5`,
            '#5f5a50',
            0.36,
          ),
      ],
      [90, () => pen('M-3 0l1 -3l3 -1l2 4z', '#655f55', 0.36)],
      [900, () => pen('M0 0h.4', '#5f5a50', 0.3)],
    ],
  },
  marsh: {
    colors: ['#788f78', '#98a26e'],
    mottle: 10,
    strokes: [
      [110, () => pen('M-9 0h18M-5 3h9', '#b9cfc4', 0.45)],
      [110, () => pen('M-6 0h12M-2 0l-3 -6M0 0v-8M2 0l3 -6', '#46573d', 0.48)],
    ],
  },
  parchment: {
    colors: ['#e3d2a8', '#f0e4c4'],
    mottle: 7,
    strokes: [
      [
        520,
        () =>
          pen(
            `M0 0q${between(-5, 5)} ${between(-5, 5)} ${between(-9, 9)} ${between(-9, 9)}`,
            pick('#b59d6a', '#fff8e2'),
            0.16,
          ),
      ],
    ],
  },
}

export const textureNames = Object.keys(textures)

/**
 * Defined after the table that uses it, which works because the table calls it only inside
 * functions that run later.
 */
const pen = (d, color, opacity) => `<path d="${d}" stroke="${color}" stroke-opacity="${opacity}"/>`

/** A land texture as WebP. It tiles: noise and strokes both wrap around the edges. */
export function renderTexture(name) {
  seedWith(name)
  const { strokes, ...ground } = textures[name]
  const marks = strokes.flatMap(([count, draw]) => times(count, () => wrapped(draw())))
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" fill="none" stroke-linecap="round" stroke-linejoin="round">${marks.join('')}</svg>`
  return sharp(groundPixels(ground), { raw: { width: size, height: size, channels: 3 } })
    .composite([{ input: Buffer.from(svg) }])
    .removeAlpha()
    .webp({ quality: 92 })
    .toBuffer()
}

function wrapped(mark) {
  const [x, y, scale] = [between(0, size), between(0, size), between(0.8, 1.25)]
  // The same place one tile further on, across the nearer edge: 100 becomes 612, 400 becomes -112.
  // With both axes this makes four copies, so a mark cut off at an edge or corner continues on the
  // opposite side.
  const opposite = value => value + (value < size / 2 ? size : -size)
  const copies = [x, opposite(x)].flatMap(left =>
    [y, opposite(y)].map(
      top => `<g transform="translate(${left} ${top}) scale(${scale})">${mark}</g>`,
    ),
  )
  return copies.join('')
}

function groundPixels({ colors, mottle }) {
  // The pattern skips the `#` and takes the digits in pairs: '#9cb26f' becomes 156, 178, 111.
  const [from, to] = colors.map(color =>
    color.match(/\w\w/g).map(byte => Number.parseInt(byte, 16)),
  )
  const patches = wrappingNoise([5, 9, 17])
  const grain = wrappingNoise([24, 48, 96, 256])
  // Clamping matters, as noise can push a channel out of range: the red of snow can reach 223 + 25
  // * 1.4 + 3 = 261, which is stored as 255 instead of wrapping to a dark value.
  const pixels = new Uint8ClampedArray(size * size * 3)
  for (let i = 0; i < size * size; i++) {
    const [x, y] = [i % size, Math.floor(i / size)]
    // The share runs from -0.4 to 1.4, so patches may go somewhat beyond either colour.
    const [share, light] = [0.5 + patches(x, y) * 0.9, grain(x, y) * mottle]
    for (let k = 0; k < 3; k++) pixels[i * 3 + k] = from[k] + (to[k] - from[k]) * share + light
  }
  return pixels
}

/** Value noise between -1 and 1: the mean of grids with these numbers of cells a side. */
function wrappingNoise(cellCounts) {
  const grids = cellCounts.map(cells => ({
    cells,
    values: times(cells * cells, () => between(-1, 1)),
  }))
  // Flat at both ends, so neighbouring cells meet without a visible crease.
  const ease = t => t * t * (3 - 2 * t)
  const sample = ({ cells, values }, x, y) => {
    const [u, v] = [(x * cells) / size, (y * cells) / size]
    // The remainder makes the last cell borrow its far corners from the first: with 5 cells,
    // column 5 is column 0 again.
    const corner = (i, j) =>
      values[((Math.floor(v) + j) % cells) * cells + ((Math.floor(u) + i) % cells)]
    const row = j => corner(0, j) + (corner(1, j) - corner(0, j)) * ease(u % 1)
    return row(0) + (row(1) - row(0)) * ease(v % 1)
  }
  return (x, y) => grids.reduce((sum, grid) => sum + sample(grid, x, y), 0) / grids.length
}

/*
 * Builds the layers of a landscape as SVG text while the module loads: three ridges and a row of
 * firs. Each layer has its own seed, so changing one leaves the others as they are.
 */
import { between, seededRandom } from './paper.mjs'

const [WIDTH, HEIGHT] = [1920, 1080]

/** The library's landscape, in greys: the page gives it its hue. It rises towards the right. */
export const mountainLayers = [
  {
    file: 'mist.webp',
    svg: drawRange({ seed: 3, left: 820, right: 470, roughness: 150, grey: 0xee }),
  },
  {
    file: 'far.webp',
    svg: drawRange({ seed: 12, left: 960, right: 610, roughness: 210, grey: 0xe0 }),
  },
  {
    file: 'near.webp',
    svg: drawRange({ seed: 27, left: 1060, right: 820, roughness: 130, grey: 0xd2 }),
  },
  { file: 'trees.webp', svg: drawForest(seededRandom(5)) },
]

function layer(content) {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}">${content}</svg>`
}

/** Heights at even steps, by midpoint displacement. */
function ridge(random, heights, roughness) {
  // Seven summits grow to 13, 25, 49, 97, 193 and finally 385 heights, where this stops.
  if (heights.length > 256) return heights
  const finer = heights.flatMap((height, at) =>
    at === 0
      ? [height]
      : [(heights[at - 1] + height) / 2 + between(random, -roughness, roughness), height],
  )
  return ridge(random, finer, roughness * 0.5)
}

/** A ridge that fades into the mist at its foot. */
function drawRange({ seed, left, right, roughness, grey }) {
  const random = seededRandom(seed)
  // Smaller y is higher, so odd places become peaks and even ones dips. With seed 3, place 1
  // starts from 761.7 and rises by 24 to 60.
  const summits = [0, 1, 2, 3, 4, 5, 6].map(
    at =>
      left +
      ((right - left) * at) / 6 +
      (at % 2 ? -0.4 : 0.3) * roughness * between(random, 0.4, 1),
  )
  const heights = ridge(random, summits, roughness * 0.35)
  const points = heights.map((y, at) => `${(at * WIDTH) / (heights.length - 1)},${y.toFixed(1)}`)
  const color = `rgb(${grey},${grey},${grey})`
  return layer(`<linearGradient id="fade" x2="0" y2="1">
<stop stop-color="${color}"/><stop offset="1" stop-color="#f6f6f6"/></linearGradient>
<polygon points="0,${HEIGHT} ${points.join(' ')} ${WIDTH},${HEIGHT}" fill="url(#fade)"/>`)
}

function drawForest(random) {
  const groundAt = x => HEIGHT + 30 - 70 * (x / WIDTH) ** 2
  const firs = Array.from({ length: 90 }, () => {
    // The root crowds the firs to the right: a random 0.25 lands at half the width.
    const x = WIDTH * random() ** 0.5
    return drawFir(random, x, groundAt(x) + 12, between(random, 45, 90 + 70 * (x / WIDTH) ** 3))
  })
  // 25 points, 80 apart, end exactly at 1920; a new `WIDTH` needs new numbers here.
  const ground = Array.from({ length: 25 }, (_, at) => `${at * 80},${groundAt(at * 80)}`)
  return layer(
    `<g fill="#c8c8c8">${firs.join('')}<polygon points="${ground.join(' ')} ${WIDTH},${HEIGHT + 30}"/></g>`,
  )
}

function drawFir(random, x, foot, height) {
  const tiers = 8
  // Each tier is a tip followed by a notch at 0.45 of its reach. The left side is reversed below
  // so that the outline climbs back to the top without crossing itself.
  const side = direction =>
    Array.from({ length: tiers }, (_, tier) => {
      const reach = direction * height * 0.2 * ((tier + 1) / tiers) * between(random, 0.8, 1.15)
      const y = foot - height + (height * (tier + 1)) / tiers
      return [`${x + reach},${y}`, `${x + reach * 0.45},${y - 1}`]
    }).flat()
  return `<polygon points="${x},${foot - height} ${[...side(1), ...side(-1).reverse()].join(' ')}"/>`
}

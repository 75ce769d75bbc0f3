import { column, drawLight, drawStars, height, scenes, width } from './clouds.mjs'
import { between, circle, seededRandom, sheet, verticalGradient } from './paper.mjs'

/** Behind dark pages the rose clouds stand at dusk: as a banner they are bright, as a backdrop they would glare. */
const rosyDusk = {
  sky: ['#251f2f', '#332938', '#4d3b4c'],
  sheets: ['#3a2f42', '#43364a', '#4c3b4e', '#564355', '#604a5c'],
  light: { x: 456, y: 84, radius: 28, color: '#e8c9b8' },
  shadowColor: '#150f1b',
}

const backdrops = scenes.map(scene => (scene.name === 'rose' ? { ...scene, ...rosyDusk } : scene))

/** Pages move the clouds, so each scene also comes as its sky and two transparent bands. */
export const cloudLayers = backdrops.flatMap(scene => [
  { file: `clouds/${scene.name}-sky.webp`, svg: drawSky(scene) },
  { file: `clouds/${scene.name}-far.webp`, svg: drawBand(scene, scene.sheets.slice(0, 3), 0) },
  { file: `clouds/${scene.name}-near.webp`, svg: drawBand(scene, scene.sheets.slice(3), 0.7) },
])

function drawSky({ seed, sky, light, stars = 0 }) {
  const glow =
    '<filter id="glow" x="-100%" y="-100%" width="300%" height="300%"><feGaussianBlur stdDeviation="16"/></filter>'
  return layer(
    verticalGradient('sky', sky) + glow,
    `<rect width="${width}" height="${height}" fill="url(#sky)"/>
${drawStars(seededRandom(seed), stars, light)}
${drawLight(light)}`,
  )
}

function drawBand({ seed, shadowColor }, sheets, nearness) {
  const random = seededRandom(seed + nearness * 100)
  const shadow = `<filter id="shadow" x="-10%" y="-20%" width="120%" height="140%">
<feDropShadow dx="0" dy="-2.5" stdDeviation="5" flood-color="${shadowColor}" flood-opacity="0.28"/>
</filter>`
  const banks = sheets.map((fill, index) =>
    sheet(endlessBank(random, nearness + (index / sheets.length) * 0.6), { fill }),
  )
  return layer(shadow, banks.join('\n'))
}

/** Twice the size at which they are shown most, since a page may be wide. */
function layer(defs, body) {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width * 2}" height="${height * 2}" viewBox="0 0 ${width} ${height}">
<defs>${defs}</defs>
${body}
</svg>`
}

/** A row of round heads whose right end goes on where its left end begins. */
function endlessBank(random, depth) {
  const count = Math.round(22 - depth * 10)
  const spacing = width / count
  const phase = between(random, 0, Math.PI * 2)
  const waves = Math.round(between(random, 1, 2))
  const heads = Array.from({ length: count }, (_, index) => {
    const rise = Math.sin((index / count) * Math.PI * 2 * waves + phase)
    return {
      x: (index + between(random, -0.2, 0.2)) * spacing,
      y: 170 + depth * 110 - rise * (18 + depth * 10) + between(random, -5, 5),
      radius: spacing * between(random, 0.95, 1.35) * (1 + rise * 0.2),
    }
  })
  return [-width, 0, width]
    .flatMap(shift => heads.map(head => ({ ...head, x: head.x + shift })))
    .filter(({ x }) => x > -width / 4 && x < width * 1.25)
    .map(({ x, y, radius }) => circle(x, y, radius) + column(x, y, radius))
    .join('')
}

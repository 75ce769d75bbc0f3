/**
 * Pictures cut like paper: flat sheets laid one over the other, each with a soft shadow on the one
 * behind it. Everything is drawn from a seed, so a picture comes out the same each time.
 */

export function seededRandom(seed) {
  let state = seed >>> 0
  return () => {
    state = (state + 0x6d2b79f5) >>> 0
    let mixed = Math.imul(state ^ (state >>> 15), state | 1)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
}

export const between = (random, low, high) => low + random() * (high - low)

const round = value => Math.round(value * 10) / 10

export const circle = (x, y, radius, rest = '') =>
  `<circle cx="${round(x)}" cy="${round(y)}" r="${round(radius)}" ${rest}/>`

export function verticalGradient(id, colors) {
  const stops = colors.map((color, index) => {
    const [paint, offset = index / (colors.length - 1)] = [color].flat()
    return `<stop offset="${offset}" stop-color="${paint}"/>`
  })
  return `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${stops.join('')}</linearGradient>`
}

/** One sheet of paper. `shapes` are cut out of it; the sheet gets its colour and its shadow here. */
export function sheet(shapes, { fill, shadow = 'shadow' }) {
  return `<g filter="url(#${shadow})"><g fill="${fill}">${shapes}</g></g>`
}

/** A whole picture: sky, sheets, and a grain so fine that one only misses it when it is gone. */
export function picture({
  width,
  height,
  sky,
  defs = '',
  body,
  shadowColor = '#1b2233',
  shade = 0.28,
}) {
  const scale = width / 576
  const blur = round(5 * scale)
  const lift = round(-2.5 * scale)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
<defs>
${verticalGradient('sky', sky)}
<filter id="shadow" x="-10%" y="-20%" width="120%" height="140%">
<feDropShadow dx="0" dy="${lift}" stdDeviation="${blur}" flood-color="${shadowColor}" flood-opacity="${shade}"/>
</filter>
<filter id="grain" x="0" y="0" width="100%" height="100%">
<feTurbulence type="fractalNoise" baseFrequency="0.8" numOctaves="2" seed="3" stitchTiles="stitch"/>
<feColorMatrix type="matrix" values="0 0 0 0 0.5  0 0 0 0 0.5  0 0 0 0 0.5  0.5 0.5 0 0 -0.46"/>
</filter>
<filter id="glow" x="-100%" y="-100%" width="300%" height="300%"><feGaussianBlur stdDeviation="${round(16 * scale)}"/></filter>
${defs}
</defs>
<rect width="${width}" height="${height}" fill="url(#sky)"/>
${body}
<rect width="${width}" height="${height}" filter="url(#grain)" opacity="0.22"/>
</svg>`
}

/** Bends the rows at the edges of the center band. */
export type LensOptions = {
  readonly amount: number
  /** Bends the whole band instead of its outer fifths. */
  readonly inverse?: boolean
  /** How far the colors split, 0 to 1. */
  readonly rgb?: number
}

/** How far the lens displaces and splits the colors, in px, for a band of this thickness. */
export function lensStrength({ amount, inverse, rgb = 0 }: LensOptions, band: number) {
  const effective = amount <= 2 ? amount : 2 + (amount - 2) / (amount - 1)
  return {
    displacement: Math.min(12, band * (inverse ? 0.12 : 0.045)) * effective,
    split: rgb * Math.min(3, band * 0.15),
  }
}

/** A displacement map as a data URL: 128 is neutral, green bends along y and red along x. */
export function buildRefractionMap(isVertical: boolean, wrap = false): string {
  const stops = (wrap ? wholeBandStops() : edgeStops()).map(([offset, bend]) => {
    const value = Math.round(128 + 127 * bend)
    const color = isVertical ? `rgb(128,${value},128)` : `rgb(${value},128,128)`
    return `<stop offset="${offset}" stop-color="${color}"/>`
  })
  const end = isVertical ? 'x2="0" y2="1"' : 'x2="1" y2="0"'
  const gradient = `<linearGradient id="bend" ${end}>${stops.join('')}</linearGradient>`
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256">${gradient}<rect width="256" height="256" fill="url(#bend)"/></svg>`
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}

const wholeBandStops = () =>
  Array.from({ length: 17 }, (_, index) => [index / 16, Math.sin((Math.PI * index) / 8)] as const)

const edgeStops = () =>
  Array.from({ length: 18 }, (_, index) => {
    const offset = (index < 9 ? index : index + 23) / 40
    const bend = Math.sin((Math.PI * Math.min(offset, 1 - offset)) / 0.2) ** 2
    return [offset, offset < 0.5 ? bend : -bend] as const
  })

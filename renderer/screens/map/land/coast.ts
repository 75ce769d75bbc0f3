import { clamp } from '@shared/utils/clamp'
import type { Coastline } from '../state/map-state'

// Each function takes a square of land mask, with alpha from 0 to 1, and returns another of that size.

export type Mask = { readonly side: number; readonly alpha: Float32Array }

const RING_THRESHOLD = 16 / 255
const RIM_THRESHOLD = 220 / 255

const ringBlur = (ring: number, { ringSpacing }: Coastline) => Math.max(0.75, ring * ringSpacing)
const rimBlur = ({ ringSpacing }: Coastline) => Math.max(0.6, 0.35 * ringSpacing)

/** How far away land can change the rings. */
export const coastReach = (coast: Coastline) =>
  Math.ceil(
    3 * ringBlur(coast.ringCount, coast) + (coast.mode === 'lines' ? 3 * rimBlur(coast) : 0),
  )

/** The opacity of the rings in the water. Each ring is the blurred land, cut at a threshold. */
export function coastRings(land: Mask, coast: Coastline): Float32Array {
  const rings = new Float32Array(land.alpha.length)
  let inner = land.alpha
  for (let ring = 0; ring < coast.ringCount; ring++) {
    const outer = blurredAndCut(land, ringBlur(ring + 1, coast), RING_THRESHOLD)
    const core =
      coast.mode === 'lines'
        ? blurredAndCut({ side: land.side, alpha: outer }, rimBlur(coast), RIM_THRESHOLD)
        : inner
    const opacity = coast.ringOpacity * (1 - ring / (coast.ringCount + 0.25))
    for (let at = 0; at < rings.length; at++) {
      const cover = outer[at]! - Math.max(core[at]!, inner[at]!)
      if (cover > 0) rings[at]! += opacity * cover * (1 - land.alpha[at]!)
    }
    inner = outer
  }
  return rings
}

/** The cut is antialiased by the slope that a blurred straight coast has at the threshold. */
function blurredAndCut(mask: Mask, sigma: number, threshold: number): Float32Array {
  const values = blurred(mask, sigma)
  const sharpness = sigma / (2 * threshold * (1 - threshold))
  for (let at = 0; at < values.length; at++) {
    const value = values[at]!
    if (value < 1e-4) values[at] = 0
    else values[at] = value > 0.9999 ? 1 : clamp((value - threshold) * sharpness + 0.5, 0, 1)
  }
  return values
}

/** Three box blurs come close to a Gaussian one, at a cost that does not grow with `sigma`. */
function blurred({ side, alpha }: Mask, sigma: number): Float32Array {
  const values = alpha.slice()
  const turned = new Float32Array(values.length)
  const radius = Math.max(1, Math.round(Math.sqrt(sigma ** 2 + 0.25) - 0.5))
  for (let pass = 0; pass < 3; pass++) {
    blurRowsIntoColumns(values, turned, side, radius)
    blurRowsIntoColumns(turned, values, side, radius)
  }
  return values
}

function blurRowsIntoColumns(from: Float32Array, to: Float32Array, side: number, radius: number) {
  const weight = 1 / (2 * radius + 1)
  for (let y = 0; y < side; y++) {
    const row = y * side
    let sum = 0
    for (let x = 0; x < radius; x++) sum += from[row + x]!
    for (let x = 0; x < side; x++) {
      if (x + radius < side) sum += from[row + x + radius]!
      to[x * side + y] = sum * weight
      if (x >= radius) sum -= from[row + x - radius]!
    }
  }
}

export const borderReach = (width: number) => (width > 0 ? Math.max(1, Math.round(width)) : 0)

/** The land grown by the border's width; the land itself is drawn over it. */
export function terrainBorder({ side, alpha }: Mask, width: number): Float32Array {
  const reach = borderReach(width)
  if (reach === 0) return new Float32Array(alpha.length)
  const border = alpha.slice()
  const offsets = discOffsets(reach, side)
  for (let y = reach; y < side - reach; y++) {
    for (let at = y * side + reach; at < (y + 1) * side - reach; at++) {
      const own = alpha[at]!
      if (own === 0) continue
      const lowest = Math.min(alpha[at - 1]!, alpha[at + 1]!, alpha[at - side]!, alpha[at + side]!)
      if (lowest >= own) continue
      for (const offset of offsets) if (border[at + offset]! < own) border[at + offset] = own
    }
  }
  return border
}

function discOffsets(radius: number, side: number): number[] {
  const steps = Array.from({ length: 2 * radius + 1 }, (_, index) => index - radius)
  return steps.flatMap(y => steps.filter(x => Math.hypot(x, y) <= radius).map(x => y * side + x))
}

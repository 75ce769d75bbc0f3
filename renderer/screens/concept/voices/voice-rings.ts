export const FIRST_RING_SIZE = 8
const FIRST_RADIUS = 112
const RING_DISTANCE = 136
const SQUASH = 0.75
const MARGIN = 100

/** Places for partners around a centre at (0, 0): ring k holds 8k, clockwise from the top. */
export function layoutVoiceRings(count: number) {
  const places: { x: number; y: number }[] = []
  let radius = FIRST_RADIUS
  for (let ring = 1; places.length < count; ring += 1) {
    radius = FIRST_RADIUS + RING_DISTANCE * (ring - 1)
    const size = Math.min(FIRST_RING_SIZE * ring, count - places.length)
    for (let place = 0; place < size; place += 1) {
      const angle = (place / size - 0.25) * 2 * Math.PI
      places.push({ x: Math.cos(angle) * radius, y: Math.sin(angle) * radius * SQUASH })
    }
  }
  return { places, width: 2 * radius + MARGIN, height: 2 * SQUASH * radius + MARGIN }
}

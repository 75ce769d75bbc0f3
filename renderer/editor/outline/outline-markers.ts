export const MARKER_LENGTH = 28

/** How much a marker grows towards its full length, by its distance from the one pointed at. */
const GROWTH = [1, 0.7, 0.4, 0.2]

export function markerLength(level: number, distance: number | null): number {
  const resting = Math.max(4, 16 - 4 * level)
  const growth = distance === null ? 0 : (GROWTH[distance] ?? 0)
  return resting + (MARKER_LENGTH - resting) * growth
}

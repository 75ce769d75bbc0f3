import { modulo } from '../utils/modulo'
import type { Moon } from './calendar'

export type MoonPhaseType = 'new' | 'full' | 'half'

export type MoonPhaseMarker = {
  readonly moonName: string
  readonly type: MoonPhaseType
  readonly color: string | null
}

type MoonCycle = Pick<Moon, 'cycle_length_days' | 'phase_offset'>

const PHASES: readonly (readonly [MoonPhaseType, readonly number[]])[] = [
  ['new', [0]],
  ['full', [0.5]],
  ['half', [0.25, 0.75]],
]

/**
 * The marked phases by day of the month; `firstDay` is the month's first day since the epoch. Each
 * day is tested, not each cycle, so a very short cycle costs no more than a long one.
 */
export function computeMoonPhaseMarkers(
  moons: readonly Moon[],
  firstDay: number,
  daysInMonth: number,
): ReadonlyMap<number, readonly MoonPhaseMarker[]> {
  const turning = moons.filter(moon => moon.cycle_length_days > 0)
  const markers = new Map<number, MoonPhaseMarker[]>()
  for (let day = 1; day <= daysInMonth; day++) {
    const ofDay = turning.flatMap(moon =>
      PHASES.filter(([, phases]) =>
        phases.some(phase => reaches(moon, phase, firstDay, day - 1)),
      ).map(([type]) => ({ moonName: moon.name, type, color: moon.color })),
    )
    if (ofDay.length > 0) markers.set(day, ofDay)
  }
  return markers
}

/** Whether the phase falls in the half day before or after the day; exact halves go to the later day. */
function reaches(moon: MoonCycle, phase: number, firstDay: number, offset: number): boolean {
  const cycle = moon.cycle_length_days
  const position = modulo(firstDay + (moon.phase_offset ?? 0), cycle)
  return modulo(phase * cycle - position - (offset - 0.5), cycle) < 1
}

/** Short ways to write the entries of a preset. An abbreviation defaults to the first three letters. */

export const month = (
  name: string,
  daysInMonth: number,
  description: string,
  abbreviation = name.slice(0, 3),
) => ({ name, abbreviation, daysInMonth, description })

/** "Dies Iovis" is abbreviated by its second word. */
export const weekday = (
  name: string,
  description: string,
  abbreviation = name.split(' ').at(-1)!.slice(0, 3),
) => ({ name, abbreviation, description })

export const restDay = (...day: Parameters<typeof weekday>) => ({
  ...weekday(...day),
  isRestDay: 1 as const,
})

export const era = (
  name: string,
  abbreviation: string,
  description: string,
  fullName?: string,
) => ({ name, abbreviation, fullName, description, startsAtYear: 1 })

export const backwardEra = (...fields: Parameters<typeof era>) => ({
  ...era(...fields),
  isBackward: 1 as const,
  startsAtYear: -1,
})

type MonthDay = readonly [month: number, day: number]

export const season = (
  name: string,
  [startMonth, startDay]: MonthDay,
  [endMonth, endDay]: MonthDay,
  color: string,
  description?: string,
) => ({ name, startMonth, startDay, endMonth, endDay, color, description })

type SpecialDay = readonly [name: string, description: string, isLeapDay?: 1]

/** The special days that follow one month, in order; null is before the first month. */
export const daysAfter = (positionAfterMonth: number | null, ...days: readonly SpecialDay[]) =>
  days.map(([name, description, isLeapDay], index) => ({
    name,
    description,
    isLeapDay,
    positionAfterMonth,
    positionInSequence: index + 1,
  }))

export const LUNAR_PHASE_NAMES = [
  'New Moon',
  'Waxing Crescent',
  'First Quarter',
  'Waxing Gibbous',
  'Full Moon',
  'Waning Gibbous',
  'Last Quarter',
  'Waning Crescent',
]

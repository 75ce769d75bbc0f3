/*
 * Defines two calendars in present use, one solar and one lunar, as data for the shared preset
 * path. Each pairs a leap rule, which names a month by its index from 0, with a `daysInLeapMonth`
 * on that same month. The two belong together: moving a month in the list means changing the index
 * as well.
 */
import { DEFAULT_LEAP_DAY_RULES } from '@shared/calendar/leap-day-rules'
import type { CalendarPreset } from './calendar-preset'
import {
  backwardEra,
  era,
  LUNAR_PHASE_NAMES,
  month,
  restDay,
  season,
  weekday,
} from './preset-entries'

/**
 * The common year has 365 days, and `monthIndex` 1 is February, which grows from 28 to 29. No
 * settings are given, so the default `epochWeekday` of 1 makes 1 January of year 1 a Monday, the
 * first weekday listed; starting the list with Sunday would shift every date by a day. Winter runs
 * from [12, 21] to [3, 19], so a season may start later in the year than it ends. Each season
 * begins the day after the one before it ends.
 */
export const gregorian: CalendarPreset = {
  id: 'gregorian',
  name: 'Gregorian Calendar',
  category: 'real-world',
  origin: 'Europe, 1582',
  description:
    'The civil calendar of most of the world: twelve months, a week of seven days and a leap day in February. Its moon follows the real one once you set its phase offset to 19.75.',
  months: [
    month('January', 31, 'Named for Janus'),
    { ...month('February', 28, 'The month of purification'), daysInLeapMonth: 29 },
    month('March', 31, 'Named for Mars'),
    month('April', 30, 'The month of opening buds'),
    month('May', 31, 'Named for Maia'),
    month('June', 30, 'Named for Juno'),
    month('July', 31, 'Named for Julius Caesar'),
    month('August', 31, 'Named for Augustus'),
    month('September', 30, 'Once the seventh month'),
    month('October', 31, 'Once the eighth month'),
    month('November', 30, 'Once the ninth month'),
    month('December', 31, 'Once the tenth month'),
  ],
  weekdays: [
    weekday('Monday', 'The day of the Moon'),
    weekday('Tuesday', 'The day of Tiw'),
    weekday('Wednesday', 'The day of Woden'),
    weekday('Thursday', 'The day of Thor'),
    weekday('Friday', 'The day of Frigg'),
    restDay('Saturday', 'The day of Saturn'),
    restDay('Sunday', 'The day of the Sun'),
  ],
  eras: [
    backwardEra('Before Christ', 'BC', 'The years before year 1', 'Before Christ'),
    era('Anno Domini', 'AD', 'The years from year 1 on', 'Anno Domini'),
  ],
  moons: [
    {
      name: 'Moon',
      cycleLengthDays: 29.53059,
      description: 'The moon of the Earth',
      phaseNames: LUNAR_PHASE_NAMES,
    },
  ],
  seasons: [
    season('Winter', [12, 21], [3, 19], '#64B5F6', 'From the longest night'),
    season('Spring', [3, 20], [6, 20], '#81C784', 'From the March equinox'),
    season('Summer', [6, 21], [9, 21], '#FFD54F', 'From the longest day'),
    season('Autumn', [9, 22], [12, 20], '#FF8A65', 'From the September equinox'),
  ],
  monthLeapDays: [{ monthIndex: 1, name: 'Leap Day', rules: [...DEFAULT_LEAP_DAY_RULES] }],
}

/**
 * Months of 30 and 29 days alternate, so six pairs of 59 make 354. The single rule adds a day in
 * years divisible by 30, such as year 60, when the last month has 30 days and the year 355.
 * Abbreviations are given where the first three letters would clash, as with 'Rab' and 'Jum', or
 * say nothing, as with 'al-': a hyphenated weekday counts as one word. `epochWeekday` 5 starts the
 * count on 'al-Khamis', the fifth weekday.
 */
export const hijri: CalendarPreset = {
  id: 'hijri',
  name: 'Islamic (Hijri) Calendar',
  category: 'real-world',
  origin: 'Arabia, 622',
  description:
    'A lunar calendar of 354 days whose months wander through the seasons. Its leap years are simplified here.',
  months: [
    month('Muharram', 30, 'The first sacred month'),
    month('Safar', 29, 'The month of empty houses'),
    month("Rabi' al-Awwal", 30, 'The first spring', 'Ra1'),
    month("Rabi' al-Thani", 29, 'The second spring', 'Ra2'),
    month('Jumada al-Awwal', 30, 'The first dry month', 'Ju1'),
    month('Jumada al-Thani', 29, 'The second dry month', 'Ju2'),
    month('Rajab', 30, 'The month of respect'),
    month("Sha'ban", 29, 'The month of scattering'),
    month('Ramadan', 30, 'The month of fasting'),
    month('Shawwal', 29, 'Opens with the end of the fast', 'Shw'),
    month("Dhu al-Qi'dah", 30, 'The month of truce', 'Dq'),
    { ...month('Dhu al-Hijjah', 29, 'The month of pilgrimage', 'Dh'), daysInLeapMonth: 30 },
  ],
  weekdays: [
    weekday('al-Ahad', 'The first day', 'Ahd'),
    weekday('al-Ithnayn', 'The second day', 'Ith'),
    weekday('ath-Thulatha', 'The third day', 'Thu'),
    weekday("al-Arba'a", 'The fourth day', 'Arb'),
    weekday('al-Khamis', 'The fifth day', 'Kha'),
    restDay("al-Jumu'ah", 'The day of gathering', 'Jum'),
    weekday('as-Sabt', 'The seventh day', 'Sab'),
  ],
  eras: [era('Anno Hegirae', 'AH', 'The years since the journey to Medina', 'Year of the Hijra')],
  moons: [
    { name: 'Moon', cycleLengthDays: 29.53059, description: 'Its crescent opens each month' },
  ],
  monthLeapDays: [{ monthIndex: 11, name: 'Leap Day', rules: [{ cycle: 30, action: 'add' }] }],
  settings: { epochWeekday: 5, negativeYearsAllowed: 0 },
}

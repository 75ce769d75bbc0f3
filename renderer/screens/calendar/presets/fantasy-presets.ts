/*
 * Defines three invented calendars as plain data, built with the entry helpers so that
 * abbreviations, rest-day flags and era start years are filled in the same way. The order of each
 * list carries meaning, because numbers and positions are derived from it when a preset is
 * applied. The three differ in how much they use: one has special days and leap rules, one only
 * months, weekdays and eras, and one a moon and seasons.
 */
import type { CalendarPreset } from './calendar-preset'
import {
  backwardEra,
  daysAfter,
  era,
  LUNAR_PHASE_NAMES,
  month,
  restDay,
  season,
  weekday,
} from './preset-entries'

/**
 * The months give 12 × 30 = 360 days and the special days outside them add five: one before the
 * first month, three after month 6 and one after month 12, so a common year has 365. 'Spare Day'
 * carries the leap flag and is left out of that sum, yet it holds place 3 in its sequence, which
 * puts 'Ember Morning' at 4. `monthIndex` 5 counts from 0 and `positionAfterMonth` 6 from 1, so
 * both mean 'Clipping'. Year 60 gains the leap special day and the month's leap day, which makes
 * 367.
 */
export const pastoral: CalendarPreset = {
  id: 'pastoral',
  name: 'Pastoral Calendar',
  category: 'fantasy',
  origin: 'A valley of farms and orchards',
  description:
    'Twelve even months that follow the work of the fields, with feast days between them at midwinter and midsummer.',
  months: [
    month('Stillfield', 30, 'The land lies under snow'),
    month('Lambing', 30, 'The flocks grow'),
    month('Furrow', 30, 'The ploughs go out'),
    month('Seedfall', 30, 'The fields are sown'),
    month('Blossom', 30, 'The orchards flower'),
    month('Clipping', 30, 'The sheep are shorn'),
    month('Haytide', 30, 'The meadows are mown'),
    month('Reaping', 30, 'The grain comes in'),
    month('Windfall', 30, 'The apples are pressed'),
    month('Acorn', 30, 'The pigs go to the woods'),
    month('Woodsmoke', 30, 'The hearths are lit'),
    month('Tallow', 30, 'Candles are dipped'),
  ],
  weekdays: [
    weekday('Millday', 'Grain goes to the mill'),
    weekday('Ovenday', 'Bread is baked'),
    weekday('Churnday', 'Butter is made'),
    weekday('Loomday', 'Cloth is woven'),
    weekday('Fairday', 'Goods go to market'),
    weekday('Washday', 'Linen goes to the river'),
    restDay('Idleday', 'Nobody works'),
  ],
  eras: [
    era('Years of the Valley', 'YV', 'Since the valley was settled'),
    backwardEra('Years of Wandering', 'YW', 'When the people followed their herds'),
  ],
  moons: [
    {
      name: 'The Lantern',
      cycleLengthDays: 29.53,
      description: 'Lights the late harvest',
      phaseNames: LUNAR_PHASE_NAMES,
    },
  ],
  intercalaryDays: [
    ...daysAfter(null, ['First Light', 'Opens the year']),
    ...daysAfter(
      6,
      ['Garland Eve', 'The doors are decked'],
      ['High Sun', 'The longest day'],
      ['Spare Day', 'A gift of the leap year', 1],
      ['Ember Morning', 'The bonfires burn down'],
    ),
    ...daysAfter(12, ['Last Candle', 'Closes the year']),
  ],
  monthLeapDays: [
    {
      monthIndex: 5,
      name: 'Leap Day',
      rules: [
        { cycle: 4, action: 'add' },
        { cycle: 100, action: 'skip' },
      ],
    },
  ],
  settings: { negativeYearsAllowed: 0, dateSeparator: ' ' },
}

/**
 * With no special days, leap rules or settings, each year has 12 × 30 = 360 days and the default
 * settings apply, apart from the counts taken from the lists. The backward era stands first, so it
 * gets position 1 although its `startsAtYear` is -1; the crown era follows at position 2 and
 * starts at year 1.
 */
export const feudal: CalendarPreset = {
  id: 'feudal',
  name: 'Feudal Calendar',
  category: 'fantasy',
  origin: 'A kingdom of castles and oaths',
  description:
    'A year of 360 days ordered by the duties of a realm, counted before and after its first crowning.',
  months: [
    month('Oathmonth', 30, 'Vassals renew their vows'),
    month('Vigil', 30, 'The watch is doubled'),
    month('Muster', 30, 'The levies are counted'),
    month('Banner', 30, 'The armies take the field'),
    month('Tourney', 30, 'Knights meet in the lists'),
    month('Progress', 30, 'The court travels'),
    month('Siege', 30, 'The campaigns drag on'),
    month('Gleaning', 30, 'The poor search the fields'),
    month('Tithing', 30, 'The dues are paid'),
    month('Assize', 30, 'The judges sit'),
    month('Hunting', 30, 'The forests are opened'),
    month('Hallfeast', 30, 'The court winters at home'),
  ],
  weekdays: [
    weekday('Crownday', 'The lord holds court'),
    weekday('Swordday', 'Arms are practised'),
    weekday('Ploughday', 'The demesne is worked'),
    weekday('Guildday', 'The crafts meet'),
    weekday('Marketday', 'The gates stand open'),
    weekday('Almsday', 'The poor are fed'),
    restDay('Bellday', 'The realm is at prayer'),
  ],
  eras: [
    backwardEra('Before the Crowning', 'BC', 'The age of warring houses'),
    era('Crown Reckoning', 'CR', 'The years since the first crowning'),
  ],
}

/**
 * Three months of 31 days and nine of 30 make 363 days, and six weekdays set `daysPerWeek` to 6.
 * Seasons count months from 1, so spring starts on day 16 of 'Meltwater', the day after winter
 * ends; move both dates together to avoid a gap or an overlap. The moon has its own phase names,
 * which read the same waxing and waning: 'Crescent' is both second and eighth, so only the place
 * in the list tells the two apart, and a name can't serve as a unique key.
 */
export const simpleFantasy: CalendarPreset = {
  id: 'simple-fantasy',
  name: 'Simple Fantasy Calendar',
  category: 'fantasy',
  origin: 'Any invented world',
  description:
    'A plain calendar to make your own: twelve months, a week of six days, one moon and four seasons.',
  months: [
    month('Rimewake', 30, 'The year wakes under frost'),
    month('Snowlull', 30, 'The quiet of deep snow'),
    month('Meltwater', 31, 'The rivers rise'),
    month('Greening', 30, 'The first leaves'),
    month('Petalfall', 31, 'The blossom ends'),
    month('Longlight', 30, 'The days grow longest'),
    month('Sunhold', 31, 'The height of summer'),
    month('Goldacre', 30, 'The grain ripens'),
    month('Vintage', 30, 'The grapes are picked'),
    month('Russet', 30, 'The leaves turn'),
    month('Fogmere', 30, 'Mist lies on the lakes'),
    month('Darkening', 30, 'The nights grow longest'),
  ],
  weekdays: [
    weekday('Dawnday', 'The week begins'),
    weekday('Stoneday', 'A day for building'),
    weekday('Rainday', 'A day for planting'),
    weekday('Windday', 'A day for travel'),
    weekday('Flameday', 'A day for the forge'),
    restDay('Hushday', 'A day of rest'),
  ],
  eras: [era('Common Era', 'CE', 'The years that everybody counts')],
  moons: [
    {
      name: 'The Silver Moon',
      cycleLengthDays: 28,
      description: 'The only moon',
      phaseNames: [
        'New Moon',
        'Crescent',
        'Half Moon',
        'Gibbous',
        'Full Moon',
        'Gibbous',
        'Half Moon',
        'Crescent',
      ],
    },
  ],
  seasons: [
    season('Winter', [1, 1], [3, 15], '#B3E5FC'),
    season('Spring', [3, 16], [6, 15], '#C8E6C9'),
    season('Summer', [6, 16], [9, 15], '#FFF9C4'),
    season('Autumn', [9, 16], [12, 31], '#FFCCBC'),
  ],
}

/*
 * Defines two calendars modelled on historical ones, as data for the same path that the other
 * presets take. Both rely on list order for numbering and on the `settings` override for what
 * departs from the defaults. One reaches its year length with special days outside the months, the
 * other with months alone.
 */
import { DEFAULT_LEAP_DAY_RULES } from '@shared/calendar/leap-day-rules'
import type { CalendarPreset } from './calendar-preset'
import { daysAfter, era, month, restDay, weekday } from './preset-entries'

/**
 * Twelve months of 30 days and the five special days without a leap flag give 365; 'Revolution
 * Day' is flagged and stays out of the common year. 'Vendémiaire' passes its abbreviation because
 * the default would be 'Ven', the same as for 'Ventôse'. Ten weekdays make a month exactly three
 * weeks long. The clock settings give a day of 10 × 100 × 100 = 100,000 seconds instead of 86,400.
 */
export const frenchRepublican: CalendarPreset = {
  id: 'french-republican',
  name: 'French Republican Calendar',
  category: 'historical',
  origin: 'France, 1793',
  description:
    'Twelve months of thirty days named after the land and its weather, weeks of ten days and a decimal clock.',
  months: [
    month('Vendémiaire', 30, 'The grape harvest', 'Vnd'),
    month('Brumaire', 30, 'Mist'),
    month('Frimaire', 30, 'Frost'),
    month('Nivôse', 30, 'Snow'),
    month('Pluviôse', 30, 'Rain'),
    month('Ventôse', 30, 'Wind'),
    month('Germinal', 30, 'Sprouting'),
    month('Floréal', 30, 'Blossom'),
    month('Prairial', 30, 'Meadows'),
    month('Messidor', 30, 'The grain harvest'),
    month('Thermidor', 30, 'Heat'),
    month('Fructidor', 30, 'Fruit'),
  ],
  weekdays: [
    weekday('Primidi', 'The first day'),
    weekday('Duodi', 'The second day'),
    weekday('Tridi', 'The third day'),
    weekday('Quartidi', 'The fourth day'),
    weekday('Quintidi', 'The fifth day'),
    weekday('Sextidi', 'The sixth day'),
    weekday('Septidi', 'The seventh day'),
    weekday('Octidi', 'The eighth day'),
    weekday('Nonidi', 'The ninth day'),
    restDay('Décadi', 'The tenth day'),
  ],
  eras: [
    era('République', 'AN', 'The years since the end of the monarchy', 'Year of the Republic'),
  ],
  intercalaryDays: daysAfter(
    12,
    ['Virtue Day', 'Honours virtue'],
    ['Genius Day', 'Honours talent'],
    ['Labour Day', 'Honours work'],
    ['Opinion Day', 'Honours free speech'],
    ['Rewards Day', 'Honours merit'],
    ['Revolution Day', 'Closes a leap year', 1],
  ),
  monthLeapDays: [
    { monthIndex: 12, name: 'Jour de la Révolution', rules: [...DEFAULT_LEAP_DAY_RULES] },
  ],
  settings: {
    hoursPerDay: 10,
    minutesPerHour: 100,
    secondsPerMinute: 100,
    negativeYearsAllowed: 0,
    dateSeparator: ' ',
  },
}

/**
 * Four months of 31 days, seven of 29 and one of 28 add up to 355, and without leap rules or
 * special days year 60 is just as long. The month order matters: 'Martius' is number 1 and
 * 'Februarius' number 12. The weekdays are abbreviated by their last word, such as 'Mer' for 'Dies
 * Mercurii', since the first word would make them all 'Die'.
 */
export const roman: CalendarPreset = {
  id: 'roman',
  name: 'Roman Republican Calendar',
  category: 'historical',
  origin: 'Rome',
  description:
    'A year of 355 days that begins in March and is counted from the founding of the city.',
  months: [
    month('Martius', 31, 'The month of Mars'),
    month('Aprilis', 29, 'The month of Venus'),
    month('Maius', 31, 'The month of Maia'),
    month('Iunius', 29, 'The month of Juno'),
    month('Quintilis', 31, 'The fifth month'),
    month('Sextilis', 29, 'The sixth month'),
    month('September', 29, 'The seventh month'),
    month('October', 31, 'The eighth month'),
    month('November', 29, 'The ninth month'),
    month('December', 29, 'The tenth month'),
    month('Ianuarius', 29, 'The month of Janus'),
    month('Februarius', 28, 'The month of purification'),
  ],
  weekdays: [
    weekday('Dies Solis', 'The day of the Sun'),
    weekday('Dies Lunae', 'The day of the Moon'),
    weekday('Dies Martis', 'The day of Mars'),
    weekday('Dies Mercurii', 'The day of Mercury'),
    weekday('Dies Iovis', 'The day of Jupiter'),
    weekday('Dies Veneris', 'The day of Venus'),
    weekday('Dies Saturni', 'The day of Saturn'),
  ],
  eras: [
    era(
      'Ab Urbe Condita',
      'AUC',
      'The years since Rome was founded',
      'From the founding of the City',
    ),
  ],
  settings: { daysPerWeek: 8, dateSeparator: ' ' },
}

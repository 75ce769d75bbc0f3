/** The story's own year: 364 days, which begin and end in the snow. */

export const months = [
  ['Lamplight', 'La', 30, 'Deep winter, when the lamps burn all day'],
  ['Long Snow', 'LS', 30, 'The end of winter, which takes its time'],
  ['Thaw', 'Th', 31, 'The roads open and the year with them'],
  ['First Furrow', 'FF', 30, 'Spring, when the fields are ploughed'],
  ['Greenrise', 'Gr', 31, 'Late spring, when everything grows at once'],
  ['High Water', 'HW', 30, 'Early summer, when the river is full'],
  ['Bright Noon', 'BN', 31, 'The height of summer'],
  ['Low River', 'LR', 30, 'Late summer, when the sandbanks show'],
  ['Gathering', 'Ga', 30, 'The harvest and the last warm evenings'],
  ['Red Leaf', 'RL', 30, 'Autumn, when the woods change colour'],
  ['Frostfall', 'Fr', 30, 'Late autumn and the first frost'],
  ['Turning Night', 'TN', 31, 'Winter, when the old year hands over to the new'],
] as const

/**
 * Each entry holds name, abbreviation and description. Seven days divide the year of 364 evenly
 * into 52 weeks, so a date falls on the same weekday every year. Adding a weekday, or changing the
 * length of a month, ends that. The last entry is stored as the day of rest.
 */
export const weekdays = [
  ['Kindleday', 'Kin', 'Day of lighting the stove and beginning again'],
  ['Ovenday', 'Oven', 'Day of baking'],
  ['Roadday', 'Road', 'Day of setting out'],
  ['Marketday', 'Market', 'Day of buying, selling and hearing the news'],
  ['Letterday', 'Letter', 'Day of writing to those who are far away'],
  ['Riverday', 'River', 'Day of washing and of crossing over'],
  ['Stillday', 'Still', 'Day of rest'],
] as const

/**
 * Pairs of month number and day, both counted from 1 and both inclusive. Each season starts on the
 * day after the previous one ends, and together they cover the whole year: 75, 92, 91 and 106 days
 * make 364. If a month's length changes, the boundaries need checking, above all the final [12,
 * 31], which relies on a last month of 31 days.
 */
export const seasons = [
  { name: 'Winter', color: '#B3E5FC', from: [1, 1], to: [3, 15] },
  { name: 'Spring', color: '#C8E6C9', from: [3, 16], to: [6, 15] },
  { name: 'Summer', color: '#FFF9C4', from: [6, 16], to: [9, 15] },
  { name: 'Autumn', color: '#FFCCBC', from: [9, 16], to: [12, 31] },
] as const

/** In order; each ends where the next one begins. */
export const eras = [
  { name: 'Age of Embers', abbreviation: 'AE', startsAtYear: 1, color: '#E98506' },
  { name: 'Age of Renewal', abbreviation: 'AR', startsAtYear: 1450, color: '#8FD98F' },
] as const

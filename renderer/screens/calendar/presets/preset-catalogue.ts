/*
 * Joins the presets into one read-only tuple, whose order mixes the categories instead of grouping
 * them.
 */
import { feudal, pastoral, simpleFantasy } from './fantasy-presets'
import { frenchRepublican, roman } from './historical-presets'
import { gregorian, hijri } from './real-world-presets'
import { martian } from './sci-fi-presets'

export const CALENDAR_PRESETS = [
  gregorian,
  pastoral,
  frenchRepublican,
  roman,
  hijri,
  feudal,
  martian,
  simpleFantasy,
] as const

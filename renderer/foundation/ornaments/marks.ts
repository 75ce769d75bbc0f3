import { capitalized } from '@shared/utils/capitalized'
import type { TextKey, Translate } from '../texts/text-keys'

/** The marks that a divider offers first, by the icons that draw them. */
const builtInMarks = {
  SparkleIcon: 'ornaments.marks.sparkle',
  StarIcon: 'ornaments.marks.star',
  Asterisk02Icon: 'ornaments.marks.asterisk',
  DiamondIcon: 'ornaments.marks.diamond',
  DotIcon: 'ornaments.marks.dot',
  SakuraIcon: 'ornaments.marks.blossom',
  Leaf01Icon: 'ornaments.marks.leaf',
  LaurelWreath01Icon: 'ornaments.marks.laurel',
  FeatherIcon: 'ornaments.marks.feather',
  Moon02Icon: 'ornaments.marks.moon',
  Sun03Icon: 'ornaments.marks.sun',
  RoseIcon: 'ornaments.marks.rose',
} as const satisfies Readonly<Record<string, TextKey>>

type BuiltInMark = keyof typeof builtInMarks

export const BUILT_IN_MARKS = Object.keys(builtInMarks) as readonly BuiltInMark[]

export const isBuiltInMark = (mark: string): mark is BuiltInMark =>
  Object.hasOwn(builtInMarks, mark)

/** Shown first among the many others. */
const FEATURED_MARKS: readonly string[] = [
  'CrownIcon',
  'Castle01Icon',
  'Sword01Icon',
  'KnightShieldIcon',
  'Key01Icon',
  'QuillWrite01Icon',
  'Book02Icon',
  'FlowerIcon',
  'TulipIcon',
  'Tree01Icon',
  'PineTreeIcon',
  'Plant01Icon',
  'CloverIcon',
  'MushroomIcon',
  'MountainIcon',
  'WaveIcon',
  'FireIcon',
  'CloudIcon',
  'RainbowIcon',
  'Comet01Icon',
  'GalaxyIcon',
  'BirdIcon',
  'FishIcon',
  'CatIcon',
  'HorseIcon',
  'RabbitIcon',
  'ShellIcon',
  'PawPrintIcon',
  'CompassIcon',
  'AnchorIcon',
  'ShipIcon',
  'LighthouseIcon',
  'Telescope01Icon',
  'HourglassIcon',
  'LanternIcon',
  'MaskTheater01Icon',
  'MagicWand01Icon',
  'SkullIcon',
  'GhostIcon',
  'EyeIcon',
  'HeartIcon',
  'Infinity01Icon',
]

/** "MaskTheater01Icon" as "mask" and "theater". */
export function markWords(mark: string): string[] {
  return mark
    .replace(/Icon$/, '')
    .split(/(?<=[a-z])(?=[A-Z\d])|(?<=\d)(?=[A-Za-z])|(?<=[A-Z])(?=[A-Z][a-z])/)
    .filter(word => /\D/.test(word))
    .map(word => word.toLowerCase())
}

/** A mark's name for people. */
export function markLabel(mark: string, t: Translate): string {
  if (isBuiltInMark(mark)) return t(builtInMarks[mark])
  return capitalized(markWords(mark).join(' '))
}

/** The order for browsing. The built-in marks are listed separately. */
export function browseMarks(marks: readonly string[]): string[] {
  const known = new Set(marks)
  const featured = new Set(FEATURED_MARKS.filter(mark => known.has(mark)))
  return [...featured, ...marks.filter(mark => !featured.has(mark) && !isBuiltInMark(mark))]
}

type MarkEntry = { readonly mark: string; readonly words: readonly string[] }

const searchIndexes = new WeakMap<readonly string[], readonly MarkEntry[]>()

/** Splitting thousands of names takes a moment, and they are the same at each letter of a query. */
function markSearchIndex(marks: readonly string[]): readonly MarkEntry[] {
  const known = searchIndexes.get(marks)
  if (known) return known
  const index = marks.map(mark => ({ mark, words: markWords(mark) }))
  searchIndexes.set(marks, index)
  return index
}

/** Two for a word that is there, one for its beginning; nothing unless every word is found. */
function scoreMarkWords(words: readonly string[], queryWords: readonly string[]): number {
  let score = 0
  for (const queryWord of queryWords) {
    if (words.includes(queryWord)) score += 2
    else if (words.some(word => word.startsWith(queryWord))) score += 1
    else return 0
  }
  return score
}

/** The marks that a query finds, the best first. */
export function searchMarkNames(marks: readonly string[], query: string): string[] {
  const queryWords = query.toLowerCase().match(/[a-z\d]+/g) ?? []
  return markSearchIndex(marks)
    .map(entry => ({ ...entry, score: scoreMarkWords(entry.words, queryWords) }))
    .filter(({ score }) => score > 0)
    .sort(
      (a, b) =>
        b.score - a.score ||
        a.words.length - b.words.length ||
        a.mark.length - b.mark.length ||
        a.mark.localeCompare(b.mark),
    )
    .map(({ mark }) => mark)
}

let markNames: Promise<readonly string[]> | undefined

/** The names of all marks, loaded when somebody first looks for one. */
export function loadMarkNames(): Promise<readonly string[]> {
  markNames ??= import('virtual:icons/marks').then(
    ({ names }) => names,
    error => {
      markNames = undefined // so that another try loads them anew
      throw error
    },
  )
  return markNames
}

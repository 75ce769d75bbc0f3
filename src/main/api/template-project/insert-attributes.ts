/*
 * Writes two attributes for each concept and each scene: a plain one at position 0 and a date at
 * position 1. Names from the story lists become owners through the cast, and years become era ids
 * through the function that insertCalendar returns, so both must be ready before this runs.
 * Concept dates have only a start, while scene dates also have an end.
 */
import type { Transaction } from '@main/db/database'
import { attributesTable } from '@shared/db/schemas/concept'
import type { EraOfYear } from './insert-calendar'
import { scenes } from './story/scenes'
import { concepts } from './story/world'
import { type Cast, findInCast } from './template-document'

const SCENE_DATE_COLOR = '#7AA7E6'
/**
 * Counted by place in the scene list: Scene 01 to Scene 06 become 'Draft', Scene 07 to Scene 10
 * 'Outline'. Reordering the list can therefore change a scene's status.
 */
const DRAFTED_SCENES = 6

/** Gives every concept and scene a word about itself and its day in the story's calendar. */
export function insertAttributes(transaction: Transaction, cast: Cast, eraOf: EraOfYear): void {
  const ownerOf = (name: string) => {
    const { type, id } = findInCast(name, cast)
    return { entity_type: type, entity_id: id }
  }
  const ofConcepts = concepts.flatMap(({ name, role, date, color }) => [
    { ...ownerOf(name), key: 'Role', value: role, position: 0 },
    {
      ...ownerOf(name),
      key: date.key,
      value: '',
      attribute_type: 'date' as const,
      ...startOf(date, eraOf),
      color,
      position: 1,
    },
  ])
  // A scene starts and ends in the same year and month, and only the day can differ: Scene 01 runs
  // from day 8 to day 9 of month 1 in 1452.
  const ofScenes = scenes.flatMap(({ name, date }, index) => [
    {
      ...ownerOf(name),
      key: 'Status',
      value: index < DRAFTED_SCENES ? 'Draft' : 'Outline',
      position: 0,
    },
    {
      ...ownerOf(name),
      key: 'Takes place',
      value: '',
      attribute_type: 'date' as const,
      ...startOf(date, eraOf),
      end_year: date.year,
      end_month: date.month,
      end_day: date.endDay,
      end_era_id: eraOf(date.year),
      color: SCENE_DATE_COLOR,
      position: 1,
    },
  ])
  transaction.insert(attributesTable).values(ofConcepts).run()
  transaction.insert(attributesTable).values(ofScenes).run()
}

/**
 * The part that concept and scene dates have in common. A scene's endDay is not read by startOf
 * and is stored separately.
 */
type StoryDate = { readonly year: number; readonly month: number; readonly day: number }

/**
 * The era is worked out from the year instead of being written in the story, so the two can't
 * contradict each other.
 */
const startOf = ({ year, month, day }: StoryDate, eraOf: EraOfYear) => ({
  start_year: year,
  start_month: month,
  start_day: day,
  start_era_id: eraOf(year),
})

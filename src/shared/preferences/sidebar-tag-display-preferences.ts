import { parseJson } from '../utils/parse-json'
import { defaultsOf, type Field, flag } from './preference-fields'

/** How many tags an item shows in each display mode; 9999 stands for all. */
export const SIDEBAR_TAG_DISPLAY_MAX_VISIBLE = { none: 0, selected: 1, all: 9999 } as const

/** The first style is the default. An unknown one is a mistake of the page, and is refused. */
const style = <const Style extends string>(
  name: string,
  initial: Style,
  other: Style,
): Field<Style> => ({
  initial,
  write: value => {
    if (value !== initial && value !== other) throw new Error(`Invalid sidebar ${name} style`)
    return value as Style
  },
  read: stored => stored,
})

const tagCount = (value: unknown): number =>
  typeof value === 'number' && value >= 0 ? Math.floor(value) : SIDEBAR_TAG_DISPLAY_MAX_VISIBLE.all

const tagIds = (values: readonly unknown[]): number[] =>
  values.map(Number).filter(id => Number.isInteger(id) && id > 0)

const visibleTagIds: Field<readonly number[]> = {
  initial: [],
  column: 'visible_tag_ids_json',
  write: value => {
    if (!Array.isArray(value)) throw new Error('Visible tags must be a list')
    return JSON.stringify(tagIds(value))
  },
  read: stored => {
    const ids = parseJson(stored)
    return Array.isArray(ids) ? tagIds(ids) : []
  },
}

/** How one of the sidebar's trees looks in a project. */
export const sidebarDisplayFields = {
  maxVisibleTags: { initial: tagCount(undefined), write: tagCount, read: tagCount },
  visibleTagIds,
  tagStyle: style('tag', 'full', 'compact'),
  listStyle: style('list', 'calm', 'colorful'),
  folderStyle: style('folder', 'colorful', 'calm'),
  excludeAllConceptsFromWordCount: { ...flag(false), column: 'exclude_all_concept_word_counts' },
  hoverPreviewEnabled: flag(true),
  fadedDotBackgroundEnabled: flag(true),
}

export const DEFAULT_SIDEBAR_TAG_DISPLAY_PREFERENCES = defaultsOf(sidebarDisplayFields)

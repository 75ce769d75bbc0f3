/*
 * Loads and saves the ordered pages and pinned segments or concepts of a project's navigation,
 * kept as one JSON list per project. Reading is forgiving: absent pages are added, lost pins are
 * left out, and a list that fails to parse gives the defaults. Saving is strict: the list must
 * parse, hold the full set of pages and add no pin without a live target. Pins to trashed targets
 * stay stored though they are not returned, so a save merges the visible list into the stored one
 * instead of replacing it.
 */
import { type DatabaseReader, getDb, inTransaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { conceptsTable } from '@shared/db/schemas/concept'
import { segmentsTable } from '@shared/db/schemas/segment'
import { mainNavigationPreferencesTable } from '@shared/db/schemas/workspace'
import {
  defaultMainNavigationPreferences,
  isPageId,
  isValidIconName,
  MAIN_NAVIGATION_PAGE_IDS,
  type MainNavigationItem,
  type MainNavigationPreferences,
  navigationPageItem,
} from '@shared/preferences/main-navigation-preferences'
import { isRecord } from '@shared/utils/is-record'
import { reorderVisible } from '@shared/utils/reorder-visible'
import { and, eq, isNull } from 'drizzle-orm'

/**
 * The items that point to a row of the project and can therefore lose their target.
 */
type Shortcut = Extract<MainNavigationItem, { kind: 'segment' | 'concept' }>

/** Reads a list item by item; the first that breaks a rule fails it as a whole. */
function parseItems(list: unknown): MainNavigationItem[] {
  if (!Array.isArray(list)) {
    throw new Error('Main navigation preferences must include every navigation page.')
  }
  // Later steps match items by id alone, so two items with one id could not be told apart.
  const ids = new Set<string>()
  return list.map(element => {
    const item = parseItem(element)
    if (ids.has(item.id)) throw new Error('Main navigation items must be unique.')
    ids.add(item.id)
    return item
  })
}

function parseItem(element: unknown): MainNavigationItem {
  if (!isRecord(element)) throw new Error('Invalid main navigation preference item.')
  const target = parseTarget(element)
  const { hidden, iconName } = element
  if (typeof hidden !== 'boolean') {
    throw new Error('Main navigation hidden state must be a boolean.')
  }
  if (iconName !== null && !isValidIconName(iconName)) {
    throw new Error('Main navigation icon must be a valid icon.')
  }
  // The item is built anew from checked fields, so extra keys, such as the title in an older list,
  // are dropped. `rest` holds either pageId or entityId.
  const { id, kind, ...rest } = target
  return { id, kind, hidden, iconName, ...rest } as MainNavigationItem
}

/** Lists from before there were shortcuts name a page and nothing else. */
function parseTarget(element: Readonly<Record<string, unknown>>) {
  // { pageId: 'map' } is read as kind 'app' with id 'map'. If an id is sent as well, it has to
  // equal the pageId.
  const kind = element.kind ?? 'app'
  const id = element.id ?? element.pageId
  const { pageId, entityId } = element
  if (typeof id !== 'string') throw new Error('Main navigation item is invalid.')
  if (kind === 'app') {
    if (isPageId(pageId) && pageId === id) return { id, kind, pageId }
    throw new Error('Main navigation page is invalid.')
  }
  if (kind !== 'segment' && kind !== 'concept') throw new Error('Main navigation item is invalid.')
  // The id must follow from kind and entityId: 'segment:5' goes with the number 5, while the
  // string '5' is refused.
  const isTarget = typeof entityId === 'number' && Number.isInteger(entityId) && entityId > 0
  if (!isTarget || id !== `${kind}:${entityId}`) {
    throw new Error('Main navigation target is invalid.')
  }
  return { id, kind, entityId }
}

/**
 * An app item's id equals its page id, so comparing ids is enough, and hidden pages count as
 * present.
 */
const missingPages = (items: readonly MainNavigationItem[]) =>
  MAIN_NAVIGATION_PAGE_IDS.filter(pageId => !items.some(({ id }) => id === pageId))

/**
 * The project is part of the condition, so a pin to another project's segment counts as lost, just
 * like one in the trash.
 */
const hasTarget = (database: DatabaseReader, projectId: number, { kind, entityId }: Shortcut) => {
  const table = kind === 'segment' ? segmentsTable : conceptsTable
  const target = database
    .select({ id: table.id })
    .from(table)
    .where(and(eq(table.id, entityId), eq(table.project_id, projectId), isNull(table.deleted_at)))
    .get()
  return target !== undefined
}

/** Leaves out what can no longer be opened; `refuse` decides whether that is an error instead. */
function withoutLostTargets(
  database: DatabaseReader,
  projectId: number,
  items: readonly MainNavigationItem[],
  refuse: (item: Shortcut) => boolean = () => false,
): MainNavigationItem[] {
  // Pages pass without a query; each shortcut costs one.
  return items.filter(item => {
    if (item.kind === 'app' || hasTarget(database, projectId, item)) return true
    if (refuse(item)) {
      throw new Error('Main navigation target does not belong to this project.')
    }
    return false
  })
}

const readStoredItems = (database: DatabaseReader, projectId: number) =>
  database
    .select({ items: mainNavigationPreferencesTable.items })
    .from(mainNavigationPreferencesTable)
    .where(eq(mainNavigationPreferencesTable.project_id, projectId))
    .get()?.items

export function getMainNavigationPreferences(projectId: number): MainNavigationPreferences {
  return readPreferences(getDb(), projectId)
}

/** A list that cannot be read is no reason to leave the writer without navigation. */
function readPreferences(database: DatabaseReader, projectId: number): MainNavigationPreferences {
  const stored = readStoredItems(database, projectId)
  if (stored === undefined) return defaultMainNavigationPreferences(projectId)
  try {
    const items = parseItems(JSON.parse(stored))
    // Added pages go to the end, which keeps the stored order intact. Nothing is written back;
    // they are added again on each read until a save stores them.
    const added = missingPages(items).map(navigationPageItem)
    return { projectId, items: withoutLostTargets(database, projectId, [...items, ...added]) }
  } catch {
    return defaultMainNavigationPreferences(projectId)
  }
}

export function upsertMainNavigationPreferences(
  preferences: MainNavigationPreferences,
): MainNavigationPreferences {
  const { projectId } = preferences
  return inTransaction(transaction => {
    // Unlike on reading, a parse error goes to the caller here, and the stored list stays as it
    // was.
    const items = parseItems(preferences.items)
    if (missingPages(items).length > 0) {
      throw new Error('Main navigation preferences are incomplete.')
    }
    // A damaged stored list counts as empty, so it can still be overwritten; each pin sent then
    // counts as new and needs a live target.
    const stored = parseStored(readStoredItems(transaction, projectId))
    const isStored = (id: string) => stored.some(item => item.id === id)
    // What was pinned before and has been deleted since just goes; a new pin has to exist.
    const shown = withoutLostTargets(transaction, projectId, items, ({ id }) => !isStored(id))
    // The stored items whose targets are live now. Just these can have been removed on purpose: a
    // trashed pin that is absent from the sent list was simply not on show.
    const shownBefore = withoutLostTargets(transaction, projectId, stored)
    const removed = shownBefore.filter(({ id }) => !shown.some(item => item.id === id))
    // `includes` compares by reference, which works because `removed` holds the very objects of
    // `stored`. With a trashed pin P and pages A and B stored, sending B, A removes nothing: P
    // stays in `kept`, and only the visible items change order.
    const kept = stored.filter(item => !removed.includes(item))
    // The pin of what is in the trash comes back with it.
    const columns = { items: JSON.stringify(reorderVisible(kept, shown, ({ id }) => id)) }
    transaction
      .insert(mainNavigationPreferencesTable)
      .values({ project_id: projectId, ...columns })
      .onConflictDoUpdate({
        target: mainNavigationPreferencesTable.project_id,
        set: { ...columns, updated_at: now },
      })
      .run()
    return readPreferences(transaction, projectId)
  })
}

/**
 * No row and a damaged list both give an empty list, so a save can go ahead in either case.
 */
function parseStored(stored: string | undefined): readonly MainNavigationItem[] {
  try {
    return parseItems(JSON.parse(stored ?? '[]'))
  } catch {
    return []
  }
}

/** What the writer may pin: every segment and concept that is not in the trash. */
export function getMainNavigationShortcutCandidates(projectId: number) {
  // Builds ids in the form that `parseTarget` demands, so a candidate can be pinned with its id
  // unchanged.
  const candidatesIn = (
    kind: Shortcut['kind'],
    table: typeof segmentsTable | typeof conceptsTable,
  ) =>
    getDb()
      .select({ entityId: table.id, name: table.name })
      .from(table)
      .where(and(eq(table.project_id, projectId), isNull(table.deleted_at)))
      .all()
      .map(({ entityId, name }) => ({
        id: `${kind}:${entityId}`,
        kind,
        entityId,
        title: name ?? '',
      }))
  return [...candidatesIn('segment', segmentsTable), ...candidatesIn('concept', conceptsTable)]
}

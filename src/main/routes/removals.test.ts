/*
 * Runs the real handlers against a filled database to hold them to one promise: what a request
 * removes is named in the offer sent to the page, and undoing it restores the tables. `cases` and
 * `trashed` give the requests and the expected wording; `ask` and `call` send them, `say` turns
 * the answer into a line of text, and `readTables` takes the pictures compared before and after. A
 * last test keeps the lists complete as handlers are added.
 */
import type { RequestContext } from '@desktop-shell'
import { fillEveryTable } from '@main/api/project/duplicate/testing/fill-every-table'
import { createTemplateProject } from '@main/api/template-project/create-template-project'
import { getSqliteConnection, readOpenDatabaseChangeCount } from '@main/db/database'
import { workspaceForAllTests } from '@main/db/testing/workspace-per-test'
import { callHandler, type Handler } from '@main/ipc/handler-table'
import type { RemovalOffer, Removed } from '@shared/removal/removal'
import { beforeAll, expect, it, vi } from 'vitest'
import { createHandlerTables } from './handler-tables'

// The tests share one workspace, so each must leave behind what the next relies on. Rows put in
// the trash by the later tests stay there, which is why the cases that expect live items come
// first.
workspaceForAllTests()

/** Every service of the shell, for handlers that are only looked at. */
const anything: unknown = new Proxy(() => anything, { get: () => anything })
/**
 * `anything` answers a property read or a call with itself, so the tables can be built without a
 * real shell. If two tables had the same handler name, the later one would win.
 */
const handlers: Readonly<Record<string, Handler>> = Object.assign(
  {},
  ...createHandlerTables(anything as Parameters<typeof createHandlerTables>[0]),
)

const sql = (statement: string) => getSqliteConnection().prepare(statement)
/**
 * Gives the lowest matching id as a bare value, or null when no row matches. Table and condition
 * are part of the statement's text, as a table name cannot be bound.
 */
const one = (table: string, condition = 'true') =>
  sql(`SELECT min(id) FROM ${table} WHERE ${condition}`).pluck().get()

let projectId: number
beforeAll(async () => {
  // The project comes first because `fillEveryTable` needs its id, and the rows after it point to
  // a concept and an image that must exist by then.
  projectId = (await createTemplateProject()).id
  fillEveryTable(projectId)
  const concept = one('concepts')
  const rows = {
    shelves: { name: 'Sea stories' },
    series: { name: 'The Coast' },
    custom_themes: { name: 'Dusk', slug: 'dusk', tokens: '{}' },
    library_canvas_images: { image_id: one('images') },
    document_branches: {
      ...{ uuid: 'darker', concept_id: concept, name: 'Darker' },
      ...{ is_primary: 0, was_primary: 0, word_count: 0 },
    },
  }
  for (const [table, row] of Object.entries(rows)) {
    const places = Object.keys(row).map(() => '?')
    // Arrays in a template string are joined with commas: for `series` this reads `INSERT INTO
    // series (name) VALUES (?)`. Names and values keep the same order because both come from the
    // same object.
    sql(`INSERT INTO ${table} (${Object.keys(row)}) VALUES (${places})`).run(Object.values(row))
  }
  // Relies on the series inserted above having id 1. It gives the deletion of a series projects
  // that belong to it.
  sql('UPDATE projects SET series_id = 1').run()
})

/**
 * A function, since `projectId` is not set until `beforeAll` has run. `clearExisting` makes the
 * preset replace the calendar, hence the expected `replaced`.
 */
const newCalendar = () => ({
  projectId,
  clearExisting: true,
  settings: {},
  months: [{ name: 'January', number: 1, daysInMonth: 31 }],
  ...{ weekdays: [], eras: [], moons: [], seasons: [], intercalaryDays: [] },
})

/** What the request is sent with, and what it is to say that went. */
type Case = readonly [args: () => readonly unknown[], went: string]

/**
 * Arguments are wrapped in functions because `it.each` reads this table before the database is
 * filled. The expected texts depend on the template's contents, so a changed template changes them
 * too.
 */
const cases: Readonly<Record<string, Case>> = {
  deleteSegment: [() => [{ id: one('segments') }], 'trashed: Scene 01'],
  deleteConcept: [() => [one('concepts')], 'trashed: God 01'],
  deleteConceptAlias: [() => [one('concept_aliases')], 'deleted: The Lamp'],
  deleteConceptDate: [() => [one('concept_dates')], 'deleted: Storm'],
  deleteConceptType: [() => [one('entity_types')], 'trashed: Character, 2 type, 5 concept'],
  deleteAttribute: [
    () => [one('attributes'), true],
    'deleted: Role: Travelling companion, 1 sharedDate',
  ],
  deleteConceptAttribute: [
    () => [one('attributes', 'id > 2')],
    'deleted: Role: Travelling companion',
  ],
  deleteSharedDate: [() => [projectId, one('linked_dates')], 'deleted: 1 sharedDate'],
  deleteRelationship: [() => [one('relationships')], 'deleted: 1 relationship'],
  deleteConceptRelationship: [() => [one('relationships')], 'deleted: 1 relationship'],
  deleteRelationshipType: [
    () => [one('relationship_types')],
    'trashed: Habitation, 4 relationship',
  ],
  deleteFolder: [() => [one('folders')], 'trashed: Thread One, 3 segment'],
  deleteManuscript: [() => [one('manuscripts')], 'deleted: Reading Order, 3 section, 10 entry'],
  deleteManuscriptEntry: [() => [one('manuscript_entries')], 'deleted: 1 entry'],
  deleteEra: [() => [one('eras')], 'deleted: Age of Embers'],
  deleteMonth: [() => [one('months')], 'deleted: Lamplight, 1 leapDay'],
  deleteMonthLeapDay: [() => [one('month_leap_days')], 'deleted: Leap Day'],
  deleteWeekday: [() => [one('weekdays')], 'deleted: Kindleday'],
  deleteDay: [() => [one('days')], 'deleted: Named'],
  deleteMoon: [() => [one('moons')], 'deleted: Named'],
  deleteSeason: [() => [one('seasons')], 'deleted: Winter'],
  deleteIntercalaryDay: [() => [one('intercalary_days')], 'deleted: Between'],
  clearCalendarData: [
    () => [projectId],
    'deleted: 12 month, 7 weekday, 2 era, 4 season, 1 moon, 1 specialDay, 1 leapDay',
  ],
  applyCalendarPreset: [
    () => [newCalendar()],
    'replaced: 12 month, 7 weekday, 2 era, 4 season, 1 moon, 1 specialDay, 1 leapDay',
  ],
  deleteProjectBlock: [() => [one('project_blocks')], 'deleted: Letter'],
  deleteLabel: [() => [one('labels')], 'trashed: Environments'],
  removeEntityLabel: [
    () => [
      sql(`SELECT entity_type AS entityType, entity_id AS entityId, label_id AS labelId, project_id AS projectId
        FROM entity_labels_junction JOIN label_scopes_junction USING (label_id) JOIN labels ON labels.id = label_id
        WHERE entity_type = 'note' AND scope = 'kanban'
          AND entity_id NOT IN (SELECT note_id FROM entity_notes_junction)`).get(),
    ],
    'trashed: Research questions',
  ],
  deleteNoteEditorAnchor: [() => [one('note_editor_anchors')], 'deleted: 1 connection'],
  deleteNote: [() => [one('notes')], 'trashed: Template orientation'],
  clearSegmentGraphNodePositions: [
    () => [{ projectId, graphRootFolderId: one('folders') }],
    'deleted: 1 placedCard',
  ],
  deleteImage: [() => [one('images')], 'deleted: Clouds — Light'],
  deleteMap: [() => [one('maps')], 'deleted: Template Map, 1 pin'],
  deleteExternalLink: [() => [one('project_external_links')], 'deleted: Tides'],
  replaceAttributeGroupType: [
    () => ['concept', one('concepts'), 'Role', 'date', true],
    'replaced: Role: Travelling companion, 1 sharedDate',
  ],
  deleteDocumentBranch: [
    () => [{ type: 'concept', id: one('concepts') }, one('document_branches', "name = 'Darker'")],
    'deleted: Darker',
  ],
  deleteShelf: [() => [one('shelves')], 'deleted: Sea stories'],
  deleteSeries: [() => [one('series')], 'deleted: The Coast'],
  removeCanvasImage: [() => [one('library_canvas_images')], 'deleted: 1 placedImage'],
  deleteCustomTheme: [() => [one('custom_themes')], 'deleted: Dusk'],
  deleteProject: [() => [projectId], 'deleted: Larkspine Template Story'],
}

/** In the trash. What went with the deletion is to be named, too. */
const trashed = {
  segment: ['segments', 'deleted: Scene 01, 2 attribute, 1 entry'],
  concept: [
    'concepts',
    'deleted: God 01, 2 relationship, 1 branch, 2 attribute, 1 sharedDate, 1 alias',
  ],
  type: ['entity_types', 'deleted: Character'],
  relationshipType: ['relationship_types', 'deleted: Habitation, 4 relationship'],
  note: ['notes', 'deleted: Template orientation'],
  folder: ['folders', 'deleted: Thread One'],
  label: ['labels', 'deleted: Environments'],
} as const

/** Why nothing has to come back from these. */
const others = {
  'one step puts it there again': [
    ...['removeSegmentImage', 'replaceSegmentImage', 'removeConceptImage', 'clearManuscriptCover'],
    'removeFromDictionary',
  ],
  'the map has its own undo': ['deleteMapPin'],
  'it was never written': ['discardNote'],
  'the question says that files go': [
    ...['deleteBackup', 'removeMusicTrack', 'removeMusicPlaylist', 'clearDictionary'],
    ...['discardEditorRecovery', 'removeSyncDevice'],
  ],
  'it can be fetched or chosen again': [
    ...['removeMusicPack', 'removeCommunityLanguage', 'removeCustomFont'],
    'resetLocalBackupCopyFolder',
  ],
  'the program wrote it': ['clearUpdateInfo', 'clearDebugLogs', 'clearDiscordPresenceContext'],
}

/** What triggers keep is compared by itself. The words around a mention are quoted anew a little later. */
const readTables = () => {
  const tables =
    sql(`SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT GLOB 'sqlite_*'
    AND name NOT GLOB 'search_index_fts*' AND name <> 'project_word_count_totals'`)
  const names = tables.pluck().all()
  return Object.fromEntries(
    names.map(name => {
      // Sorting by the first two columns keeps a row's place independent of when it was put back.
      // It also needs each table to have at least two columns, or SQLite refuses the statement.
      const rows = sql(`SELECT * FROM ${name} ORDER BY 1, 2`).all() as object[]
      // `toEqual` treats an undefined property as absent, so this hides `context` where it exists
      // and changes nothing for other tables.
      return [name, rows.map(row => ({ ...row, context: undefined }))]
    }),
  )
}

/**
 * The context holds only a sender, whose `send` collects offers in the caller's array. The
 * handler's own answer is returned separately.
 */
function ask(name: string, args: readonly unknown[], offers: RemovalOffer[] = []) {
  const sender = { send: (_: string, offer: RemovalOffer) => offers.push(offer) }
  return callHandler(handlers[name]!, { sender } as unknown as RequestContext, [...args])
}

/** Returns what the page is told. */
async function call(name: string, args: readonly unknown[]): Promise<RemovalOffer | undefined> {
  // Undefined is returned if no offer was sent; the tests then fail as soon as they read from it.
  const offers: RemovalOffer[] = []
  await ask(name, args, offers)
  return offers[0]
}

/**
 * A name takes the place of the first count: a manuscript gives `deleted: Reading Order, 3
 * section, 10 entry`. Without a name the count leads, as in `deleted: 1 relationship`.
 */
const say = ({ outcome, name, ...first }: Removed) => {
  const [head, ...along] = [first, ...first.along].map(({ kind, count }) => `${count} ${kind}`)
  return `${outcome}: ${[name ?? head, ...along].join(', ')}`
}

it.each(Object.entries(cases))(
  '%s says what went, and can be undone',
  async (name, [args, went]) => {
    const before = readTables()
    const offer = await call(name, args())
    // Without this, a request that did nothing would pass the comparison after the undo.
    expect(readTables()).not.toEqual(before)
    expect(say(offer!)).toBe(went)
    await call('undoRemoval', [offer!.undoId])
    expect(readTables()).toEqual(before)
  },
)

// The question takes the same arguments as the deletion and has to give the same words, but as its
// answer instead of as an offer.
it.each([
  ['getMapDeletion', cases.deleteMap!],
  ['getLabelDeletion', cases.deleteLabel!],
])('%s names what would go, and deletes nothing', async (name, [args, went]) => {
  const before = readTables()
  expect(say((await ask(name, args())) as Removed)).toBe(went)
  expect(readTables()).toEqual(before)
})

it.each(Object.entries(trashed))(
  'a %s goes from the trash in the same way',
  async (kind, [table, went]) => {
    const item = { entityType: kind, id: one(table) }
    sql(`UPDATE ${table} SET deleted_at = 1 WHERE id = ?`).run(item.id)
    // The folder's segments are put in the trash as well, yet the expected text names the folder
    // alone.
    if (kind === 'folder')
      sql('UPDATE segments SET deleted_at = 1 WHERE folder_id = ?').run(item.id)
    const before = readTables()
    // Equal tables are not enough: a change that was made and taken back could still raise the
    // count.
    const changeCount = readOpenDatabaseChangeCount()
    const question = await ask('getPermanentDeletion', [item])
    expect(say(question as Removed)).toBe(went)
    // sync would publish the rehearsal
    expect(readOpenDatabaseChangeCount()).toBe(changeCount)
    expect(readTables()).toEqual(before)
    const offer = await call('permanentlyDeleteItem', [item])
    expect(say(offer!)).toBe(went)
    await call('undoRemoval', [offer!.undoId])
    expect(readTables()).toEqual(before)
  },
)

it('a whole trash goes with the notes that only it showed, and comes back', async () => {
  const { id } = (await ask('createNote', [projectId, null])) as { readonly id: number }
  await ask('linkNoteToEntity', [id, 'segment', one('segments')])
  sql('UPDATE segments SET deleted_at = 1').run()
  // Taken after the segments were put in the trash, so the undo must bring them back into the
  // trash, not to where they were before.
  const before = readTables()
  const items = sql("SELECT 'segment' AS entityType, id FROM segments").all()
  const offer = await call('emptyTrash', [items])
  expect(offer).toMatchObject({ kind: 'segment', count: items.length, notesInTrash: 0 })
  expect(offer?.along).toContainEqual({ kind: 'note', count: 1 })
  await call('undoRemoval', [offer!.undoId])
  expect(readTables()).toEqual(before)
})

// The trigger refuses the segment with the highest id, which is last in the list, and the mocked
// clock moves on 9 ms at each reading. With ids 1, 2 and 3, the first two go, 3 stays, and the
// offer counts 2. That partial removal must still be undoable.
it('what went from the trash before a step failed comes back, too', async () => {
  const ids = sql('SELECT id FROM segments ORDER BY id').pluck().all()
  sql('UPDATE segments SET deleted_at = 1').run()
  const before = readTables()
  sql(`CREATE TRIGGER refuse BEFORE DELETE ON segments WHEN OLD.id = ${ids.at(-1)}
    BEGIN SELECT RAISE(ABORT, 'The disk is full.'); END`).run()
  // each takes a step of its own
  const now = vi.spyOn(performance, 'now').mockImplementation(() => now.mock.calls.length * 9)
  const items = ids.map(id => ({ entityType: 'segment', id }))
  const offer = await call('emptyTrash', [items])
  now.mockRestore()
  // `readTables` looks at tables only, so a trigger left behind would go unnoticed there and still
  // refuse deletions.
  sql('DROP TRIGGER refuse').run()
  expect(offer).toMatchObject({ kind: 'segment', count: ids.length - 1 })
  expect(sql('SELECT id FROM segments').pluck().all()).toEqual(ids.slice(-1))
  await call('undoRemoval', [offer!.undoId])
  expect(readTables()).toEqual(before)
})

// Compares in both directions: a handler whose name starts with one of these verbs must be listed,
// and a listed name must have a handler. A new `deleteX` fails here until it gets a case or a
// reason in `others`. A name listed twice fails, too.
it('covers every request that removes something', () => {
  const removes = /^(delete|empty|remove|clear|replace|apply|permanently|discard|reset)[A-Z]/
  const inTrash = ['permanentlyDeleteItem', 'emptyTrash']
  const known = [...Object.keys(cases), ...inTrash, ...Object.values(others).flat()]
  expect(
    Object.keys(handlers)
      .filter(name => removes.test(name))
      .sort(),
  ).toEqual(known.sort())
})

/*
 * Exercises the preference modules against a database with a new project for each test, in part
 * through the IPC handlers that pages call. The cases cover defaults where nothing is stored, odd
 * values that are put right or refused, and damaged rows. States that a regular save would not
 * produce are written to the tables directly, and the result is then read back through the API.
 */
import { getDb } from '@main/db/database'
import { insertConcept, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { createHarperIpcHandlers } from '@main/routes/harper'
import { mainNavigationPreferencesIpcHandlers as navigation } from '@main/routes/main-navigation-preferences'
import { conceptsTable } from '@shared/db/schemas/concept'
import {
  editorAppearancePreferencesTable,
  harperPreferencesTable,
  sidebarConceptTagDisplayPreferencesTable,
} from '@shared/db/schemas/editor-preferences'
import { segmentsTable } from '@shared/db/schemas/segment'
import { mainNavigationPreferencesTable, workspaceProfileTable } from '@shared/db/schemas/workspace'
import { defaultMainNavigationPreferences } from '@shared/preferences/main-navigation-preferences'
import { eq } from 'drizzle-orm'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import {
  getEditorAppearancePreferences,
  upsertEditorAppearancePreferences,
} from './editor-appearance-preferences'
import { getEditorViewPreferences, upsertEditorViewPreferences } from './editor-view-preferences'
import { getShortcutPreferences, updateShortcutPreferences } from './shortcut-preferences'
import {
  getSidebarTagDisplayPreferences,
  upsertSidebarTagDisplayPreferences,
} from './sidebar-tag-display-preferences'

/**
 * Set by the hook before each test, so helpers read it when called. The tables of `it.each` are
 * built earlier and cannot use it.
 */
let projectId: number

// Comes ahead of the hook below, which inserts a project and so needs a database.
workspacePerTest()
beforeEach(() => {
  projectId = insertProject().id
})

/** What a page should not send, but may. */
const asSent = (value: unknown) => value as never

describe('editor view preferences', () => {
  it('gives a project that has chosen nothing the defaults', () => {
    // Leaves out the switches that are false, so the expectation lists only what is on or carries
    // a value. A new switch that defaults to true has to be added there.
    const { segmentAppearance, conceptAppearance, ...switches } =
      getEditorViewPreferences(projectId)
    expect(
      Object.fromEntries(Object.entries(switches).filter(([, value]) => value !== false)),
    ).toEqual({
      projectId,
      showDocumentOutline: true,
      showSegmentReferences: true,
      showConceptReferences: true,
      dialogueHighlightMode: 'quotes',
      segmentTypewriterBlurPx: 2,
      segmentDimScope: 'block',
      conceptTypewriterBlurPx: 2,
      conceptDimScope: 'block',
      showBubbleMenuWithFixedToolbar: true,
      fixedEditorToolbarPosition: 'bottom',
      conceptLinkSuggestions: true,
      showRelationshipGraphMentions: true,
    })
    expect([segmentAppearance, conceptAppearance].map(look => look.titleTextAlignPreset)).toEqual([
      'center',
      'left',
    ])
  })

  // Row one asks for both modes and gets focus, row two starts fading, and row three turns a
  // fading mode off, which must not disturb the focus.
  it.each([
    [{ segmentConversationFocus: true, segmentDimMode: true }, 'focus'],
    [{ segmentDimMode: true }, 'dim blur'],
    [{ segmentTypewriterBlur: false }, 'focus'],
  ])('keeps conversations apart from fading: %j', (change, expected) => {
    // True for the second row alone. That one starts from blur; the others store focus on top,
    // which switches blur off again.
    const { segmentConversationFocus } = change as { segmentConversationFocus?: boolean }
    const isFading = !segmentConversationFocus && 'segmentDimMode' in change
    upsertEditorViewPreferences({ projectId, segmentTypewriterBlur: true })
    if (!isFading) upsertEditorViewPreferences({ projectId, segmentConversationFocus: true })
    const saved = upsertEditorViewPreferences({ projectId, ...change })
    // Joins the modes that are on in a fixed order. 'dim blur' shows that the two fading modes may
    // be on together.
    const on = [
      saved.segmentConversationFocus && 'focus',
      saved.segmentDimMode && 'dim',
      saved.segmentTypewriterBlur && 'blur',
    ]
    expect(on.filter(Boolean).join(' ')).toBe(expected)
  })

  it('puts odd values right and refuses an unclear focus', () => {
    // 20 is cut to the limit of 8, 'abc' gives the default 2, and unknown words give the fallback.
    // The appearance is not stored from here, so its width stays 896. `toString` is there because
    // plain objects inherit it: without the own-key check in `toColumns`, the lookup would find a
    // function instead of a field.
    const saved = upsertEditorViewPreferences(
      asSent({
        projectId,
        segmentTypewriterBlurPx: 20,
        conceptTypewriterBlurPx: 'abc',
        dialogueHighlightMode: 'smart',
        fixedEditorToolbarPosition: 'left',
        segmentAppearance: { widthPx: 700 },
        toString: 'x',
      }),
    )
    expect(saved).toMatchObject({
      segmentTypewriterBlurPx: 8,
      conceptTypewriterBlurPx: 2,
      dialogueHighlightMode: 'quotes',
      fixedEditorToolbarPosition: 'bottom',
      segmentAppearance: { widthPx: 896 },
    })
    // A truthy string is refused, not taken as on.
    const unclear = asSent({ projectId, segmentConversationFocus: 'yes' })
    expect(() => upsertEditorViewPreferences(unclear)).toThrow('must be a boolean')
  })
})

describe('editor appearance', () => {
  // `change` is spread last, so a case can name another scope.
  const save = (change: object) =>
    upsertEditorAppearancePreferences(asSent({ projectId, scope: 'segment', ...change }))

  // Out of range values go to the nearest limit, such as a width of 2000 to 1200, while 'abc'
  // gives the default 896. Null differs by field: the width ends at 640, the opacity at 0.25. The
  // last three rows tie font mode and family together: custom without a family falls back to
  // default, and a family without custom mode is dropped.
  it.each([
    [{ widthPx: 2000 }, { widthPx: 1200 }],
    [{ widthPx: null }, { widthPx: 640 }],
    [{ widthPx: 'abc' }, { widthPx: 896 }],
    [{ fontWeight: 450 }, { fontWeight: 500 }],
    [{ textAlignPreset: 'right' }, { textAlignPreset: 'left' }],
    [{ titleTextAlignPreset: 'right' }, { titleTextAlignPreset: 'right' }],
    [
      { paragraphIndent: 'first', paragraphIndentEm: 9 },
      { paragraphIndent: 'none', paragraphIndentEm: 4 },
    ],
    [{ backgroundImageOpacity: 1.7 }, { backgroundImageOpacity: 1 }],
    [{ backgroundImageOpacity: null }, { backgroundImageOpacity: 0.25 }],
    [
      { backgroundImageZoom: 10, backgroundImageBlur: -5 },
      { backgroundImageZoom: 3, backgroundImageBlur: 0 },
    ],
    [{ backgroundImageId: 2.5 }, { backgroundImageId: null }],
    [
      { fontMode: 'custom', customFontFamily: 'A|B' },
      { fontMode: 'custom', customFontFamily: 'A|B' },
    ],
    [{ fontMode: 'custom' }, { fontMode: 'default', customFontFamily: null }],
    [{ customFontFamily: 'Alone' }, { fontMode: 'mono', customFontFamily: null }],
  ])('%j', (change, expected) => {
    // Stores values first, so that keeping a stored value can be told from falling back: the last
    // row must still find mono.
    save({ fontWeight: 500, fontMode: 'mono' })
    expect(save(change)).toMatchObject(expected)
    // Reads again, so that the returned value and the stored one are both checked.
    expect(getEditorAppearancePreferences(projectId).segment).toMatchObject(expected)
  })

  // The first save names just a font size and still yields centred titles for segments. Once
  // 'left' has been chosen, a further save must not centre them again.
  it('centres the titles of segments from the first save on, once', () => {
    expect(save({ fontSizePx: 18 }).titleTextAlignPreset).toBe('center')
    expect(save({ scope: 'concept', fontSizePx: 18 }).titleTextAlignPreset).toBe('left')
    save({ titleTextAlignPreset: 'left' })
    expect(save({ fontSizePx: 20 }).titleTextAlignPreset).toBe('left')
    // Four saves leave two rows, one per scope.
    expect(getDb().select().from(editorAppearancePreferencesTable).all()).toHaveLength(2)
  })

  it('knows two kinds of editor', () => {
    expect(() => save({ scope: 'folder' })).toThrow('Invalid editor appearance scope: folder')
  })
})

describe('main navigation', () => {
  const pages = () => [...defaultMainNavigationPreferences(projectId).items]
  // The id has to match kind and entityId, or the parser refuses the pin before its target is
  // looked up.
  const pin = (kind: 'segment' | 'concept', entityId: number) => ({
    id: `${kind}:${entityId}`,
    kind,
    hidden: false,
    iconName: 'GameIcon:collection/lighthouse',
    entityId,
  })
  const save = (items: unknown) =>
    navigation.upsertMainNavigationPreferences(asSent({ projectId, items })).items
  // Used for both segments and concepts, hence the loose type. The updates have no `where` and so
  // trash all rows of the table.
  const trashed = { deleted_at: new Date() } as never

  it('leaves out a pin until its page is restored, and refuses to add one to the trash', () => {
    const segment = insertSegment(projectId)
    const concept = insertConcept(projectId)
    const [first, ...others] = pages()
    // The pin leads and one page is hidden, so the comparisons also show that order and hidden
    // state survive.
    const items = [pin('segment', segment.id), { ...first!, hidden: true }, ...others]
    expect(save(items)).toEqual(items)

    getDb().update(segmentsTable).set(trashed).run()
    expect(navigation.getMainNavigationPreferences(projectId).items).toEqual(items.slice(1))
    // The pin is already stored, so sending it while its segment is in the trash drops it from the
    // result without an error.
    expect(save(items)).toEqual(items.slice(1))
    // Swaps two pages while the pin is out of sight. After the restore the pin must be back in
    // front and the swap must hold.
    const [hidden, second, ...rest] = items.slice(1)
    save([second, hidden, ...rest])
    getDb().update(segmentsTable).set({ deleted_at: null }).run()
    const restored = navigation.getMainNavigationPreferences(projectId).items
    expect(restored).toEqual([items[0], second, hidden, ...rest])

    // Now the segment is live, so leaving the pin out really removes it. Once the segment is
    // trashed, sending the pin counts as adding a new one and is refused.
    expect(save(items.slice(1))).toEqual(items.slice(1))
    getDb().update(segmentsTable).set(trashed).run()
    expect(() => save(items)).toThrow('does not belong to this project')

    // The segment is still in the trash, which leaves the concept as the only candidate.
    expect(navigation.getMainNavigationShortcutCandidates(projectId)).toEqual([
      { id: `concept:${concept.id}`, kind: 'concept', entityId: concept.id, title: 'Mara' },
    ])
    getDb().update(conceptsTable).set(trashed).run()
    expect(navigation.getMainNavigationShortcutCandidates(projectId)).toEqual([])
  })

  it('offers pages that an older list does not know, and survives a damaged one', () => {
    // Writes the row directly, since a save would refuse these incomplete lists. The previous row
    // is deleted first because a project has only one.
    const read = (items: unknown) => {
      getDb().delete(mainNavigationPreferencesTable).run()
      getDb()
        .insert(mainNavigationPreferencesTable)
        .values({ project_id: projectId, items: JSON.stringify(items) })
        .run()
      return navigation.getMainNavigationPreferences(projectId).items.map(({ id }) => id)
    }
    // An older entry has neither id nor kind. 'map' keeps its first place, and the added pages
    // follow, beginning with the dashboard.
    const old = [{ pageId: 'map', hidden: false, iconName: null, title: 'Map' }]
    expect(read(old).slice(0, 2)).toEqual(['map', 'dashboard'])
    // One bad icon fails the whole list, so the defaults come back and 'map' is no longer first.
    expect(read([{ ...old[0], iconName: '<svg>' }])[0]).toBe('dashboard')
  })

  // Each entry passes the checks that come before the one it names: { pageId: 'map', iconName:
  // null } has a valid target and fails on the absent hidden state.
  it.each([
    ['no list', 'must include every navigation page'],
    [[null], 'Invalid main navigation preference item'],
    [[{ id: 7 }], 'item is invalid'],
    [[{ pageId: 'home' }], 'page is invalid'],
    [[{ id: 'segment:5', kind: 'segment', entityId: '5' }], 'target is invalid'],
    [[{ pageId: 'map', iconName: null }], 'hidden state must be a boolean'],
    [[{ pageId: 'map', hidden: false }], 'must be a valid icon'],
    [[pages, pages], 'must be unique'],
    [[], 'are incomplete'],
  ])('refuses %j', (items, message) => {
    // The real page list needs a project, which does not exist when the table is built. The row
    // with `pages` is a marker, replaced here by the list sent twice.
    const sent = message === 'must be unique' ? [...pages(), ...pages()] : items
    expect(() => save(sent)).toThrow(message)
  })

  it('asks for a project', () => {
    // The function of the same name in the preferences module does not check the id; with no row
    // stored for 0 it would return defaults.
    expect(() => navigation.getMainNavigationPreferences(0)).toThrow(
      'A valid project ID is required.',
    )
  })
})

describe('sidebar tags', () => {
  const save = (change: object) =>
    upsertSidebarTagDisplayPreferences(asSent({ projectId, scope: 'concepts', ...change }))

  it('puts counts and tags right, and refuses unknown styles', () => {
    // '3' is converted and 4 is kept; zero, negatives, fractions and words are dropped. The count
    // 3.7 is cut to 3.
    const visibleTagIds = ['3', 4, 0, -1, 2.5, 'x']
    expect(save({ maxVisibleTags: 3.7, visibleTagIds })).toMatchObject({
      maxVisibleTags: 3,
      visibleTagIds: [3, 4],
    })
    // The count is not converted as tag ids are: the string '5' gives 9999, not 5.
    expect(save({ maxVisibleTags: '5' }).maxVisibleTags).toBe(9999)
    expect(() => save({ tagStyle: 'colorful' })).toThrow('Invalid sidebar tag style')
    // Segments have a table of their own, so the tags saved for concepts do not show up here.
    expect(getSidebarTagDisplayPreferences(projectId, 'segments').visibleTagIds).toEqual([])
  })

  it('reads a damaged list of tags as none', () => {
    // Creates the row that the update below then damages; without it the update would change
    // nothing and the test would prove nothing.
    save({ visibleTagIds: [1] })
    getDb()
      .update(sidebarConceptTagDisplayPreferencesTable)
      .set({ visible_tag_ids_json: '{' })
      .run()
    expect(getSidebarTagDisplayPreferences(projectId, 'concepts').visibleTagIds).toEqual([])
  })
})

it('keeps the usable shortcuts of a damaged map', () => {
  expect(getShortcutPreferences()).toEqual({ overrides: {} })
  updateShortcutPreferences({ 'tab.new': ['Mod+T'], 'tab.close': null })
  expect(getShortcutPreferences().overrides).toEqual({ 'tab.new': ['Mod+T'], 'tab.close': null })
  // Null and an empty list are usable overrides. The number is dropped, and so is the whole of
  // `d`, because one of its chords is not a string.
  const damaged = JSON.stringify({ a: null, b: [], c: 3, d: ['x', 1] })
  getDb().update(workspaceProfileTable).set({ shortcut_overrides: damaged }).run()
  expect(getShortcutPreferences().overrides).toEqual({ a: null, b: [] })
})

describe('grammar rules', () => {
  const send = vi.fn()
  // Stands in for the app with a single window, whose `send` records the messages.
  const harper = createHarperIpcHandlers(asSent({ windows: [{ page: { send } }] }))
  // `more` adds keys to the request, to test that unknown ones are refused.
  const set = (rule: string, disabled: boolean, more = {}) =>
    harper.setHarperRule({ projectId, rule, disabled, ...more }).ruleOverrides

  it('switches rules off and on, and tells every window', () => {
    set('LongSentences', true)
    // A rule that is disabled is stored as false, so the map says whether a rule is on, not
    // whether it is disabled.
    expect(set('SpellCheck', true)).toEqual({ LongSentences: false, SpellCheck: false })
    expect(set('LongSentences', false)).toEqual({ SpellCheck: false })
    expect(send).toHaveBeenLastCalledWith('harper:preferencesChanged', projectId)
    set('SpellCheck', false)
    const row = getDb()
      .select()
      .from(harperPreferencesTable)
      .where(eq(harperPreferencesTable.project_id, projectId))
      .get()
    // Enabling the last rule empties the map but keeps the row.
    expect(row?.rule_overrides).toBe('{}')
  })

  it('refuses what is no rule, and projects that are not there', () => {
    expect(() => set('1st', true)).toThrow('Invalid grammar rule')
    // One character over the limit of 160.
    expect(() => set('A'.repeat(161), true)).toThrow()
    expect(() => set('A', true, { more: 1 })).toThrow()
    // The test has inserted one project, so the next id belongs to none.
    expect(() => harper.getHarperPreferences(projectId + 1)).toThrow('Project not found')
  })
})

/*
 * Exercises the concept and concept type handlers end to end, calling them as the routes expose
 * them and checking what the stored rows, the search results and the type tree show afterwards.
 * Every test works in a project inserted by beforeEach, and the small helpers read that shared
 * variable when they are called, not when they are defined. Many expectations depend on the calls
 * before them, since a test often builds up one concept step by step. Steps must therefore keep
 * their order when a test is changed.
 */
import { createProjectBlock } from '@main/api/block/project-blocks'
import { globalSearchFTS } from '@main/api/search/global-search'
import { restoreDeletedItem } from '@main/api/trash/restore-item'
import { getDb } from '@main/db/database'
import { insertImage, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { attributeIpcHandlers as attributes } from '@main/routes/attribute'
import { conceptIpcHandlers as api } from '@main/routes/concept'
import { conceptTypeIpcHandlers as types } from '@main/routes/concept-type'
import { versionIpcHandlers } from '@main/routes/version'
import { resolveSidebarVisibility } from '@shared/concepts/sidebar-visibility'
import { doc, node, paragraph, titledDoc, withAttrs } from '@shared/content/testing/documents'
import { entityTypesTable } from '@shared/db/schemas/concept'
import { wordCountEventsTable } from '@shared/db/schemas/writing-stats'
import { eq } from 'drizzle-orm'
import { beforeEach, describe, expect, it } from 'vitest'
import { updateConceptContent } from './write-concept'

workspacePerTest()

let project: number
beforeEach(() => {
  project = insertProject().id
})

const addType = (name: string, parent?: number) => types.createConceptType(project, name, parent).id
/**
 * The result is flattened to one string, so a test can look for a name without knowing which group
 * or field holds it.
 */
const found = (words: string) => JSON.stringify(globalSearchFTS(project, words))

describe('a concept', () => {
  it('starts with the attribute keys of the newest concept of its type', () => {
    const type = addType('People')
    const { id } = api.createConcept(project, type, '  Mara ')
    // The key b is added twice on purpose, as a concept may hold the same key more than once.
    for (const key of ['a', 'b', 'b']) attributes.addAttribute('concept', id, key, 'x')
    const created = api.getConceptById(api.createConcept(project, type, ' ').id)
    // A blank name falls back to the default. The position is 2 because Mara already holds 1 in
    // this type.
    expect(created).toMatchObject({ name: 'New Concept', position: 2 })
    // Both b keys are carried over in order, but the value x is not.
    expect(created?.attributes.map(({ key, value }) => key + value)).toEqual([
      'a - ',
      'b - ',
      'b - ',
    ])
    // The type is live, yet it belongs to the first project, so the second one may not use it.
    expect(() => api.createConcept(insertProject().id, type)).toThrow('type not found in project')
  })

  it('is saved with its name, history and words, and never over a newer text', async () => {
    // The base is the state the save starts from, including the branch and head ids that
    // createConcept returns beside the row.
    const { id, ...base } = api.createConcept(project)
    const document = titledDoc('Mara', 'Keeps the light')
    const saved = await updateConceptContent(id, { document, wordCount: 3, base })
    expect(saved).toMatchObject({ name: 'Mara', word_count: 3, isPrimaryBranch: true })
    // The text went from no counted words to 3, which gives one event with a net of 3.
    expect(getDb().select().from(wordCountEventsTable).all()).toMatchObject([{ net_words: 3 }])
    // The same base is used again although the first save has moved the head on, so this save
    // counts as outdated.
    const stale = updateConceptContent(id, { document: titledDoc('Old'), base })
    await expect(stale).rejects.toThrow('EDITOR_SAVE_CONFLICT')
    expect((await api.renameConcept(id, 'Mara Voss')).name).toBe('Mara Voss')
    // The word stands in the text and not in the name, so this shows that a rename keeps the text
    // searchable under the new name.
    expect(found('light')).toContain('Mara Voss')

    versionIpcHandlers.createDocumentBranch({ type: 'concept', id }, 'Darker')
    api.createConcept(project)
    const branched = api.getConceptsByProject(project).map(row => row.concepts.hasAlternateBranches)
    // Only Mara was branched. Sorting puts false before true, so the order of the rows does not
    // matter here.
    expect(branched.sort()).toEqual([false, true])
  })

  it('takes only the fields that a page may set', async () => {
    const { id, uuid } = api.createConcept(project, null, 'Mara')
    // Only the colour may pass; the name and uuid must come back as they were.
    const patch = { color: '#a1f', name: 'Other', uuid: 'x', project_id: 99 }
    // The short form is written out by doubling each digit and using capitals: #a1f becomes
    // #AA11FF.
    expect(await api.updateConcept(id, patch)).toMatchObject({
      color: '#AA11FF',
      name: 'Mara',
      uuid,
    })
    // A bad colour throws at once, before there is a promise, so the call is wrapped in a
    // function. The foreign type below rejects the promise instead.
    expect(() => api.updateConcept(id, { color: 'red' })).toThrow('Invalid concept colour')
    const foreign = types.createConceptType(insertProject().id, 'Foreign').id
    await expect(api.updateConcept(id, { type_id: foreign })).rejects.toThrow('type not found')
    api.toggleConceptReadonly(id)
    await expect(api.renameConcept(id, 'Ilse')).rejects.toThrow('read-only')
  })

  it('is found by its aliases, and knows where they are shown', () => {
    const { id } = api.createConcept(project, null, 'Mara')
    const alias = api.addConceptAlias(id, '  the \t Keeper ')
    // Outer space is trimmed and the inner run of space, tab and space shrinks to a single space.
    expect(alias).toMatchObject({ name: 'the Keeper', position: 0 })
    expect(found('Keeper')).toContain('Mara')
    const mention = (displayMode: string) =>
      withAttrs(
        {
          entityType: 'concept',
          entityId: id,
          aliasId: alias.id,
          displayMode,
        },
        node('entityMention'),
      )
    // Two mentions show the alias and one shows the concept's own name, so only two count for the
    // alias.
    const text = doc(paragraph(mention('alias'), mention('alias'), mention('canonical')))
    insertSegment(project, { description: JSON.stringify(text) })
    expect(api.getConceptAliasUsage(alias.id)).toMatchObject({ mentionCount: 2, sourceCount: 1 })
    // The same text in a second place doubles the mentions from 2 to 4 and the sources from 1 to
    // 2.
    createProjectBlock({ projectId: project, name: 'Oath', contentJson: text })
    expect(api.getConceptAliasUsage(alias.id)).toMatchObject({ mentionCount: 4, sourceCount: 2 })
    const second = api.addConceptAlias(id, 'Voss')
    // The unknown id 999 is ignored, and the alias left out of the list follows those that are
    // named.
    expect(api.reorderConceptAliases(id, [second.id, 999])).toMatchObject(
      [second, alias].map(({ id }) => ({ id })),
    )
    // A null position gives up the place at the front, so Voss falls behind the Keeper again.
    api.updateConceptAlias(second.id, { position: null })
    expect(api.getConceptAliases(id).map(({ name }) => name)).toEqual(['the Keeper', 'Voss'])
    api.deleteConceptAlias(alias.id)
    expect(found('Keeper')).not.toContain('Mara')
    expect(() => api.addConceptAlias(id, ' ')).toThrow('cannot be empty')
  })

  it('always displays one of its pictures', () => {
    const { id } = api.createConcept(project, null, 'Mara')
    const [a, b, c] = [1, 2, 3].map(() => insertImage(project).id) as [number, number, number]
    const displayed = () => api.getConceptById(id)?.displayed_image_id
    api.setConceptImages(id, [a, b, c])
    expect(displayed()).toBe(a)
    // One picture can be used twice by the same concept, and each use gets its own row.
    expect(api.getConceptImageUsage(project, a).map(use => use.usageType)).toEqual([
      'displayed',
      'attached',
    ])
    // The position is set while a is still displayed, to show that b brings its own place along
    // when it takes over.
    api.updateConceptImagePosition(id, b, '20', '80')
    api.removeConceptImage(id, a)
    expect(api.getConceptsByProject(project)).toMatchObject([
      { concept_image: { id: b }, concept_image_position_y: '80' },
    ])
    // One unknown picture fails the whole call. Had c been stored before the error, it would now
    // be displayed instead of b.
    expect(() => api.setConceptImages(id, [c, 999])).toThrow()
    expect(displayed()).toBe(b)
    api.setConceptImages(id, [])
    expect(displayed()).toBeNull()
  })

  it('stores an older event with its links, or nothing', () => {
    const { id } = api.createConcept(project)
    const event = { projectId: project, label: 'Storm', color: '#fff', start_year: 3 }
    // The last expectation finds a single event, so this failed call must leave no row behind.
    expect(() => api.upsertConceptDate({ ...event, conceptIds: [id, 999] })).toThrow()
    // The repeated id is stored as one link.
    const stored = api.upsertConceptDate({ ...event, conceptIds: [id, id] })
    // Label and year are absent and stay, while the null clears the colour.
    api.upsertConceptDate({ id: stored.id, color: null })
    expect(api.getConceptDates(id)).toMatchObject([{ label: 'Storm', color: null, start_year: 3 }])
  })
})

describe('the tree of types', () => {
  it('numbers types and concepts together, and refuses a move into itself', () => {
    const people = addType('People')
    const [mara] = ['Mara', 'Ilse'].map(name => api.createConcept(project, people, name).id)
    const crew = addType('Crew')
    const cooks = addType('Cooks', crew)
    // The index counts from 0 and positions from 1: Mara keeps 1, Crew goes in at 2 and Ilse moves
    // to 3.
    expect(types.moveConceptType(crew, people, 1).index).toBe(1)
    const before = types.getConceptsByTypeHierarchy(project)
    expect(before).toMatchObject([
      { children: [{ position: 2 }], concepts: [{ position: 1 }, { position: 3 }] },
    ])
    // Both the type itself and a type two levels below it are refused, and the tree must stay as
    // it was.
    for (const target of [people, cooks]) {
      expect(() => types.moveConceptType(people, target)).toThrow('into itself')
    }
    expect(types.getConceptsByTypeHierarchy(project)).toEqual(before)
    types.moveConceptToType(mara!, cooks)
    // Crew holds no concept directly; Mara is reached through Cooks.
    expect(types.getConceptsForTypeAndDescendants(project, crew)).toMatchObject([{ name: 'Mara' }])
    expect(types.getTypePath(project, cooks)).toEqual(['People', 'Crew', 'Cooks'])
  })

  it('goes to the trash and comes back whole', () => {
    const people = addType('People')
    api.createConcept(project, addType('Crew', people), 'Mara')
    types.deleteConceptType(people)
    expect(api.getConceptsByProject(project)).toEqual([])
    expect(found('Mara')).not.toContain('Mara')
    // People still has its row, but a type in the trash cannot take children.
    expect(() => addType('Late', people)).toThrow('Parent type not found')
    // Only the top type is restored by id; Crew and Mara must come back with it.
    restoreDeletedItem({ entityType: 'type', id: people })
    expect(types.getConceptsByTypeHierarchy(project)).toMatchObject([
      { children: [{ concepts: [{ name: 'Mara' }] }] },
    ])
  })

  it('survives a loop of parents', () => {
    const a = addType('A')
    const b = addType('B', a)
    // moveConceptType refuses such a move, so the loop of A under B under A is written straight to
    // the table.
    getDb()
      .update(entityTypesTable)
      .set({ parent_type_id: b })
      .where(eq(entityTypesTable.id, a))
      .run()
    api.createConcept(project, b)
    // The walk goes from B up to A and must stop there, as the next parent is B again.
    expect(types.getTypePath(project, b)).toEqual(['A', 'B'])
    expect(types.getConceptsForTypeAndDescendants(project, a)).toHaveLength(1)
    expect(types.deleteConceptType(a)?.deleted_at).toBeInstanceOf(Date)
  })
})

it('stores which sections show only where that differs from what is inherited', () => {
  const parent = addType('People')
  const child = addType('Crew', parent)
  const { id } = api.createConcept(project, child)
  const set = (scope: { kind: 'type' | 'concept'; id: number }, visible: boolean) =>
    api.setConceptSidebarVisibility({ projectId: project, scope, section: 'image', visible })
  set({ kind: 'type', id: parent }, false)
  // Crew already inherits false from People, so no row is stored for it and only the parent's row
  // comes back.
  const defaults = set({ kind: 'type', id: child }, false)
  expect(defaults).toMatchObject([{ type_id: parent }])
  const scope = { kind: 'concept', id } as const
  const resolve = (rows: typeof defaults) =>
    resolveSidebarVisibility(scope, types.getConceptTypesByProject(project), rows, child).get(
      'image',
    )
  expect(resolve(defaults)).toEqual({
    visible: false,
    customised: false,
    source: { kind: 'type', id: parent },
  })
  // The concept's own row wins over the one inherited from People.
  expect(resolve([...defaults, ...set(scope, true)])).toMatchObject({
    visible: true,
    customised: true,
  })
  // False is what the concept inherits anyway, so its own row is removed instead of changed.
  expect(set(scope, false)).toEqual([])
  expect(() =>
    api.setConceptSidebarVisibility({ projectId: project, scope, visible: true }),
  ).toThrow()
})

/*
 * Checks what is derived from a saved document: links, search entries, planning excerpts and
 * dialogue attributions. The cases of the first group share one workspace and one project, so each
 * inserts its own segment or concept and finds its search entry by that owner. Their saves go
 * through `refresh`, which opens the transaction that `refreshDocumentDerivedData` expects, and
 * the stored rows are then read back. Counting alias mentions works on a plain document and stands
 * apart at the end.
 */
import { getDb, inTransaction } from '@main/db/database'
import { insertConcept, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspaceForAllTests } from '@main/db/testing/workspace-per-test'
import type { RichContentNode } from '@shared/content/rich-content'
import { paragraph, text } from '@shared/content/testing/documents'
import { conceptAliasesTable } from '@shared/db/schemas/concept'
import { dialogueAttributionsTable } from '@shared/db/schemas/dialogue'
import { searchIndexTable } from '@shared/db/schemas/search'
import { segmentsTable } from '@shared/db/schemas/segment'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { and, eq } from 'drizzle-orm'
import { beforeAll, describe, expect, it } from 'vitest'
import { countAliasMentionsInContent } from './concept-aliases'
import { refreshDocumentDerivedData } from './refresh-derived-data'
import { buildConceptSearchContent, reindexConceptSearchEntry } from './search-entry'

/**
 * The document begins with a heading. 'Title' is missing from the expected texts below, so the
 * heading has to stay out of excerpts and search words.
 */
const doc = (...content: RichContentNode[]) => ({
  type: 'doc',
  content: [{ type: 'entityHeading', content: [text('Title')] }, ...content],
})

describe('refreshDocumentDerivedData', () => {
  let projectId: number
  workspaceForAllTests()
  beforeAll(() => {
    projectId = insertProject().id
  })

  // Leaving `content` out means that other fields were saved, while null means that there is no
  // document. The cases below depend on the difference.
  const refresh = (owner: DocumentOwner, name: string, content?: unknown, legacyText?: string) =>
    inTransaction(transaction =>
      refreshDocumentDerivedData(
        transaction,
        owner,
        { project_id: projectId, name },
        content,
        legacyText,
      ),
    )
  // The id is selected too, so comparing with an earlier entry also shows that the row kept its
  // id.
  const entryOf = ({ type, id }: DocumentOwner) =>
    getDb()
      .select({
        id: searchIndexTable.id,
        name: searchIndexTable.name,
        text: searchIndexTable.content_text,
      })
      .from(searchIndexTable)
      .where(and(eq(searchIndexTable.entity_type, type), eq(searchIndexTable.entity_id, id)))
      .get()

  it('keeps everything that is read in place of a segment', () => {
    const segment = insertSegment(projectId)
    const owner = { type: 'segment', id: segment.id } as const
    const speaker = insertConcept(projectId)
    const mark = {
      type: 'dialogueSpeaker',
      attrs: { dialogueId: 'd', speakerConceptId: speaker.id },
    }
    // No concept with id 99 is inserted here. The marked text still counts as text, but no
    // attribution may come from it.
    const stranger = { type: 'dialogueSpeaker', attrs: { dialogueId: 'e', speakerConceptId: 99 } }
    const mention = {
      type: 'entityMention',
      attrs: { entityType: 'concept', entityId: speaker.id, labelSnapshot: 'Mara' },
    }
    const document = doc(
      paragraph(text('“Wait,', mark), text('”  said '), mention),
      paragraph(text('x', stranger)),
    )

    expect(refresh(owner, 'One', document)).toEqual({
      linksChanged: true,
      planningProjection: { planning_excerpt: '“Wait,” said Mara x' },
    })
    const entry = entryOf(owner)
    // The search text keeps the double space and the paragraph break that the excerpt folds into
    // single spaces.
    expect(entry).toMatchObject({ name: 'One', text: '“Wait,”  said Mara\n\nx' })
    const stored = getDb()
      .select()
      .from(segmentsTable)
      .where(eq(segmentsTable.id, segment.id))
      .get()
    // Storing the excerpt must not move `updated_at`, as deriving it is no edit by the writer.
    expect(stored).toMatchObject({
      planning_excerpt: '“Wait,” said Mara x',
      updated_at: segment.updated_at,
    })
    // Reads the whole table, so the single row expected below also shows that dialogue 'e' left
    // none.
    const attributions = () => getDb().select().from(dialogueAttributionsTable).all()
    expect(attributions()).toMatchObject([
      { dialogue_text: '“Wait,', speaker_concept_id: speaker.id },
    ])

    expect(refresh(owner, 'One', document).linksChanged).toBe(false)
    // Without content the name of the entry changes, and its text and the links stay.
    expect(refresh(owner, 'Renamed')).toEqual({ linksChanged: false })
    expect(entryOf(owner)).toEqual({ ...entry, name: 'Renamed' })
    // Null takes the document away. Its links and attributions go with it, while the search entry
    // remains with an empty text.
    expect(refresh(owner, 'Renamed', null).linksChanged).toBe(true)
    expect(entryOf(owner)).toEqual({ ...entry, name: 'Renamed', text: '' })
    expect(attributions()).toEqual([])
  })

  it('finds a concept by its text and all its names', () => {
    const { id } = insertConcept(projectId, { description: 'An old plain text' })
    const owner = { type: 'concept', id } as const
    // 'Al' is inserted after 'The Grey' but has the lower position, so it has to come first.
    // 'Gone' would lead the list if deleted aliases were not left out.
    const aliases = [
      { concept_id: id, name: ' The Grey ', position: 2 },
      { concept_id: id, name: 'Al', position: 1 },
      { concept_id: id, name: 'Gone', position: 0, deleted_at: new Date() },
    ]
    getDb().insert(conceptAliasesTable).values(aliases).run()
    refresh(owner, 'Mara', doc(paragraph(text('Keeper'))))
    expect(entryOf(owner)).toMatchObject({ name: 'Mara', text: 'Keeper\nAl The Grey' })
    expect(refresh(owner, 'Anna')).toEqual({ linksChanged: false })
    expect(entryOf(owner)).toMatchObject({ name: 'Anna', text: 'Keeper\nAl The Grey' })
    refresh(owner, 'Anna', null, 'Older text')
    expect(entryOf(owner)).toMatchObject({ text: 'Older text\nAl The Grey' })
    // Rebuilds the entry from the stored concept. `refresh` was handed the name 'Anna' but didn't
    // save it to the concept, so 'Mara' and the plain description come back.
    reindexConceptSearchEntry(id)
    expect(entryOf(owner)).toMatchObject({ name: 'Mara', text: 'An old plain text\nAl The Grey' })
    // A document without body text and a blank alias leave nothing to search for, which is null
    // and not an empty string.
    expect(buildConceptSearchContent(doc(), [{ name: ' ' }])).toBeNull()
  })

  it('undoes a save whose segment is of another project', () => {
    // The segment belongs to a second project, while `refresh` passes the shared one.
    const { id } = insertSegment(insertProject().id)
    const owner = { type: 'segment', id } as const
    expect(() => refresh(owner, 'One', doc())).toThrow(
      'Dialogue segment does not belong to this project',
    )
    // The search entry is written before the attributions are updated, so its absence shows that
    // the transaction was rolled back.
    expect(entryOf(owner)).toBeUndefined()
  })
})

it('counts the mentions that show an alias', () => {
  const mention = (attrs: object) => ({
    type: 'entityMention',
    attrs: { entityType: 'concept', displayMode: 'alias', entityId: 5, aliasId: 2, ...attrs },
  })
  // Each differs from the counted mention in one point; the last has the right id as text instead
  // of a number.
  const others = [
    mention({ aliasId: 3 }),
    mention({ displayMode: 'canonical' }),
    mention({ aliasId: '2' }),
  ]
  // One match sits in a paragraph and one a level deeper in a blockquote, which makes 2.
  const document = doc(paragraph(mention({}), ...others), {
    type: 'blockquote',
    content: [paragraph(mention({}))],
  })
  expect(countAliasMentionsInContent(document, 5, 2)).toBe(2)
})

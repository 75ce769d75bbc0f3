/*
 * Runs the link queries against a workspace database: backlinks, outgoing links, quotes,
 * connections between concepts, and candidates for a dialogue's speaker. Each test inserts its
 * rows, indexes a rich text document through the same update functions the application has, and
 * compares what the readers return. Indexing is an explicit step, since inserting a row with a
 * helper is not relied on to record its links.
 */
import { renameConcept } from '@main/api/concept/change-concept'
import { updateLinks } from '@main/api/derived-data/refresh-derived-data'
import { getDialogueSpeakerCandidates } from '@main/api/dialogue/get-speaker-candidates'
import { updateDialogueAttributions } from '@main/api/dialogue/update-dialogue-attributions'
import { updateEntityLinks } from '@main/api/entity-links/update-entity-links'
import { getDb, inTransaction } from '@main/db/database'
import { insertConcept, insertImage, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspaceForAllTests } from '@main/db/testing/workspace-per-test'
import { doc, paragraph } from '@shared/content/testing/documents'
import { entityTypesTable } from '@shared/db/schemas/concept'
import { notesTable } from '@shared/db/schemas/note'
import { relationshipsTable, relationshipTypesTable } from '@shared/db/schemas/relationship'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { eq } from 'drizzle-orm'
import { beforeEach, describe, expect, it } from 'vitest'
import { updateExternalLinks } from '../external-link-index/update-external-links'
import { getQuotedBacklinks, getQuotedOutgoingLinks } from './current-quotes'
import { getBacklinks } from './get-backlinks'
import { getMentionConnections } from './get-mention-connections'
import { getOutgoingLinks } from './get-outgoing-links'
import { getStoryGraphMentions } from './get-story-graph-mentions'

/**
 * Set anew before each test. The helpers below read it when called, so they must not run while the
 * tests are being collected.
 */
let projectId: number
workspaceForAllTests()
beforeEach(() => {
  projectId = insertProject().id
})

/**
 * The snapshot is deliberately not the name of any entity, so a quote shows whether it came from
 * the snapshot or from the current name.
 */
const mention = (entityType: string, entityId: number) => ({
  type: 'entityMention',
  attrs: { entityType, entityId, labelSnapshot: 'it' },
})
const linkTo = (href: string) => ({
  type: 'text',
  text: 'see',
  marks: [{ type: 'link', attrs: { href } }],
})
const insertNote = (content: object) =>
  getDb()
    .insert(notesTable)
    .values({ project_id: projectId, content: JSON.stringify(content) })
    .returning()
    .get()
/**
 * Marks the segment only. Its link rows are not touched here, so leaving them out is up to the
 * readers.
 */
const trash = (segmentId: number) =>
  getDb()
    .update(segmentsTable)
    .set({ deleted_at: new Date() })
    .where(eq(segmentsTable.id, segmentId))
    .run()

describe('links between documents', () => {
  it('are shown at both ends, without what lies in the trash', () => {
    const type = getDb()
      .insert(entityTypesTable)
      .values({ project_id: projectId, name: 'People', icon: 'User', color: '#abc' })
      .returning()
      .get()
    const folder = getDb()
      .insert(foldersTable)
      .values({ project_id: projectId, name: 'Part', folder_type: 'segment', color: '#123456' })
      .returning()
      .get()
    // Empty names make the placeholders appear: 'Untitled Concept' and 'Untitled Segment' below.
    const wren = insertConcept(projectId, { name: '', type_id: type.id })
    const segment = insertSegment(projectId, { name: '', folder_id: folder.id })
    const trashed = insertSegment(projectId)
    const image = insertImage(projectId, { name: '' })
    // In the trash from the start, though the text shows it; it must not turn up among the
    // targets.
    const gone = insertImage(projectId, { deleted_at: new Date() })
    const note = insertNote(doc(paragraph({ type: 'text', text: 'About the tide' })))
    const text = doc(
      paragraph(
        mention('concept', wren.id),
        linkTo(`/notes/${note.id}`),
        linkTo('https://a.test/x'),
      ),
      { type: 'image', attrs: { imageId: image.id } },
      { type: 'image', attrs: { imageId: gone.id } },
    )
    // Both segments are indexed with the same text while they are live, and one is trashed
    // afterwards. Without the filter on live sources, the concept would get a third backlink.
    for (const { id } of [segment, trashed]) {
      inTransaction(tx => updateEntityLinks(tx, projectId, { type: 'segment', id }, text))
      inTransaction(tx => updateExternalLinks(tx, projectId, { type: 'segment', id }, text))
    }
    trash(trashed.id)
    // Gives the concept a second source of another kind, and makes the link between note and
    // concept the only one that starts at the note.
    const aboutWren = doc(paragraph(mention('concept', wren.id)))
    inTransaction(tx => updateEntityLinks(tx, projectId, { type: 'note', id: note.id }, aboutWren))

    // The context is the text of the paragraph run together: 'it' from the mention, then 'see'
    // from each of the two links. The note has no name of its own, so its text serves as one. The
    // segment takes its colour from its folder.
    expect(getBacklinks(projectId, 'concept', wren.id)).toEqual([
      {
        sourceType: 'segment',
        sourceId: segment.id,
        sourceName: 'Untitled Segment',
        sourceIcon: null,
        sourceTypeColor: '#123456',
        sourceInheritedTypeColor: null,
        context: 'itseesee',
        occurrenceCount: 1,
      },
      expect.objectContaining({ sourceType: 'note', sourceName: 'About the tide' }),
    ])
    // Joins the parts that aren't empty into one string per target. The concept's type was stored
    // with '#abc' and is expected back as '#AABBCC'.
    const targets = (...excluded: [string?, number?]) =>
      getOutgoingLinks(projectId, 'segment', segment.id, ...excluded).map(
        ({ targetName, targetIcon, targetTypeColor, targetDomain }) =>
          [targetName, targetIcon, targetTypeColor, targetDomain].filter(Boolean).join(' '),
      )
    const others = ['About the tide', `Image #${image.id}`, 'see a.test']
    expect(targets()).toEqual(['Untitled Concept User #AABBCC', ...others])
    expect(targets('concept', wren.id)).toEqual(others)
    // No concept has id 0, so nothing is excluded and all four remain: concept, note, image and
    // web address.
    expect(targets('concept', 0)).toHaveLength(4)
    // A kind that nothing links to gives an empty list, not an error.
    expect(getBacklinks(projectId, 'folder', folder.id)).toEqual([])
  })

  it('quote the names of today', async () => {
    const anna = insertConcept(projectId, { name: 'Anna' })
    const text = doc(
      paragraph({ type: 'text', text: 'Only ' }, mention('concept', anna.id), {
        type: 'text',
        text: ' rang.',
      }),
    )
    // The document is stored as well as indexed, because a quote that is out of date is taken
    // again from the stored text.
    const { id } = insertSegment(projectId, { description: JSON.stringify(text) })
    inTransaction(tx => updateEntityLinks(tx, projectId, { type: 'segment', id }, text))
    const links = [
      ...(await getQuotedBacklinks(projectId, 'concept', anna.id)),
      ...(await getQuotedOutgoingLinks(projectId, 'segment', id)),
    ]
    // The same sentence is quoted from both ends, with 'Anna' in place of the snapshot 'it'.
    expect(links.map(({ context }) => context)).toEqual(['Only Anna rang.', 'Only Anna rang.'])
  })

  it('quote somebody else by their new name as soon as they have it', async () => {
    const anna = insertConcept(projectId, { name: 'Anna' })
    const ben = insertConcept(projectId, { name: 'Ben' })
    const met = { type: 'text', text: ' met ' }
    const text = doc(paragraph(mention('concept', anna.id), met, mention('concept', ben.id)))
    const { id } = insertSegment(projectId, { description: JSON.stringify(text) })
    inTransaction(tx => updateLinks(tx, projectId, { type: 'segment', id }, text))
    // Anna is renamed but Ben's backlinks are read, so the changed name belongs to a neighbour of
    // the target and not to the target itself.
    await renameConcept(anna.id, 'Carla')
    const [link] = await getQuotedBacklinks(projectId, 'concept', ben.id)
    expect(link?.context).toBe('Carla met Ben')
  })

  it('connect concepts through the segments they share', () => {
    const [anna, ben] = [
      insertConcept(projectId, { name: 'Anna' }),
      insertConcept(projectId, { name: 'Ben' }),
    ]
    const [first, second] = [
      insertSegment(projectId, { name: 'One' }),
      insertSegment(projectId, { name: 'Two' }),
    ]
    // Each segment mentions Anna twice and Ben once, which gives the incoming counts of 2 below.
    const both = doc(
      paragraph(mention('concept', anna.id), mention('concept', ben.id)),
      paragraph(mention('concept', anna.id)),
    )
    inTransaction(tx => updateEntityLinks(tx, projectId, { type: 'segment', id: first.id }, both))
    inTransaction(tx => updateEntityLinks(tx, projectId, { type: 'segment', id: second.id }, both))
    // Anna's own text mentions Anna too; that link must not make her a connection of herself.
    const text = doc(
      paragraph(
        mention('concept', anna.id),
        mention('concept', ben.id),
        linkTo(`/segments/${first.id}`),
      ),
    )
    inTransaction(tx => updateEntityLinks(tx, projectId, { type: 'concept', id: anna.id }, text))

    const connections = getMentionConnections(projectId, 'concept', anna.id)
    // The columns are name, outgoing, incoming and total. 'One' has 1 link from Anna's text and 2
    // mentions of her, so 3. Ben's text has no links, so his incoming count is 0 even though both
    // segments mention him with Anna.
    expect(
      connections.map(each => [
        each.entityName,
        each.outgoingOccurrenceCount,
        each.incomingOccurrenceCount,
        each.occurrenceCount,
      ]),
    ).toEqual([
      ['Ben', 1, 0, 1],
      ['One', 1, 2, 3],
      ['Two', 0, 2, 2],
    ])
    expect(connections[0]).toMatchObject({
      sharedSegmentIds: [first.id, second.id],
      sharedSegmentNames: { [first.id]: 'One', [second.id]: 'Two' },
    })
    // Two segments with two concepts each make four, however often a concept is mentioned. Anna's
    // own text adds none, and trashing a segment takes away its two.
    expect(getStoryGraphMentions(projectId)).toHaveLength(4)
    trash(second.id)
    expect(getMentionConnections(projectId, 'concept', anna.id)[0]?.sharedSegmentIds).toEqual([
      first.id,
    ])
    expect(getStoryGraphMentions(projectId)).toHaveLength(2)
  })
})

describe('speaker candidates', () => {
  it('are the concepts a segment mentions, is related to, or has heard, each once', () => {
    // 'Gone' is already deleted but still mentioned in the text, so it tests that deleted concepts
    // are left out. The lower case 'apple' matters for the order.
    const [tower, apple, bridge, gone] = ['Tower', 'apple', 'Bridge', 'Gone'].map(name =>
      insertConcept(projectId, { name, deleted_at: name === 'Gone' ? new Date() : null }),
    )
    const segment = insertSegment(projectId)
    // Apple is only a speaker: it is neither mentioned nor related to the segment.
    const said = {
      type: 'dialogueSpeaker',
      attrs: { dialogueId: 'd', speakerConceptId: apple!.id },
    }
    const text = doc(
      paragraph(mention('concept', tower!.id), mention('concept', gone!.id)),
      paragraph({ type: 'text', text: 'Aye', marks: [said] }),
    )
    inTransaction(tx => updateEntityLinks(tx, projectId, { type: 'segment', id: segment.id }, text))
    inTransaction(tx => updateDialogueAttributions(tx, projectId, segment.id, text))
    const type = getDb()
      .insert(relationshipTypesTable)
      .values({ project_id: projectId, name: 'in' })
      .returning()
      .get()
    const segmentEnd = { type: 'segment', id: segment.id } as const
    // Tower is both mentioned and related, and so could be listed twice.
    for (const concept of [tower!, bridge!]) {
      getDb()
        .insert(relationshipsTable)
        .values({
          type_id: type.id,
          source_id: concept.id,
          target_type: segmentEnd.type,
          target_id: segmentEnd.id,
        })
        .run()
    }
    const candidates = getDialogueSpeakerCandidates(projectId, segment.id)
    // Names are in alphabetical order without regard to case; by character code 'apple' would come
    // last. Tower appears once, and being mentioned outranks its relationship as the reason.
    expect(candidates.map(({ name, reason }) => [name, reason])).toEqual([
      ['apple', 'Recent speaker'],
      ['Bridge', 'Relationship'],
      ['Tower', 'Mentioned'],
    ])
    // An impossible id and a segment in the trash fail with different messages.
    expect(() => getDialogueSpeakerCandidates(projectId, -1)).toThrow(
      'Invalid dialogue candidate scope',
    )
    trash(segment.id)
    expect(() => getDialogueSpeakerCandidates(projectId, segment.id)).toThrow(
      'Segment not found in project',
    )
  })
})

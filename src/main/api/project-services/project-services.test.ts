/*
 * Exercises the dialogue, overlap and preference services together on a database, mostly from
 * segments written through the ordinary create and update calls. Expected ids are literals, so
 * each test depends on a fresh workspace where numbering starts at 1 and on the order in which
 * rows are inserted. Direct table writes set up states such as broken text, deleted concepts and
 * relationships.
 */
import { createSegment } from '@main/api/segment/create-segment'
import { updateSegment } from '@main/api/segment/write-segment'
import { getDb } from '@main/db/database'
import { insertConcept, insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import type { RichContentNode } from '@shared/content/rich-content'
import { doc, node, paragraph, text, title } from '@shared/content/testing/documents'
import { conceptsTable } from '@shared/db/schemas/concept'
import { projectServicePreferencesTable } from '@shared/db/schemas/dialogue'
import { relationshipsTable, relationshipTypesTable } from '@shared/db/schemas/relationship'
import { segmentsTable } from '@shared/db/schemas/segment'
import { mention, speech } from '@shared/dialogue/testing/speeches'
import { eq } from 'drizzle-orm'
import { beforeEach, expect, test } from 'vitest'
import { assignDialogueSpeaker } from './assign-dialogue-speaker'
import {
  getDialogueGroupConversations,
  getDialogueInteractionEvidence,
  getDialogueInteractions,
  getDialoguePartners,
} from './dialogue-results'
import { getSegmentOverlapSuggestions } from './segment-overlap'
import { getProjectServicePreferences, setProjectServiceEnabled } from './service-preferences'

workspacePerTest()
/**
 * The first value is the project's id; the others are concept ids and must follow the order of the
 * names inserted below.
 */
const [project, mara, tom, ida] = [1, 1, 2, 3]
beforeEach(() => {
  insertProject()
  for (const name of ['Mara', 'Tom', 'Ida']) insertConcept(project, { name })
})

async function write(...blocks: RichContentNode[]) {
  const { id } = await createSegment(project)
  await updateSegment({ id, description: doc(title('Ebb'), ...blocks) })
  return id
}

/**
 * A null stands for a speech without a known speaker.
 */
const talk = (...speakers: (number | null)[]) => speakers.map(id => speech(id))

test('a switch under its older name holds until the service gets its own', () => {
  getDb()
    .insert(projectServicePreferencesTable)
    .values({ project_id: project, service_id: 'connection-suggestions', enabled: false })
    .run()
  // Only the older id has a row. It switches off segment-overlap, the first in the list, while the
  // other service falls back to enabled.
  expect(getProjectServicePreferences(project).map(each => each.enabled)).toEqual([false, true])
  expect(setProjectServiceEnabled(project, 'segment-overlap', true)[0]!.enabled).toBe(true)
  expect(() => getProjectServicePreferences(9)).toThrow('Project does not exist')
})

test('partners, evidence and pages follow the stored texts and the trash', async () => {
  // The horizontal rule separates two conversations within one segment, of three lines and two.
  await write(...talk(mara, ida, mara), node('horizontalRule'), ...talk(ida, mara))
  await write(...talk(tom, mara, ida))
  const broken = await write(...talk(mara, tom))
  // Text that can't be parsed is written straight to the table. The analysis has to report that
  // segment and still deliver the others, so Tom remains a partner through the second segment.
  getDb().update(segmentsTable).set({ description: '{' }).where(eq(segmentsTable.id, broken)).run()

  expect(await getDialogueInteractions(project, mara)).toMatchObject({
    interactions: [{ otherConceptId: ida, segmentIds: [1, 2] }, { otherConceptId: tom }],
    diagnostics: [{ segmentId: broken }],
    incomplete: true,
  })
  // Two segments hold an exchange of the pair, so a limit of 1 leaves offset 1 for the next page.
  // The first segment shows its shorter conversation, the one with two lines.
  const evidence = await getDialogueInteractionEvidence(project, mara, ida, { limit: 1 })
  expect(evidence).toMatchObject({ totalCount: 2, nextOffset: 1 })
  expect(evidence.conversations.map(({ lines }) => lines.length)).toEqual([2])
  const joined = await getDialogueGroupConversations(project, mara, ida)
  // The first segment joins 3 and 2 lines into 5. The second counts as one group conversation of
  // three lines, Tom's included.
  expect(joined.conversations.map(({ lines }) => lines.length)).toEqual([5, 3])
  expect((await getDialoguePartners(project, mara)).partners).toHaveLength(2)

  getDb()
    .update(conceptsTable)
    .set({ deleted_at: new Date() })
    .where(eq(conceptsTable.id, tom))
    .run()
  // With Tom deleted, Ida is the only partner left: two conversations from the first segment and
  // one from the second.
  expect((await getDialoguePartners(project, mara)).partners).toEqual([
    { conceptId: ida, conversationCount: 3 },
  ])
  setProjectServiceEnabled(project, 'dialogue-intelligence', false)
  expect((await getDialoguePartners(project, mara)).partners).toEqual([])
  // A deleted concept is an error even while the service is off; a live one just gets an empty
  // list.
  await expect(getDialoguePartners(project, tom)).rejects.toThrow('is deleted')
})

test('a speaker is assigned to exactly the line that was read, and only once', async () => {
  // The quotation runs through plain text, a mention and bold text, so marking it has to split two
  // text nodes and keep the bold.
  const open = paragraph('So: “Go, ', mention(tom, 'Tom'), text(' now” he said', 'bold'))
  await write(...talk(mara, tom), open)
  const read = async () =>
    (await getDialogueGroupConversations(project, mara, tom)).conversations[0]!
  const { segmentId, sourceContentHash, lines } = await read()
  const line = lines[2]!
  const request = { projectId: project, segmentId, sourceContentHash, speakerConceptId: ida, line }

  await expect(assignDialogueSpeaker({ ...request, line: lines[0]! })).rejects.toThrow('no longer')
  await expect(assignDialogueSpeaker({ ...request, speakerConceptId: 9 })).rejects.toThrow(
    'Speaker',
  )
  await assignDialogueSpeaker(request)
  const assigned = (await read()).lines[2]!
  expect(assigned).toMatchObject({ speakerConceptId: ida, text: 'Go, Tom now' })
  // Marks per node: none before the quotation, the speaker on “Go, ” and on the mention, bold and
  // speaker on “ now”, and bold alone on the rest.
  expect(assigned.sourceBlock.content!.map(({ marks = [] }) => marks.length)).toEqual([
    0, 1, 1, 2, 1,
  ])
  // The first assignment changed the stored text, so the hash check fails before the line itself
  // is looked at.
  await expect(assignDialogueSpeaker(request)).rejects.toThrow('The segment has changed')
})

test('concepts that share two segments are suggested until they are related', async () => {
  // Mara is in four segments, her double mention counting once, and Tom is in three. They share
  // two, which gives 2 / (4 + 3 - 2) = 0.4. Ida shares only one and stays below the minimum.
  for (const ids of [[mara, mara, tom, ida], [mara, tom], [mara], [mara], [tom]]) {
    await write(paragraph(...ids.map(id => mention(id))))
  }
  expect(getSegmentOverlapSuggestions(project, mara)).toMatchObject([
    { entity: { name: 'Tom' }, proportionalOverlap: 0.4, segmentNames: { 1: 'Ebb', 2: 'Ebb' } },
  ])
  getDb().insert(relationshipTypesTable).values({ id: 1, project_id: project, name: 'Kin' }).run()
  // The relationship runs from Tom to Mara, which shows that the direction doesn't matter.
  getDb().insert(relationshipsTable).values({ source_id: tom, target_id: mara, type_id: 1 }).run()
  expect(getSegmentOverlapSuggestions(project, mara)).toEqual([])
  getDb().update(relationshipsTable).set({ deleted_at: new Date() }).run()
  expect(getSegmentOverlapSuggestions(project, mara)).toHaveLength(1)
})

/*
 * Finds the conversations in a project's segments in which one or two given concepts speak.
 * Segments with attributed lines of the first speaker are read, each text is parsed into dialogue
 * events, and a detector turns these into conversations, cached by segment. The loops over
 * segments and events share one pace and pause when their time slice is used up, so that other
 * work gets a turn. Invalid content in a segment is reported beside the results instead of ending
 * the run.
 */
import { setImmediate as giveWay } from 'node:timers/promises'
import { getDb } from '@main/db/database'
import { hashString } from '@main/utils/hash'
import { deserializeDocument } from '@shared/content/repair-document'
import { parseRichContent } from '@shared/content/schema/rich-content-schema'
import { dialogueAttributionsTable } from '@shared/db/schemas/dialogue'
import { segmentsTable } from '@shared/db/schemas/segment'
import type { DialogueGroupDetector } from '@shared/dialogue/dialogue-detectors'
import { dialogueEvents } from '@shared/dialogue/dialogue-events'
import type { DialogueConversation, DialogueSource } from '@shared/dialogue/dialogue-lines'
import { messageOf } from '@shared/utils/message-of'
import { and, asc, eq, inArray, isNull } from 'drizzle-orm'
import { isProjectServiceEnabled, readLiveConceptIds } from './service-preferences'

/**
 * A class, not an instance: each segment that is not cached gets a detector of its own, and the
 * class serves as the key of the cache.
 */
type Detector<Found> = new (
  source: DialogueSource,
) => Pick<DialogueGroupDetector, 'accept'> & { finish(): Found[] }

export type AnalyzedSegment<Found> = {
  /** The stored text as it was read. */
  readonly text: string | null
  /** At least one. */
  readonly conversations: readonly Found[]
}

/**
 * Checked only between events and segments, so a single long step, such as parsing a big text, can
 * overrun it.
 */
const SLICE_MS = 8
const MAX_CACHED_SEGMENTS = 2000

/** Results by detector and segment: each page of a list, and each save, asks for all segments again. */
const cache = new Map<unknown, Map<number, { readonly key: string; readonly found: unknown }>>()

/** The conversations, by segment, in which all of `speakerIds` speak. Lets saves through while it runs. */
export async function analyzeDialogue<Found extends DialogueConversation>(
  projectId: number,
  speakerIds: readonly [number] | readonly [number, number],
  detector: Detector<Found>,
) {
  // With one speaker the second entry is undefined, so the check passes.
  if (speakerIds[0] === speakerIds[1]) throw new Error('Dialogue endpoints must differ')
  const isEnabled = isProjectServiceEnabled(projectId, 'dialogue-intelligence')
  const live = readLiveConceptIds(projectId, speakerIds)
  // The first speaker is enough to narrow the search: a conversation must include all speakers, so
  // a segment without this one cannot match. The filter below checks the second.
  const rows = isEnabled ? readSegmentsWithSpeaker(projectId, speakerIds[0]) : []
  const pace = createPace()
  const detect = cachingDetection(detector, live, pace)
  const segments: AnalyzedSegment<Found>[] = []
  const diagnostics: { segmentId: number; reason: 'invalid-content' }[] = []
  for (const row of rows) {
    try {
      // Filters after detection, so the cached result still holds the conversations of other
      // speakers.
      const conversations = (await detect(row)).filter(({ conceptIds }) =>
        speakerIds.every(id => conceptIds.includes(id)),
      )
      if (conversations.length > 0) segments.push({ text: row.text, conversations })
    } catch (error) {
      // Bad content is recognised by its message alone. If the parser worded it differently, one
      // damaged segment would fail the whole run.
      if (!messageOf(error).startsWith('Invalid ')) throw error
      diagnostics.push({ segmentId: row.id, reason: 'invalid-content' })
    }
    if (pace.isDue()) await pace.rest()
  }
  return { segments, diagnostics, incomplete: diagnostics.length > 0 }
}

export const parseStoredText = (text: string | null) => parseRichContent(deserializeDocument(text))

function cachingDetection<Found>(
  Kind: Detector<Found>,
  live: ReadonlySet<number>,
  pace: ReturnType<typeof createPace>,
) {
  const known = cache.get(Kind) ?? new Map()
  cache.set(Kind, known)
  // The commas from `join` keep the ids 1 and 23 apart from 12 and 3.
  const liveHash = hashString([...live].join())
  return async ({ id, name, text }: SpokenSegment): Promise<Found[]> => {
    const sourceContentHash = hashString(text ?? '')
    // Covers all that the detector is fed: text, live concepts and segment name. A change to any
    // of them causes a new detection, which replaces the segment's old entry.
    const key = `${sourceContentHash}:${liveHash}:${name}`
    if (known.get(id)?.key === key) return known.get(id).found
    const detector = new Kind({ segmentId: id, segmentName: name, sourceContentHash })
    for (const event of dialogueEvents(parseStoredText(text), live)) {
      detector.accept(event)
      if (pace.isDue()) await pace.rest()
    }
    const found = detector.finish()
    // Empties the detector's whole map when full instead of dropping single entries; the next run
    // fills it again.
    if (known.size >= MAX_CACHED_SEGMENTS) known.clear()
    known.set(id, { key, found })
    return found
  }
}

function createPace() {
  // Moves on only after a pause has ended, so the time that other work took is not counted against
  // the next slice.
  let since = performance.now()
  return {
    isDue: () => performance.now() - since >= SLICE_MS,
    rest: async () => {
      // Waiting for `setImmediate` lets pending input and timers run; awaiting a settled promise
      // would not.
      await giveWay()
      since = performance.now()
    },
  }
}

type SpokenSegment = ReturnType<typeof readSegmentsWithSpeaker>[number]

function readSegmentsWithSpeaker(projectId: number, conceptId: number) {
  const { segment_id, project_id, speaker_concept_id } = dialogueAttributionsTable
  // Not run by itself: `inArray` embeds it as a subquery, so a segment with many attributed lines
  // still comes back once.
  const spokenIn = getDb()
    .select({ segment_id })
    .from(dialogueAttributionsTable)
    .where(and(eq(project_id, projectId), eq(speaker_concept_id, conceptId)))
  const { id, name, description, deleted_at } = segmentsTable
  return getDb()
    .select({ id, name, text: description })
    .from(segmentsTable)
    .where(and(eq(segmentsTable.project_id, projectId), isNull(deleted_at), inArray(id, spokenIn)))
    .orderBy(asc(id))
    .all()
}

/*
 * Answers four questions from a project's analysed dialogue: whom a concept talks with alone, the
 * evidence for one such pair, who shares conversations with it, and the joined conversations of a
 * pair. Each query gives analyzeDialogue the concepts and a detector, takes the segments out of
 * the result and passes its other fields on unchanged. The queries for one concept regroup
 * conversations by partner across segments, while those for a pair keep one entry per segment and
 * page over them.
 */
import { attachDialogueContext } from '@shared/dialogue/dialogue-context'
import {
  DialogueGroupDetector,
  type DialogueInteraction,
  DialogueInteractionDetector,
  type EvidenceLevel,
  type InteractionCounts,
} from '@shared/dialogue/dialogue-detectors'
import type { DialogueConversation } from '@shared/dialogue/dialogue-lines'
import { groupPairs } from '@shared/utils/group-pairs'
import { type AnalyzedSegment, analyzeDialogue, parseStoredText } from './analyze-dialogue'

type Paging = { readonly offset?: number; readonly limit?: number }

/** With whom a concept has spoken alone, the liveliest exchange first. */
export async function getDialogueInteractions(projectId: number, conceptId: number) {
  const { segments, ...faults } = await analyzeDialogue<DialogueInteraction>(
    projectId,
    [conceptId],
    DialogueInteractionDetector,
  )
  // A difference of 0 falls through to the next criterion: repeated alternations, then speaker
  // changes, then distinct segments, each descending. The partner's id settles full ties, so the
  // order doesn't depend on how the groups were built.
  const interactions = [...byPartner(segments, conceptId)]
    .map(([partnerId, conversations]) => summarize(partnerId, conversations))
    .sort(
      (a, b) =>
        b.evidenceLevelCounts['repeated-alternation'] -
          a.evidenceLevelCounts['repeated-alternation'] ||
        b.speakerChangeCount - a.speakerChangeCount ||
        b.segmentIds.length - a.segmentIds.length ||
        a.otherConceptId - b.otherConceptId,
    )
  return { interactions, ...faults }
}

/** The shortest conversation of the two in each segment. */
export async function getDialogueInteractionEvidence(
  projectId: number,
  conceptId: number,
  otherConceptId: number,
  paging?: Paging,
) {
  const { segments, ...faults } = await analyzeDialogue<DialogueInteraction>(
    projectId,
    [conceptId, otherConceptId],
    DialogueInteractionDetector,
  )
  // Without a starting value, reduce relies on each segment having at least one conversation. The
  // strict comparison keeps the earlier one on a tie: of lengths 3, 2 and 2, the second is shown.
  const shortest = ({ conversations }: AnalyzedSegment<DialogueInteraction>) =>
    conversations.reduce((best, next) => (next.lines.length < best.lines.length ? next : best))
  return { ...pageOf(segments, shortest, paging), ...faults }
}

/** Everybody who takes part in a conversation with the concept, in groups of any size. */
export async function getDialoguePartners(projectId: number, conceptId: number) {
  const { segments, ...faults } = await analyzeDialogue(
    projectId,
    [conceptId],
    DialogueGroupDetector,
  )
  // Counts conversations, not segments: two separate ones in the same segment count as 2, and one
  // among three people counts for both partners.
  const partners = [...byPartner(segments, conceptId)].map(([partnerId, { length }]) => ({
    conceptId: partnerId,
    conversationCount: length,
  }))
  return { partners, ...faults }
}

/** All conversations of the two, joined into one for each segment, with the text around the lines. */
export async function getDialogueGroupConversations(
  projectId: number,
  conceptId: number,
  otherConceptId: number,
  paging?: Paging,
) {
  const { segments, ...faults } = await analyzeDialogue(
    projectId,
    [conceptId, otherConceptId],
    DialogueGroupDetector,
  )
  return { ...pageOf(segments, joinWithContext, paging), ...faults }
}

function joinWithContext({
  text,
  conversations,
}: AnalyzedSegment<DialogueConversation>): DialogueConversation {
  // A speaker can appear in several conversations of the segment, so the ids pass through a Set.
  // They are sorted by number because the default sort compares text and would put 10 before 9.
  const speakers = new Set(conversations.flatMap(({ conceptIds }) => conceptIds))
  const lines = conversations.flatMap(({ lines }) => lines)
  // The first conversation supplies the remaining fields. The spread has to come first, or it
  // would overwrite the joined ids and lines.
  return {
    ...conversations[0]!,
    conceptIds: [...speakers].sort((a, b) => a - b),
    lines: attachDialogueContext(parseStoredText(text), lines),
  }
}

/**
 * Lists a conversation once under each participant other than the concept. One between 1, 2 and 3,
 * seen from 1, gives the pairs [2, found] and [3, found].
 */
const byPartner = <Found extends DialogueConversation>(
  segments: readonly AnalyzedSegment<Found>[],
  conceptId: number,
) =>
  groupPairs(
    segments
      .flatMap(({ conversations }) => conversations)
      .flatMap(found =>
        found.conceptIds.filter(id => id !== conceptId).map(id => [id, found] as const),
      ),
  )

function summarize(otherConceptId: number, conversations: readonly DialogueInteraction[]) {
  const sum = (field: keyof InteractionCounts) =>
    conversations.reduce((total, conversation) => total + conversation[field], 0)
  const count = (wanted: EvidenceLevel) =>
    conversations.filter(({ level }) => level === wanted).length
  // A partner's group exists only because a conversation put it there, so the first element is
  // present. Segment ids are made distinct because a pair can have several exchanges in one
  // segment.
  return {
    conceptIds: conversations[0]!.conceptIds,
    otherConceptId,
    evidenceLevelCounts: {
      adjacency: count('adjacency'),
      'repeated-alternation': count('repeated-alternation'),
      'interrupted-alternation': count('interrupted-alternation'),
    },
    attributedLineCount: sum('attributedLineCount'),
    knownTurnCount: sum('knownTurnCount'),
    speakerChangeCount: sum('speakerChangeCount'),
    unknownGapCount: sum('unknownGapCount'),
    segmentIds: [...new Set(conversations.map(({ segmentId }) => segmentId))],
  }
}

/**
 * Only the segments on the page are passed to `show`, while totalCount covers them all. With 45
 * segments and a limit of 20, offset 20 gives nextOffset 40, and offset 40 returns the last five
 * with nextOffset null.
 */
function pageOf<Segment, Shown>(
  segments: readonly Segment[],
  show: (segment: Segment) => Shown,
  { offset = 0, limit = 20 }: Paging = {},
) {
  const end = offset + limit
  return {
    conversations: segments.slice(offset, end).map(show),
    totalCount: segments.length,
    nextOffset: end < segments.length ? end : null,
  }
}

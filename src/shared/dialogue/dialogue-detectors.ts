/*
 * Turns the event stream into conversations. Lines collect in an open conversation while a gap
 * adds up the narration since the last attributed one; a boundary or a gap over the limits closes
 * it, and closing keeps it or drops it by the number of its speakers. The subclass also closes it
 * at a third speaker and grades the finished pairs by how their speakers alternate. Call `finish`
 * after the last event, or the open conversation is missing from the result.
 */
import { countWords } from '../content/word-count'
import type { DialogueEvent } from './dialogue-events'
import type { DialogueConversation, DialogueLine, DialogueSource } from './dialogue-lines'

export type EvidenceLevel = 'adjacency' | 'repeated-alternation' | 'interrupted-alternation'

export type InteractionCounts = {
  readonly attributedLineCount: number
  readonly knownTurnCount: number
  /** Changes of speaker with no unattributed line in between. */
  readonly speakerChangeCount: number
  /** Series of unattributed lines. */
  readonly unknownGapCount: number
}

export type DialogueInteraction = DialogueConversation &
  InteractionCounts & { readonly level: EvidenceLevel }

const MAX_GAP_WORDS = 100
const MAX_GAP_PARAGRAPHS = 1

/**
 * A new object at every call, because `widenGap` changes the gap in place and an attributed line
 * keeps the one it was given.
 */
const emptyGap = () => ({ wordCount: 0, proseParagraphCount: 0, hasUnassignedDialogue: false })

/** Cuts a stream of events into conversations wherever a break or much narration parts two lines. */
export class DialogueGroupDetector {
  protected lines: DialogueLine[] = []
  protected speakers = new Set<number>()
  protected gap = emptyGap()
  private readonly found: DialogueConversation[] = []

  /** With `includeAllDialogue`, any line makes a conversation; otherwise it takes two speakers. */
  constructor(
    private readonly source: DialogueSource,
    private readonly includeAllDialogue = false,
  ) {}

  accept(event: DialogueEvent): void {
    if (event.type === 'boundary') this.flush()
    else if (event.type === 'prose') this.widenGap(event.words, event.blockOrdinal !== undefined)
    else if (event.line.speakerConceptId === null) this.acceptUnassigned(event.line)
    else this.acceptAttributed(event.line, event.line.speakerConceptId)
  }

  flush(): void {
    const [first] = this.lines
    // A conversation that fails this test is discarded, but the state below is reset either way.
    if (first && (this.includeAllDialogue || this.speakers.size > 1)) {
      this.found.push({
        ...this.source,
        conceptIds: [...this.speakers].sort((a, b) => a - b),
        lines: this.lines,
        startBlockOrdinal: first.blockOrdinal,
        startOffset: first.startOffset,
      })
    }
    // Replaced, not emptied: the conversation just found still holds this array.
    this.lines = []
    this.speakers = new Set()
    this.gap = emptyGap()
  }

  finish(): DialogueConversation[] {
    this.flush()
    return this.found
  }

  protected acceptAttributed(line: DialogueLine, speaker: number): void {
    this.speakers.add(speaker)
    // The line takes over the gap object, so a new one must follow before the next event widens
    // it.
    this.lines.push({ ...line, gapBefore: this.gap })
    this.gap = emptyGap()
  }

  private acceptUnassigned(line: DialogueLine): void {
    if (this.includeAllDialogue) {
      // Here an unattributed line ends the gap, so the limits count afresh from it. Otherwise its
      // own words widen the gap.
      this.gap = emptyGap()
    } else {
      if (this.lines.length > 0) this.widenGap(countWords(line.text), false)
      // Asked after widening, which may have flushed. A line of 101 words closes the conversation
      // and is then dropped itself, since nothing is open for it to join.
      if (this.lines.length === 0) return
    }
    this.lines.push(line)
    this.gap.hasUnassignedDialogue = true
  }

  private widenGap(words: number, isWholeParagraph: boolean): void {
    const { gap } = this
    gap.wordCount += words
    if (isWholeParagraph) gap.proseParagraphCount += 1
    // Both limits are inclusive: 100 words in one paragraph pass, while a 101st word or a second
    // whole paragraph flushes.
    if (gap.wordCount > MAX_GAP_WORDS || gap.proseParagraphCount > MAX_GAP_PARAGRAPHS) this.flush()
  }
}

/** Conversations of exactly two. A third speaker begins a new one with whoever spoke last. */
export class DialogueInteractionDetector extends DialogueGroupDetector {
  override finish(): DialogueInteraction[] {
    return super.finish().map(conversation => ({ ...conversation, ...weigh(conversation.lines) }))
  }

  protected override acceptAttributed(line: DialogueLine, speaker: number): void {
    if (this.speakers.size === 2 && !this.speakers.has(speaker)) {
      // Saved before `flush` and the replay, which both replace `this.gap`; the new speaker's line
      // still needs the distance measured so far.
      const { gap } = this
      const tail = lastTurnOf(this.lines)
      this.flush()
      // At most one speaker is known during the replay, so it can't start another split.
      for (const kept of tail) this.accept({ type: 'line', line: kept })
      this.gap = gap
    }
    super.acceptAttributed(line, speaker)
  }
}

/** The last speaker's unbroken series of lines, and the unattributed ones after it. */
function lastTurnOf(lines: readonly DialogueLine[]): DialogueLine[] {
  // The caller has two known speakers, so an attributed line is found. For 2, 1, 1, null the index
  // moves from 2 to 1 and the tail is 1, 1, null. An unattributed line between two of the same
  // speaker ends the search.
  let first = lines.findLastIndex(({ speakerConceptId }) => speakerConceptId !== null)
  const speaker = lines[first]!.speakerConceptId
  while (lines[first - 1]?.speakerConceptId === speaker) first -= 1
  return lines.slice(first)
}

function weigh(lines: readonly DialogueLine[]): InteractionCounts & { level: EvidenceLevel } {
  const speakers = lines.map(({ speakerConceptId }) => speakerConceptId)
  const known = speakers.filter(speaker => speaker !== null)
  // Runs of equal speakers shrink to one entry: 1, 1, null, null, 2 becomes 1, null, 2, which is
  // two known turns and one unknown gap.
  const series = speakers.filter((speaker, at) => speaker !== speakers[at - 1])
  // Counted across unattributed lines, unlike `speakerChangeCount`: 1, null, 2 is one change here
  // and none there.
  const observedChanges = known.filter((speaker, at) => at > 0 && speaker !== known[at - 1]).length
  const unknownGapCount = series.filter(speaker => speaker === null).length
  const alternation = unknownGapCount > 0 ? 'interrupted-alternation' : 'repeated-alternation'
  return {
    level: observedChanges < 2 ? 'adjacency' : alternation,
    attributedLineCount: known.length,
    knownTurnCount: series.length - unknownGapCount,
    speakerChangeCount: series.filter((speaker, at) => speaker && series[at - 1]).length,
    unknownGapCount,
  }
}

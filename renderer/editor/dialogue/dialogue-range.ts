/*
 * Works out the spoken passages of a text block from its text and reads or sets the speaker mark
 * on them. Nothing is cached: each lookup resolves a position to its block, computes the block's
 * passages again as document positions and chooses one. The setter takes such a passage back and
 * writes its marks, so a range must be used on the document it was computed from.
 */
import { moveCaretAfterSelection } from '@pages/foundation/kit/focus/caret-after-selection'
import { getDialogueRanges } from '@shared/content/dialogue-ranges'
import type { Editor } from '@tiptap/core'
import type { Mark, Node } from '@tiptap/pm/model'
import type { EditorState } from '@tiptap/pm/state'
import { blockText } from '../extensions/blocks/block-text'
import type { DocumentRange } from '../extensions/blocks/changed-ranges'
import { menuAction } from '../toolbar/menu-action'

/** A spoken passage without its quotation marks, and its speaker. */
export type DialogueRange = DocumentRange & {
  readonly dialogueId: string | null
  readonly speakerConceptId: number | null
}

export const isSpeakerMark = ({ type }: Mark) => type.name === 'dialogueSpeaker'

export const canHoldSpeakers = ({ isTextblock, type }: Node) =>
  isTextblock && !type.spec.code && type.name !== 'entityHeading'

/**
 * `from` and `to` count from the start of the parent's content. A mark that runs over several text
 * nodes is found once for each of them, so the list can hold repeats.
 */
export function speakerMarksBetween(parent: Node, from: number, to: number): Mark[] {
  const found: Mark[] = []
  parent.nodesBetween(from, to, ({ marks }) => void found.push(...marks.filter(isSpeakerMark)))
  return found
}

/** The passages of a block whose content begins at `start`. */
export function dialogueRangesOf(block: Node, start: number): DialogueRange[] {
  if (!canHoldSpeakers(block)) return []
  // Offsets in the text serve as offsets in the block's content, so `blockText` has to keep one
  // character per position. With `start` 1, “Go” has its words at 1 to 3, which become positions 2
  // to 4.
  return getDialogueRanges(blockText(block)).map(({ from, to }) => {
    // The first mark decides, even when it covers only a part of the passage.
    const { dialogueId = null, speakerConceptId = null } =
      speakerMarksBetween(block, from, to)[0]?.attrs ?? {}
    return { from: start + from, to: start + to, dialogueId, speakerConceptId }
  })
}

/** The passage at a position; without one, the passage that holds the whole selection. */
export function findDialogueRangeAt(state: EditorState, position?: number): DialogueRange | null {
  // Both edges count as inside: for a passage from 2 to 4, the carets 2, 3 and 4 find it, but 5,
  // behind the closing mark, doesn't.
  const place = state.doc.resolve(position ?? state.selection.from)
  const end = position ?? state.selection.to
  const ranges = dialogueRangesOf(place.parent, place.start())
  return ranges.find(({ from, to }) => from <= place.pos && to >= end) ?? null
}

/** The passage without a speaker that has just been finished before a position. */
export function findSuggestableDialogueRange(doc: Node, position: number, allowAnyEnding = false) {
  const place = doc.resolve(position)
  const start = place.start()
  const ranges = dialogueRangesOf(place.parent, start)
  const text = ranges.length > 0 ? blockText(place.parent) : ''
  const finished = ranges.findLast(({ from, to }) => {
    if (to > position) return false
    const gap = text.slice(to - start, position - start)
    // A quoted passage counts only while the position is directly behind its closing mark; one
    // more space ends that.
    if (/["“]/.test(text.charAt(from - start - 1))) return gap === '"' || gap === '”'
    if (!/^[\s—–]{0,3}$/.test(gap)) return false
    return allowAnyEnding || /[—–]/.test(gap) || /[.!?…]/.test(text.charAt(to - start - 1))
  })
  // If the nearest finished passage has a speaker, the answer is null; no earlier one is tried.
  return finished?.dialogueId === null ? finished : null
}

/** Sets the speaker of a passage, or removes it with null, as one undo step. */
export function setDialogueSpeakerMark(
  editor: Editor,
  speakerConceptId: number | null,
  { from, to, dialogueId }: DialogueRange,
): boolean {
  const type = editor.schema.marks.dialogueSpeaker!
  const isValid =
    speakerConceptId === null || (Number.isSafeInteger(speakerConceptId) && speakerConceptId > 0)
  if (!isValid || !editor.isEditable) return false
  // Read before the steps are added, because every step clears the stored marks of its
  // transaction.
  const { storedMarks } = editor.state
  return menuAction(editor)
    .command(({ tr }) => {
      tr.removeMark(from, to, type)
      if (speakerConceptId !== null) {
        // A change of speaker keeps the id of the passage; only a passage without one gets a new
        // id.
        const attributes = { dialogueId: dialogueId ?? crypto.randomUUID(), speakerConceptId }
        tr.addMark(from, to, type.create(attributes))
      }
      if (!tr.selection.empty) moveCaretAfterSelection(tr)
      return Boolean(tr.setStoredMarks(storedMarks && type.removeFromSet(storedMarks)))
    })
    .run()
}

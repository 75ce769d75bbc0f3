import type { RichContentNode } from '../content/rich-content'

/** A stored block, or a part of one. Summaries and the title have no ordinal. */
export type ContextBlock = RichContentNode & { readonly blockOrdinal?: number }

/** What stands between a line and the previous attributed line of its conversation. */
export type DialogueGap = {
  readonly wordCount: number
  readonly proseParagraphCount: number
  readonly hasUnassignedDialogue: boolean
}

/** One spoken passage. Its offsets are positions inside its paragraph. */
export type DialogueLine = {
  readonly dialogueId: string | null
  readonly speakerConceptId: number | null
  readonly text: string
  readonly blockId: string | null
  readonly blockOrdinal: number
  readonly startOffset: number
  readonly endOffset: number
  readonly sourceBlock: RichContentNode
  readonly gapBefore: DialogueGap
  readonly contextBefore?: readonly ContextBlock[]
  readonly contextAfter?: readonly ContextBlock[]
}

export type DialogueSource = {
  readonly segmentId: number
  readonly segmentName: string
  /** SHA-256 of the stored text that was read; empty for the text of an open editor. */
  readonly sourceContentHash: string
}

export type DialogueConversation = DialogueSource & {
  readonly conceptIds: readonly number[]
  readonly lines: readonly DialogueLine[]
  readonly startBlockOrdinal: number
  readonly startOffset: number
}

/** Unique within one version of a text. */
export const lineKey = ({ blockOrdinal, startOffset }: DialogueLine) =>
  `${blockOrdinal}:${startOffset}`

/** Analysis results find a paragraph again by its place among the blocks of these types. */
export const takesOrdinal = (type: string) =>
  type === 'paragraph' || type === 'heading' || type === 'horizontalRule' || type === 'codeBlock'

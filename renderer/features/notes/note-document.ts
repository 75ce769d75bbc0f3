import { isValidStoredDocument } from '@pages/editor/saves/stored-document'
import type { MentionNames } from '@shared/content/entity-mentions'
import { toNormalizedDoc } from '@shared/content/note-title'
import { safeExtractTextFromContent } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'

const PREVIEW_LENGTH = 2000

/** `null` for content that this version cannot edit without losing some of it. */
export function toNoteDocument(content: unknown): RichContentNode | null {
  const document = toNormalizedDoc(content)
  return document && isValidStoredDocument(document) ? (document as RichContentNode) : null
}

export const notePreviewText = (content: unknown, names: MentionNames) =>
  safeExtractTextFromContent(content, names, { keepTitle: true })
    .replace(/\n{2,}/g, '\n')
    .slice(0, PREVIEW_LENGTH)

export const isEmptyNote = (document: RichContentNode) =>
  (document.content ?? []).every(block => block.type === 'paragraph' && !block.content?.length)

type RecoveryMerge =
  | { readonly kind: 'append'; readonly document: RichContentNode }
  | { readonly kind: 'alreadyPresent' | 'onlyRemovesOrReorders' }

/** A note has no history, so a recovery copy only ever adds its missing blocks to the end. */
export function mergeRecoveryCopyIntoNote(
  current: RichContentNode,
  copy: RichContentNode,
): RecoveryMerge {
  const blocks = current.content ?? []
  const copied = copy.content ?? []
  const unmatched = blocks.map(textOf)
  const added = copied.filter(block => {
    const at = unmatched.indexOf(textOf(block))
    if (at >= 0) unmatched.splice(at, 1)
    return at < 0
  })
  if (added.length > 0) {
    return { kind: 'append', document: { ...current, content: [...blocks, ...added] } }
  }
  return { kind: textOf(blocks) === textOf(copied) ? 'alreadyPresent' : 'onlyRemovesOrReorders' }
}

/** Without what an editor adds on opening: block ids and unset attributes. */
function textOf(value: unknown): string {
  return JSON.stringify(value, (name, field) => {
    if (name !== 'attrs') return field
    const set = Object.entries(field ?? {}).filter(([key, is]) => key !== 'blockId' && is !== null)
    return set.length > 0 ? Object.fromEntries(set) : undefined
  })
}

import {
  type ConceptLinkLookup,
  type ConceptLinkMatch,
  normalizeConceptLinkText,
} from '@pages/foundation/data/mentions/concept-link-lookup'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import type { EditorState } from '@tiptap/pm/state'
import { blockText } from '../extensions/blocks/block-text'
import type { DocumentRange } from '../extensions/blocks/changed-ranges'
import { menuAction } from '../toolbar/menu-action'
import { canHoldMention, choiceOfMatch, createMention, isLinkOrCode } from './create-mention'

const WORD_CHARACTER = '[\\p{L}\\p{N}\\p{M}]'
const ADDRESS = /\S+@\S+\.\S+|\b(?:https?:\/\/|www\.)\S+/gi

/** The concept whose name or alias is selected, and the selection without the blanks around it. */
export function findExactConceptMatch(
  { selection: { $from, $to, from, to } }: EditorState,
  lookup: ConceptLinkLookup,
  currentConceptId: number | undefined,
) {
  if (from === to || !$from.sameParent($to) || !canHoldMention($from)) return null
  const text = blockText($from.parent).slice($from.parentOffset, $to.parentOffset)
  const match = lookup
    .findMatches(text)
    .find(({ matchKind, conceptId }) => matchKind === 'exact' && conceptId !== currentConceptId)
  const start = to - text.trimStart().length
  return match ? { match, range: { from: start, to: start + text.trim().length } } : null
}

/** Where a name stands as whole words in plain text: not in links, code or addresses. */
export function findUnlinkedMentions(doc: Node, name: string): DocumentRange[] {
  const words = normalizeConceptLinkText(name)
    .replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&')
    .replaceAll(' ', '[^\\S\\n]+')
  const pattern = new RegExp(`(?<!${WORD_CHARACTER})${words}(?!${WORD_CHARACTER})`, 'giu')
  const ranges: DocumentRange[] = []
  doc.descendants((block, position) => {
    if (!block.isTextblock) return true
    const text = blockText(block).replace(ADDRESS, address => '\ufffc'.repeat(address.length))
    for (const { index, 0: found } of text.matchAll(pattern)) {
      const from = position + 1 + index
      const range = { from, to: from + found.length }
      if (canHoldMention(doc.resolve(from)) && isPlain(doc, range)) ranges.push(range)
    }
    return false
  })
  return ranges
}

const isPlain = (doc: Node, { from, to }: DocumentRange) =>
  !doc.slice(from, to).content.content.some(({ marks }) => marks.some(isLinkOrCode))

/** Turns the words of each range into a mention, as one step of the history. */
export function linkMentions(
  editor: Editor,
  match: ConceptLinkMatch,
  ranges: readonly DocumentRange[],
) {
  const { doc, schema } = editor.state
  menuAction(editor)
    .command(({ tr }) => {
      for (const { from, to } of ranges.toReversed()) {
        const marks = doc.nodeAt(from)!.marks.filter(mark => !isLinkOrCode(mark))
        const choice = choiceOfMatch(match, doc.textBetween(from, to))
        tr.replaceWith(from, to, createMention(schema, choice, marks))
      }
      return true
    })
    .run()
}

import type {
  ConceptLinkLookup,
  ConceptLinkMatch,
} from '@pages/foundation/data/mentions/concept-link-lookup'
import { collapseSpaces } from '@pages/foundation/data/mentions/mention-search'
import { moveCaretAfterSelection } from '@pages/foundation/kit/focus/caret-after-selection'
import { nameInPlaceOf, withSmallArticle } from '@shared/content/entity-mentions'
import { sourceOfWords } from '@shared/search/search-pattern'
import { capitalized } from '@shared/utils/capitalized'
import { WORD_CHARACTER } from '@shared/utils/word-character'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import type { EditorState } from '@tiptap/pm/state'
import { blockText } from '../extensions/blocks/block-text'
import type { DocumentRange } from '../extensions/blocks/changed-ranges'
import { marksOfWords } from '../extensions/blocks/marks-of-words'
import { entityLinkAttributes } from '../menus/links/link-attributes'
import { menuAction } from '../toolbar/menu-action'
import { canHoldMention, choiceOfMatch, createMention, isLinkOrCode } from './create-mention'

const ADDRESS = /\S+@\S+\.\S+|\b(?:https?:\/\/|www\.)\S+/gi

/** A double click on “Anna’s” selects it along with the name. */
const POSSESSIVE = /['’]s$/

/** The concepts whose name or alias is selected, and where that name stands in the selection. */
export function findExactConceptMatches(
  { selection: { $from, $to, from, to } }: EditorState,
  lookup: ConceptLinkLookup,
  currentConceptId: number | undefined,
) {
  if (from === to || !$from.sameParent($to) || !canHoldMention($from)) return null
  const text = blockText($from.parent).slice($from.parentOffset, $to.parentOffset)
  const findNamed = (name: string) =>
    lookup
      .findMatches(name, Number.POSITIVE_INFINITY)
      .filter(({ matchKind, conceptId }) => matchKind === 'exact' && conceptId !== currentConceptId)
  const start = to - text.trimStart().length
  const selected = text.trim()
  const named = findNamed(selected)
  const name = named.length > 0 ? selected : selected.replace(POSSESSIVE, '')
  const matches = name === selected ? named : findNamed(name)
  return { matches, name, range: { from: start, to: start + name.length } }
}

function wholeWords(forms: readonly string[], flags: string): RegExp {
  const words = forms
    .map(form =>
      collapseSpaces(form)
        .split(' ')
        .map(word => sourceOfWords(word))
        .join('[^\\S\\n]+'),
    )
    .join('|')
  return new RegExp(`(?<!${WORD_CHARACTER})(?:${words})(?!${WORD_CHARACTER})`, flags)
}

/**
 * Finds a name as whole words in plain text, but not in links, code or addresses, nor as a part of another name: the
 * Brook Inn doesn't speak of Brook. Only a capital may differ: "Where will Turner go?" doesn't speak of Will Turner.
 */
export function findUnlinkedMentions(
  doc: Node,
  name: string,
  lookup: ConceptLinkLookup,
): DocumentRange[] {
  const pattern = wholeWords([name, capitalized(name), withSmallArticle(name)], 'gu')
  const longerNames = lookup.namesAround(name)
  const longer = longerNames.length > 0 && wholeWords(longerNames, 'giu')
  const ranges: DocumentRange[] = []
  doc.descendants((block, position) => {
    if (!block.isTextblock) return true
    const hide = (words: string) => '\ufffc'.repeat(words.length)
    const plain = blockText(block).replace(ADDRESS, hide)
    const text = longer ? plain.replace(longer, hide) : plain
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

/** A concept, and the name or alias by which a text calls it. */
type NamedConcept = Pick<
  ConceptLinkMatch,
  'conceptId' | 'conceptName' | 'aliasId' | 'value' | 'matchKind'
>

const linkToConcept = ({ conceptId: id, conceptName: name }: NamedConcept) =>
  entityLinkAttributes({ type: 'concept', id, name })

/** Links each range to a concept, as one undo step. Where a mention can stand, the concept's name becomes one. */
export function linkMentions(
  editor: Editor,
  match: NamedConcept,
  ranges: readonly DocumentRange[],
) {
  const { doc, schema } = editor.state
  menuAction(editor)
    .command(({ tr }) => {
      for (const { from, to } of ranges.toReversed()) {
        const marks = marksOfWords(doc.slice(from, to).content).filter(mark => !isLinkOrCode(mark))
        const words = doc.textBetween(from, to, '\n')
        if (canHoldMention(doc.resolve(from)) && nameInPlaceOf(words, match.value) === words) {
          const choice = choiceOfMatch(match, words)
          tr.replaceWith(from, to, createMention(schema, choice, marks))
        } else tr.addMark(from, to, schema.mark('link', linkToConcept(match)))
      }
      // the name was selected for this
      return Boolean(moveCaretAfterSelection(tr))
    })
    .run()
}

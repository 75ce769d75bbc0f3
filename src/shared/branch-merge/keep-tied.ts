import type { Mark, Node } from '@tiptap/pm/model'
import { StepMap, Transform } from '@tiptap/pm/transform'
import { isProgramPath } from '../content/entity-href'
import { getEntityMentionLabel } from '../content/entity-mentions'
import type { RichContentAttributes } from '../content/rich-content'
import { sourceOfWords } from '../search/search-pattern'
import { MOST_EDITS, matchSequences } from '../utils/match-sequences'
import { UNSPACED_LETTER } from '../utils/unspaced-letter'
import { WORD_CHARACTER } from '../utils/word-character'

/** Whether a mark says something of words, and changes neither them nor their look: a note, a speaker, who is meant. */
export const isTie = (type: string, attrs: RichContentAttributes = {}) =>
  type === 'noteAnchor' || type === 'dialogueSpeaker' || isProgramPath(attrs.href)

/** A name is one also before an apostrophe, of which there are two kinds. */
const WORD = `${UNSPACED_LETTER.source}|[\\p{L}\\p{M}\\p{N}]+|.`
const WORDS = new RegExp(WORD, 'gsu')

export type LabelOf = (mention: Node) => string

const shownLabel: LabelOf = ({ attrs }) => getEntityMentionLabel(attrs)

const isTieMark = ({ type, attrs }: Mark) => isTie(type.name, attrs)

type Piece = {
  readonly node: Node
  /** Where it begins in the document. */
  readonly position: number
  /** Where it begins in the text of all pieces. */
  readonly start: number
  readonly text: string
}

type Passage = { readonly mark: Mark; readonly start: number; text: string }

type Options = {
  readonly labelOf?: LabelOf
  /** Which marks are kept. */
  readonly isKept?: (mark: Mark) => boolean
}

/** Ties mentions, notes and speakers to the words that a rewritten text still has. */
export function keepTied(
  before: Node,
  after: Node,
  { labelOf, isKept = isTieMark }: Options = {},
): Node {
  const { older, find } = findWords(before, after, labelOf)
  const change = new Transform(after)
  for (const { mark, start, text } of passagesOf(older, isKept)) {
    const found = find(start, text.length)
    if (!found || !hasHalfOf(found.text, text)) continue
    // a paragraph that was added between has words of its own
    after.nodesBetween(found.from, found.to, (node, at) => {
      const from = Math.max(found.from, at)
      const to = Math.min(found.to, at + node.nodeSize)
      if (node.isInline) change.addMark(from, to, withColorOf(node, mark))
      return !node.isTextblock || hasHalfOf(text, after.textBetween(from, to))
    })
  }
  // from the end, since a mention is shorter than its name
  for (const { node, start, text } of older.filter(isMention).toReversed()) {
    const found = find(start, text.length)
    // not where the name was parted into two paragraphs, or is a mention already
    if (!found || after.textBetween(found.from, found.to, '\n') !== text) continue
    const place = change.doc.resolve(found.from)
    if (place.parent.canReplaceWith(place.index(), place.index(), node.type))
      change.replaceWith(found.from, found.to, node.mark(place.nodeAfter!.marks))
  }
  return change.doc
}

/** Takes mentions, notes and speakers off the words of one text from which another has taken them since. */
export function dropUntied(base: Node, untied: Node, tied: Node): Node {
  const { older, find } = findWords(base, tied)
  const { find: findUntied } = findWords(base, untied)
  const change = new Transform(tied)
  for (const { mark, start, text } of passagesOf(older, isTieMark)) {
    const [found, other] = [find(start, text.length), findUntied(start, text.length)]
    const isOff = other?.text === text && !untied.rangeHasMark(other.from, other.to, mark)
    if (found && isOff) change.removeMark(found.from, found.to, mark)
  }
  for (const { node, start, text } of older.filter(isMention)) {
    const [found, other] = [find(start, text.length), findUntied(start, text.length)]
    const isOff = other?.text === text && !isMentionAt(untied, other.from, node)
    if (found && isOff && isMentionAt(tied, found.from, node)) {
      const at = change.mapping.map(found.from)
      change.replaceWith(at, at + 1, node.type.schema.text(text, change.doc.nodeAt(at)!.marks))
    }
  }
  return change.doc
}

function isMentionAt(document: Node, position: number, { type, attrs }: Node): boolean {
  const there = document.nodeAt(position)
  return there?.hasMarkup(type, attrs, there.marks) ?? false
}

/** Finds the words of one text in another, by their place in the text of all pieces. */
function findWords(before: Node, after: Node, labelOf: LabelOf = shownLabel) {
  const older = piecesOf(before, labelOf)
  const newer = piecesOf(after, labelOf)
  const text = textOf(newer)
  const names = new Set([...older, ...newer].filter(isMention).map(({ text }) => text))
  const moves = mapWords(textOf(older), text, wordsWith([...names]))
  const positionAt = (at: number) => {
    const { node, position, start } = newer.findLast(piece => piece.start <= at)!
    return position + Math.min(at - start, node.nodeSize - 1)
  }
  const find = (start: number, length: number) => {
    const [from, to] = [moves.map(start, 1), moves.map(start + length, -1)]
    return from < to
      ? { text: text.slice(from, to), from: positionAt(from), to: positionAt(to - 1) + 1 }
      : undefined
  }
  return { older, find }
}

const isMention = ({ node }: Piece) => node.type.name === 'entityMention'

/** The words of all paragraphs, with a space before each: they may have been joined or parted. */
function piecesOf(document: Node, labelOf: LabelOf): readonly Piece[] {
  const pieces: Piece[] = []
  let start = 0
  document.descendants((node, position) => {
    if (node.isTextblock || node.isInline) {
      const text = node.text ?? (node.type.name === 'entityMention' ? labelOf(node) : ' ')
      pieces.push({ node, position, start, text })
      start += text.length
    }
  })
  return pieces
}

const textOf = (pieces: readonly Piece[]) => pieces.map(({ text }) => text).join('')

function passagesOf(pieces: readonly Piece[], isKept: (mark: Mark) => boolean): readonly Passage[] {
  const passages: Passage[] = []
  for (const { node, start, text } of pieces) {
    for (const mark of node.marks.filter(isKept)) {
      const begun = passages.findLast(each => each.mark.eq(mark))
      if (begun && begun.start + begun.text.length === start) begun.text += text
      else passages.push({ mark, start, text })
    }
  }
  return passages
}

/** A font for words that a file brings in a colour: it may be the only sign that somebody else wrote them. */
export function withColorOf(word: Node, mark: Mark): Mark {
  const color = word.marks.find(({ type }) => type === mark.type)?.attrs.color
  return color ? mark.type.create({ ...mark.attrs, color }) : mark
}

/** Whether a text has at least half of another's words. */
function hasHalfOf(one: string, other: string): boolean {
  const own = new Set(one.match(WORDS))
  const words = (other.match(WORDS) ?? []).filter(word => /[\p{L}\p{N}]/u.test(word))
  return words.filter(word => own.has(word)).length * 2 >= words.length
}

/** Each name counts as one word: Anna isn't the beginning of Anna Karlsson. */
function wordsWith(names: readonly string[]): RegExp {
  if (names.length === 0) return WORDS
  const longestFirst = names.toSorted((a, b) => b.length - a.length)
  const anyName = longestFirst.map(name => sourceOfWords(name)).join('|')
  return new RegExp(`(?<!${WORD_CHARACTER})(?:${anyName})(?!${WORD_CHARACTER})|${WORD}`, 'gsu')
}

/** Where each place in a text is now. */
function mapWords(before: string, after: string, words: RegExp): StepMap {
  const older = before.match(words) ?? []
  const newer = after.match(words) ?? []
  const { matches = [] } = matchSequences(older, newer, MOST_EDITS) ?? {}
  const ranges: number[] = []
  let [start, atOlder, atNewer] = [0, 0, 0]
  for (const [nextOlder, nextNewer] of [...matches, [older.length, newer.length] as const]) {
    const removed = older.slice(atOlder, nextOlder).join('').length
    const added = newer.slice(atNewer, nextNewer).join('').length
    if (removed + added > 0) ranges.push(start, removed, added)
    start += removed + (older[nextOlder]?.length ?? 0)
    ;[atOlder, atNewer] = [nextOlder + 1, nextNewer + 1]
  }
  return new StepMap(ranges)
}

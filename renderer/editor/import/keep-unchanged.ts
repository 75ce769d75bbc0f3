import { shownMentionLabel } from '@pages/editor/mentions/mention-displays'
import { isTie, keepTied, type LabelOf } from '@shared/branch-merge/keep-tied'
import { type KnownBlock, matchBlocks } from '@shared/branch-merge/match-blocks'
import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import { groupPairs } from '@shared/utils/group-pairs'
import { type Match, matchSequences } from '@shared/utils/match-sequences'
import type { Editor } from '@tiptap/core'
import { Fragment, type Mark, type Node } from '@tiptap/pm/model'
import type { SourceFormat } from './file-to-document'
import { inLookOf, isAtSide } from './in-look-of'
import type { Blocks } from './place-notes'

/** What comes back from a file. All else, such as the space between lines, is the writer's own. */
const MARKDOWN = [
  'type',
  'text',
  'content',
  'marks',
  'attrs',
  'level',
  'start',
  'checked',
  'src',
  'href',
]
const HELD = { markdown: MARKDOWN, docx: [...MARKDOWN, 'textAlign', 'color'] }
/** How many letters on each side tell where a name stands. */
const BESIDE = 5

/** All names that those mentioned in a text have had, by the address of their mentions. */
export type FormerNames = ReadonlyMap<unknown, readonly string[]>

/**
 * A text that comes back from an editor is mostly as it was. Blocks that the file left alone, or only
 * moved, are taken from the text that is open. All others look like those that stood in their place, and
 * keep mentions, notes and speakers on the words that are left. Those that were rewritten also keep their
 * ids: the history then marks the changed words, and not the whole paragraph.
 */
export function keepUnchanged(
  editor: Editor,
  imported: Blocks,
  format: SourceFormat,
  formerNames: FormerNames = new Map(),
): Blocks {
  const { doc, schema } = editor.state
  const isHeld = (key: string) => /^\d*$/.test(key) || HELD[format].includes(key)
  // without a colour, highlighted words may have none or an empty one
  const toKnown = (block: Node): KnownBlock => ({
    id: null,
    text: JSON.stringify(block, (key, value) => (isHeld(key) && value) || undefined),
    readText: () => block.textBetween(0, block.content.size, ' '),
  })
  const blocks = doc.children.slice(1)
  const returned = imported.map(block => schema.nodeFromJSON(block))
  const labelOf = readNames(editor, Fragment.fromArray(returned), formerNames)
  const [known = [], inFile = []] = [blocks, returned].map(each =>
    each.map(block => toKnown(asInFile(block, labelOf, format))),
  )
  const [keys = [], returnedKeys = []] = [known, inFile].map(each => each.map(({ text }) => text))
  const stayed = matchSequences(keys, returnedKeys)?.matches ?? []
  const moves = findMoves(keys, returnedKeys, stayed)
  const moved = new Set(moves.values())
  const kept: Node[] = []
  let [before, after] = [0, 0]
  for (const [nextBefore, nextAfter] of [...stayed, [blocks.length, imported.length] as const]) {
    const older = indexes(before, nextBefore).filter(at => !moved.has(at))
    const newer = indexes(after, nextAfter).filter(at => !moves.has(at))
    const places = matchBlocks(
      older.map(at => known[at]!),
      newer.map(at => inFile[at]!),
    )
    let model = blocks[older[0] ?? Math.max(0, before - 1)]
    const rewritten = newer.map((index, at) => {
      const place = blocks[older[places.indexOf(at)]!]
      // one that was added looks like the one before it
      model = place ?? model
      const alike = inLookOf(model, returned[index]!)
      return place ? withId(alike, place.attrs.blockId) : alike
    })
    const [from, to] = [older.map(at => blocks[at]!), rewritten].map(each =>
      doc.copy(Fragment.fromArray(each)),
    )
    const tied = [...keepTied(from!, to!, { labelOf, isKept: isOwnMark }).children]
    for (; after < nextAfter; after += 1)
      kept.push(moves.has(after) ? blocks[moves.get(after)!]! : tied.shift()!)
    if (nextAfter < imported.length) kept.push(blocks[nextBefore]!)
    ;[before, after] = [nextBefore + 1, nextAfter + 1]
  }
  return kept.map(block => block.toJSON())
}

type Place = { readonly attrs: Node['attrs']; readonly start: string; readonly end: string }

/**
 * Who was renamed since the file was sent has an older name there: the one that stands at most of their places, as the
 * letters beside the mentions tell. A part of the name that they have now is no older one: editors cut long names.
 */
function readNames(editor: Editor, returned: Fragment, formerNames: FormerNames): LabelOf {
  const file = `\n${returned.textBetween(0, returned.size, '\n')}\n`
  const whoIs = (attrs: Node['attrs']) => `${attrs.href} ${shownMentionLabel(editor, attrs)}`
  const mentions: [who: string, place: Place][] = []
  editor.state.doc.descendants(({ type, attrs }, _, parent, at) => {
    if (type.name !== 'entityMention') return
    const [before, after] = [at - 1, at + 1].map(at => parent!.maybeChild(at))
    const start = before ? (before.text ?? '').slice(-BESIDE) : '\n'
    const end = after ? (after.text ?? '').slice(0, BESIDE) : '\n'
    mentions.push([whoIs(attrs), { attrs, start, end }])
  })
  const names = new Map<string, string>()
  for (const [who, places] of groupPairs(mentions)) {
    const { attrs } = places[0]!
    const shown = shownMentionLabel(editor, attrs)
    // in the place of an alias, the name of the person is what the editor wrote
    const ofPerson = attrs.displayMode === 'alias' ? undefined : formerNames.get(attrs.href)
    const former = (ofPerson ?? []).map(canonical => getEntityMentionLabel(attrs, { canonical }))
    const older = [...places.map(({ attrs }) => getEntityMentionLabel(attrs)), ...former]
      .filter(name => !shown.includes(name))
      .sort((a, b) => b.length - a.length)
    const countOf = (name: string) =>
      places.filter(({ start, end }) => file.includes(start + name + end)).length
    const [found] = [...new Set([shown, ...older])]
      .filter(name => file.includes(name))
      .map(name => ({ name, count: countOf(name) }))
      .sort((a, b) => b.count - a.count)
    if (found) names.set(who, found.name)
  }
  return ({ attrs }) => names.get(whoIs(attrs)) ?? getEntityMentionLabel(attrs)
}

const indexes = (from: number, to: number) =>
  Array.from({ length: to - from }, (_, at) => from + at)

/** Places in the file of blocks that stood elsewhere, and where that was. */
function findMoves(
  before: readonly string[],
  after: readonly string[],
  matches: readonly Match[],
): ReadonlyMap<number, number> {
  const stayed = new Set(matches.map(([at]) => at))
  const others: (string | null)[] = [...after]
  for (const [, at] of matches) others[at] = null
  const moves = new Map<number, number>()
  for (const [at, key] of before.entries()) {
    const place = stayed.has(at) ? -1 : others.indexOf(key)
    if (place < 0) continue
    moves.set(place, at)
    others[place] = null
  }
  return moves
}

const withId = (block: Node, blockId: unknown): Node =>
  blockId ? block.type.create({ ...block.attrs, blockId }, block.content) : block

/** Those that come back from no file: what is tied to words, fonts and colours. */
const isOwnMark = ({ type, attrs }: Mark) => isTie(type.name, attrs) || type.name === 'textStyle'

/** A block as it is once it has been exported and read again. */
function asInFile(node: Node, labelOf: LabelOf, format: SourceFormat): Node {
  const { type, attrs, children } = node
  const marks = node.marks.flatMap(mark => {
    if (!isOwnMark(mark)) return [mark]
    // some editors colour what they mean to talk about, and leave the words
    return format === 'docx' && mark.attrs.color ? [mark.type.create()] : []
  })
  if (type.name === 'entityMention') return type.schema.text(labelOf(node), marks)
  if (node.isText) return node.mark(marks)
  // Markdown has scene breaks for them
  if (type.name === 'decoration') return type.schema.nodes.horizontalRule!.create()
  const content = Fragment.fromArray(children.map(child => asInFile(child, labelOf, format)))
  const block = type.create(isAtSide(node) ? attrs : { ...attrs, textAlign: null }, content, marks)
  return block.isTextblock ? withoutOuterBlanks(block) : block
}

/** Many a paragraph ends with a space, and no file brings it back. */
function withoutOuterBlanks(block: Node): Node {
  const text = block.textBetween(0, block.content.size, '', '\ufffc')
  return block.cut(text.length - text.trimStart().length, text.trimEnd().length)
}

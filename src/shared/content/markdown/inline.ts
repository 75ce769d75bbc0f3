import { isProgramPath } from '../entity-href'
import { attributesOf, isLooseNode, type LooseNode } from '../rich-content'
import { isSafeLink } from '../safe-link'
import {
  escapeBrackets,
  escapeMarkdown,
  escapeMarkdownWithAddresses,
  markdownTarget,
} from './escape-markdown'
import { renderEntityMentionMarkdown } from './program-nodes'

/** Signs on both sides of the words. Other marks leave no trace in Markdown. */
const SIGNS: Readonly<Record<string, readonly [string, string]>> = {
  bold: ['**', '**'],
  italic: ['*', '*'],
  strike: ['~~', '~~'],
  underline: ['++', '++'],
  highlight: ['==', '=='],
  subscript: ['<sub>', '</sub>'],
  superscript: ['<sup>', '</sup>'],
}

/** Signs beside their like, as in `++C+++`, would separate the markup at the wrong place. */
const EDGES: ReadonlyMap<string, RegExp> = new Map([
  ['++', /^\+|(?<!\\)\+$/g],
  ['==', /^=|(?<!\\)=$/g],
])

/** Not as one class: before `$`, Chromium finds no emoji in it. */
const PUNCTUATION_AT_END = /(?:\p{P}|\p{S})$/u

/** For where Markdown would not take the signs for markup. */
const TAGS: Readonly<Record<string, string>> = { bold: 'strong', italic: 'em', strike: 'del' }

/** What stands right before and after some marked words: letters or digits, or signs that theirs would be read with. */
type Neighbours = {
  readonly before: boolean
  readonly after: boolean
  readonly isAmbiguous: boolean
}

type Run = { readonly node: LooseNode; readonly marks: readonly LooseNode[] }

export function isInlineNode(value: unknown): value is LooseNode {
  return (
    isLooseNode(value) &&
    (value.type === 'text' || value.type === 'hardBreak' || value.type === 'entityMention')
  )
}

export function renderInline(nodes: readonly LooseNode[]): string {
  return renderRuns(nodes.map(node => ({ node, marks: visibleMarks(node) })))
}

function visibleMarks({ marks }: LooseNode): LooseNode[] {
  if (!Array.isArray(marks)) return []
  return marks
    .filter(isLooseNode)
    .filter(mark => isLinkOut(mark) || mark.type === 'code' || String(mark.type) in SIGNS)
}

const isLinkOut = (mark: LooseNode) =>
  mark.type === 'link' && !isProgramPath(attributesOf(mark).href)

/**
 * Within marked words, readers take signs for an opening pair where no space follows, and for a closing one after a
 * letter.
 */
function renderRuns(runs: readonly Run[], isInner = false): string {
  const closing = isInner ? /^\S/ : /^[^\s\p{P}\p{S}]/u
  let text = ''
  for (let start = 0; start < runs.length; ) {
    const { mark, end } = findOuterMark(runs, start)
    const before = /[^\s\p{P}\p{S}]$/u.test(edgeTextOf(runs[start - 1]).slice(-2))
    const after = closing.test(edgeTextOf(runs[end]))
    const isAmbiguous = /(?<!\\)\*$/.test(text) || (isInner && (before || after))
    const neighbours = { before, after, isAmbiguous }
    const next = mark
      ? wrap(mark, withoutMark(runs.slice(start, end), mark), neighbours)
      : renderNode(runs[start]!.node)
    text = mark ? escapeSignBefore(next, text) + next : text + escapeSignBehind(text, next)
    start = end
  }
  return text
}

/** As in "1 +" before `++2++`, where the first two signs would open the markup. */
const escapeSignBefore = (next: string, text: string) =>
  /^(\+\+|==)/.test(next) && text.endsWith(next[0]!) && text.at(-2) !== '\\'
    ? `${text.slice(0, -1)}\\${next[0]}`
    : text

/** As in "+ 1" behind `++2++`, which would close it a sign too late. */
const escapeSignBehind = (text: string, next: string) =>
  /(\+\+|==)$/.test(text) && next.startsWith(text.at(-1)!) ? `\\${next}` : next

function edgeTextOf(run: Run | undefined): string {
  if (!run) return ''
  return run.node.type === 'entityMention' ? renderNode(run.node) : textOf(run.node)
}

/** The mark that reaches furthest goes outside: signs that cross would not be read back. */
function findOuterMark(runs: readonly Run[], start: number): { mark?: LooseNode; end: number } {
  let outer: { mark?: LooseNode; end: number } = { end: start + 1 }
  for (const mark of runs[start]!.marks) {
    let end = start + 1
    while (runs[end]?.marks.some(each => isSameMark(each, mark))) end += 1
    if (!outer.mark || end > outer.end) outer = { mark, end }
  }
  return outer
}

function withoutMark(runs: readonly Run[], mark: LooseNode): Run[] {
  return runs.map(({ node, marks }) => ({
    node,
    marks: marks.filter(each => !isSameMark(each, mark)),
  }))
}

function isSameMark(one: LooseNode, other: LooseNode): boolean {
  return one.type === other.type && attributesOf(one).href === attributesOf(other).href
}

function wrap(mark: LooseNode, runs: readonly Run[], neighbours: Neighbours): string {
  if (mark.type === 'code') return renderCode(runs.map(({ node }) => textOf(node)).join(''))
  const text = renderRuns(runs, true)
  const words = text.trim()
  if (!words) return text
  // Signs next to a space are no markup: the spaces stay outside.
  const start = text.indexOf(words)
  // Neither are signs between a letter and punctuation, as in `*Wait—*he`, or those that touch others.
  const needsTag =
    neighbours.isAmbiguous ||
    (neighbours.before && /^[\p{P}\p{S}]/u.test(text)) ||
    (neighbours.after && PUNCTUATION_AT_END.test(text.slice(-2)))
  const marked = mark.type === 'link' ? renderLink(mark, words) : withSigns(mark, words, needsTag)
  return text.slice(0, start) + marked + text.slice(start + words.length)
}

function withSigns({ type }: LooseNode, words: string, needsTag: boolean): string {
  const tag = needsTag && TAGS[String(type)]
  if (tag) return `<${tag}>${words}</${tag}>`
  const [open, close] = SIGNS[String(type)]!
  const edges = EDGES.get(open)
  return open + (edges ? words.replace(edges, '\\$&') : words) + close
}

function renderLink(mark: LooseNode, words: string): string {
  const { href, title } = attributesOf(mark)
  if (typeof href !== 'string' || !href || !isSafeLink(href)) return words
  return `[${escapeBrackets(words)}](${markdownTarget(href, title)})`
}

/** A fence that is longer than any inside the code. */
function renderCode(code: string): string {
  const fence = longerFence(code, 1)
  const padding = /^`|`$/.test(code) ? ' ' : ''
  return code && fence + padding + code + padding + fence
}

export function longerFence(code: string, shortest: number): string {
  const inside = code.match(/`+/g) ?? []
  return '`'.repeat(Math.max(shortest, ...inside.map(run => run.length + 1)))
}

function renderNode(node: LooseNode): string {
  if (node.type === 'entityMention') return renderEntityMentionMarkdown(node)
  if (node.type === 'hardBreak') return '  \n'
  // no link may stand within another
  const isLinked = visibleMarks(node).some(({ type }) => type === 'link')
  return (isLinked ? escapeMarkdown : escapeMarkdownWithAddresses)(textOf(node))
}

function textOf({ text }: LooseNode): string {
  return typeof text === 'string' ? text : ''
}

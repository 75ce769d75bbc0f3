import { toFixedSpaces } from '../fixed-spaces'
import { attributesOf, childrenOf, isLooseNode, type LooseNode } from '../rich-content'
import { escapeLineStart } from './escape-markdown'
import { isInlineNode, longerFence, renderInline } from './inline'
import {
  renderDetailsMarkdown,
  renderEntityHeadingMarkdown,
  renderHorizontalRuleMarkdown,
  renderImageMarkdown,
} from './program-nodes'
import { renderTable } from './table'

/** A document as Markdown, for readers outside the program. Nothing of its text is left out. */
export function richContentToMarkdown(document: unknown): string {
  return openFootnotes(renderNodes([document], '\n\n'))
}

const ESCAPED_FOOTNOTE = /^\\(\[\^[^\]\\\s]+)\\\]:/gm

/**
 * Makes footnotes of those that the text refers to. Of two with one number, as chapters may have them, other programs
 * would drop one: they stay text.
 */
const openFootnotes = (markdown: string) =>
  markdown.replace(ESCAPED_FOOTNOTE, (escaped, label) => {
    const isOnly = markdown.indexOf(escaped) === markdown.lastIndexOf(escaped)
    return isOnly && markdown.includes(`${label}]`) ? `${label}]:` : escaped
  })

/** Inline nodes that follow one another are one text; everything else stands apart. */
function renderNodes(nodes: readonly unknown[], separator: string): string {
  const parts: string[] = []
  let inline: LooseNode[] = []
  const push = (part: string) => {
    if (part !== '') parts.push(part)
  }
  const endText = () => {
    push(renderInline(inline))
    inline = []
  }
  for (const [at, node] of nodes.entries()) {
    if (isInlineNode(node)) {
      inline.push(node)
    } else if (isLooseNode(node)) {
      endText()
      if (separator === '\n\n' && continuesList(nodes, at)) parts.push(LIST_PARTING)
      if (separator === '\n\n' && isBlankLine(node)) parts.push('')
      else push(renderBlock(node))
    }
  }
  endText()
  return parts.join(separator)
}

/** It separates scenes: the lines around it stand further apart. The signs of a heading without words would be text. */
const isBlankLine = (node: LooseNode) =>
  (node.type === 'paragraph' || node.type === 'heading') && childrenOf(node).length === 0

/**
 * Markdown would make one list of both: the notes after a list would get other numbers than their marks, and boxes
 * beside plain items would be lost.
 */
function continuesList(nodes: readonly unknown[], at: number): boolean {
  const typeAt = (index: number) => {
    const node = nodes[index]
    return isLooseNode(node) ? node.type : undefined
  }
  const type = typeAt(at)
  if (!LISTS.includes(type)) return false
  const isBlank = (node: unknown) => isLooseNode(node) && isBlankLine(node)
  let previous = at - 1
  while (isBlank(nodes[previous])) previous -= 1
  const before = typeAt(previous)
  const isNumbered = type === 'orderedList'
  if (!LISTS.includes(before) || (before === 'orderedList') !== isNumbered) return false
  return isNumbered || before !== type || previous < at - 1
}

const LISTS: readonly unknown[] = ['bulletList', 'taskList', 'orderedList']

/** Ornaments have no sign in Markdown. Without one the scenes around them would run together. */
const SCENE_BREAK = '* * *'

const LIST_PARTING = '<!-- -->'

function renderBlock(node: LooseNode): string {
  const children = childrenOf(node)
  switch (node.type) {
    case 'paragraph':
      return keepVerse(renderNodes(children, ' ')).split('\n').map(escapeLineStart).join('\n')
    case 'heading':
      return `${'#'.repeat(headingLevel(node))} ${renderHeading(children)}`
    case 'entityHeading':
      return renderEntityHeadingMarkdown(node, renderNodes)
    case 'blockquote':
      return renderNodes(children, '\n\n').replace(/^/gm, '> ')
    case 'codeBlock':
      return renderCodeBlock(node)
    case 'horizontalRule':
      return renderHorizontalRuleMarkdown(node)
    case 'decoration':
      return SCENE_BREAK
    case 'image':
      return renderImageMarkdown(node)
    case 'details':
      return renderDetailsMarkdown(node, renderNodes)
    case 'bulletList':
      return renderItems(children, () => '* ')
    case 'orderedList':
      return renderItems(children, index => `${firstNumber(node) + index}. `)
    case 'taskList':
      return renderItems(children, (_, item) => `- [${attributesOf(item).checked ? 'x' : ' '}] `)
    case 'table':
      return renderTable(node, renderNodes)
    default:
      return renderNodes(children, '\n\n')
  }
}

/** In one line. Markdown drops signs at its end, as of "# One #". */
const renderHeading = (children: readonly unknown[]) =>
  renderNodes(children, ' ')
    .replace(/\s*\n/g, ' ')
    .replace(/(?<=^|\s)#+\s*$/, '\\$&')

/** Between stanzas, a line of spaces would end the paragraph. */
const EMPTY_LINE = /^ {2,}\n(?=[ \t\n]*[^ \t\n])/gm

/** Markdown ignores ordinary spaces at the start of a line. */
const keepVerse = (text: string) =>
  text.includes('\n')
    ? text.replace(EMPTY_LINE, '\\\n').replace(/^(?: {2,}|\t+)/gm, toFixedSpaces)
    : text

function headingLevel(node: LooseNode): number {
  const level = Number(attributesOf(node).level)
  return level >= 1 && level <= 6 ? Math.floor(level) : 1
}

function firstNumber(node: LooseNode): number {
  const start = Number(attributesOf(node).start)
  return start >= 1 ? Math.floor(start) : 1
}

function renderCodeBlock(node: LooseNode): string {
  const code = childrenOf(node)
    .map(child => (isLooseNode(child) && typeof child.text === 'string' ? child.text : ''))
    .join('')
  const { language } = attributesOf(node)
  const fence = longerFence(code, 3)
  return `${fence}${typeof language === 'string' ? language : ''}\n${code}\n${fence}`
}

/** What follows the first line of an item is indented below its words. */
function renderItems(
  items: readonly unknown[],
  markerOf: (index: number, item: LooseNode) => string,
): string {
  const texts = items.filter(isLooseNode).map((item, index) => {
    const marker = markerOf(index, item)
    const indent = ' '.repeat(marker.startsWith('- ') ? 2 : marker.length)
    return marker + renderItem(item).replace(/\n(?=.)/g, `\n${indent}`)
  })
  // a sign alone would be read as text
  return texts.length === 1 && /^\S+ $/.test(texts[0]!) ? '' : texts.join('\n')
}

/** After words, a number other than 1 and a sign without words would be a part of them. */
const FIRST_ITEM = /^(?:[*-]|1\.) \S/

/** A list below an item's words follows them at once; further paragraphs stand apart. */
function renderItem(item: LooseNode): string {
  return childrenOf(item)
    .filter(isLooseNode)
    .reduce((text, child, at, children) => {
      const isList = typeof child.type === 'string' && child.type.endsWith('List')
      const block = isInlineNode(child) ? renderInline([child]) : renderBlock(child)
      if (!text || !block) return text + block
      if (continuesList(children, at)) return `${text}\n\n${LIST_PARTING}\n\n${block}`
      return text + (isList && FIRST_ITEM.test(block) ? '\n' : '\n\n') + block
    }, '')
}

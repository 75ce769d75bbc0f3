import type { RichContentNode } from '@shared/content/rich-content'
import { richContentSchema } from '@shared/content/schema/rich-content-schema'
import { DOMParser as ContentParser } from '@tiptap/pm/model'
import { isNoteAddress } from './place-notes'
import { placePictures } from './place-pictures'

const BLOCKS = 'img, ul, ol, table, blockquote, pre, hr, details, h1, h2, h3, h4, h5, h6'
const LINE_STARTS = `br, p, li, td, th, ${BLOCKS}`
/** Markdown allows an indent on further lines of a paragraph. */
const INNER_LINE_INDENTS = /\n[ \t]+/g
const LINE_INDENTS = /(?:^|\n)[ \t]+/g

const TABS = /(\t+)/
const TABS_AND_GAPS = /(\t+| {2,})/
/** For text that follows a space. */
const FURTHER_GAPS = /(^ +|\t+| {2,})/

/**
 * Parses HTML as a document, without loading or running anything of it. With `hasGaps`, several spaces in a row are
 * kept, as in Word; in HTML and Markdown they are one.
 */
export function htmlToDocument(html: string, { hasGaps = false } = {}): RichContentNode {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  alignCells(body)
  freeCaptions(body)
  placePictures(body)
  openItems(body)
  dropInnerLinks(body)
  unmarkBoldHeadings(body)
  alignLines(body)
  keepGaps(body, hasGaps)
  return withBlockIds(ContentParser.fromSchema(richContentSchema).parse(body).toJSON())
}

/** Moves captions out of their tables, since the editor's tables have none. Some programs write the caption twice. */
function freeCaptions(body: HTMLElement): void {
  for (const caption of body.querySelectorAll('table > caption')) {
    const table = caption.parentElement!
    const paragraph = body.ownerDocument.createElement('p')
    paragraph.append(...caption.childNodes)
    caption.remove()
    if (table.previousElementSibling?.textContent !== paragraph.textContent) table.before(paragraph)
  }
}

/**
 * Adds the paragraph that a list item must begin with; otherwise the parser ends the list. A first item that has only
 * another list is how Word writes an indented list.
 */
function openItems(body: HTMLElement): void {
  for (const list of body.querySelectorAll('li:first-child > :is(ul, ol):only-child')) {
    const item = list.parentElement!
    if (item.textContent !== list.textContent) continue
    item.parentElement!.before(list)
    if (item.nextElementSibling) item.remove()
    else item.parentElement!.remove()
  }
  for (const item of body.querySelectorAll('li')) {
    const first = Array.from(item.childNodes).find(
      child => child instanceof Element || child.textContent?.trim(),
    )
    if (first instanceof Element && first.matches(BLOCKS)) first.before(document.createElement('p'))
  }
}

/** Removes bold from headings, where Word files have it on each word, and from the head of a table. */
function unmarkBoldHeadings(body: HTMLElement): void {
  for (const heading of body.querySelectorAll('h1, h2, h3, h4, h5, h6, th > p')) {
    const bolds = [...heading.querySelectorAll('strong')]
    if (wordsIn(bolds) !== wordsIn([heading])) continue
    for (const bold of bolds) bold.replaceWith(...bold.childNodes)
  }
}

const wordsIn = (elements: readonly Element[]) =>
  elements.map(({ textContent }) => textContent.replace(/\s+/g, '')).join('')

/** Paragraphs with line breaks, such as verse and addresses, get no first-line indent. */
function alignLines(body: HTMLElement): void {
  for (const lineBreak of body.querySelectorAll('p br'))
    lineBreak.closest('p')!.setAttribute('data-first-line-indent', 'flush')
}

/**
 * Keeps several spaces in a row, which the parser would reduce to one. Within a line they separate text such as the
 * names and speeches of a play. At its start they are an indent, which paragraphs have by themselves.
 */
function keepGaps(body: HTMLElement, hasGaps: boolean): void {
  const nodes = body.ownerDocument.createTreeWalker(body)
  const found = new Map<Text, RegExp>()
  const patternOf = (isFurther: boolean): RegExp => {
    if (!hasGaps) return TABS
    return isFurther ? FURTHER_GAPS : TABS_AND_GAPS
  }
  let isLineStart = true
  let isAfterSpace = false
  while (nodes.nextNode()) {
    const node = nodes.currentNode
    if (node instanceof Element) isLineStart ||= node.matches(LINE_STARTS)
    if (!(node instanceof Text) || node.parentElement!.closest('pre')) continue
    const words = node.data.replace(isLineStart ? LINE_INDENTS : INNER_LINE_INDENTS, ' ')
    const gaps = patternOf(isAfterSpace && !isLineStart)
    if (gaps.test(words)) {
      node.data = words
      found.set(node, gaps)
    }
    isAfterSpace = words.endsWith(' ')
    isLineStart &&= words.trim() === ''
  }
  // `split` puts the captured gaps at odd indexes
  const keepOdd = (part: string, at: number) => (at % 2 ? preformat(part) : part)
  for (const [text, gaps] of found) text.replaceWith(...text.data.split(gaps).map(keepOdd))
}

function preformat(blanks: string): Element {
  const element = document.createElement('span')
  element.style.whiteSpace = 'pre'
  element.append(blanks)
  return element
}

/** Markdown aligns the cells of a column; the editor aligns the paragraphs in them. */
function alignCells(body: HTMLElement): void {
  for (const cell of body.querySelectorAll('td[align], th[align]')) {
    if (cell.querySelector('p')) continue
    const paragraph = body.ownerDocument.createElement('p')
    paragraph.setAttribute('align', cell.getAttribute('align')!)
    paragraph.append(...cell.childNodes)
    cell.append(paragraph)
  }
}

/**
 * Removes links within the document, such as those of a table of contents, whose targets are not imported. References
 * to notes are kept until `placeNotes` has used them.
 */
function dropInnerLinks(body: HTMLElement): void {
  for (const link of body.querySelectorAll('a[href^="#"]')) {
    const address = link.getAttribute('href')!
    if (!isNoteAddress(address)) link.replaceWith(...link.childNodes)
  }
}

/** Sets the block ids here. The editor would take one step for each block, and many seconds for a novel. */
function withBlockIds(node: RichContentNode): RichContentNode {
  const { attrs, content } = node
  if (node.type === 'text') return node
  return {
    ...node,
    ...(attrs && 'blockId' in attrs && { attrs: { ...attrs, blockId: crypto.randomUUID() } }),
    ...(content && { content: content.map(withBlockIds) }),
  }
}

import type { RichContentNode } from '@shared/content/rich-content'
import { richContentSchema } from '@shared/content/schema/rich-content-schema'
import { DOMParser as ContentParser } from '@tiptap/pm/model'
import { isNoteAddress } from './place-notes'

const BLOCKS = 'img, ul, ol, table, blockquote, pre, hr, details, h1, h2, h3, h4, h5, h6'
const LINE_STARTS = `br, p, li, td, th, ${BLOCKS}`
/** Further lines of a paragraph in Markdown may be indented, too. */
const INNER_LINE_INDENTS = /\n[ \t]+/g
const LINE_INDENTS = /(?:^|\n)[ \t]+/g

const TABS = /(\t+)/
const TABS_AND_GAPS = /(\t+| {2,})/
/** In words behind others that end with a blank. */
const FURTHER_GAPS = /(^ +|\t+| {2,})/

/**
 * What a page of HTML says, as a document. It is read without loading or running anything of it. Several blanks
 * are one in HTML and Markdown; `hasGaps` tells that they were written so, as in Word.
 */
export function htmlToDocument(html: string, { hasGaps = false } = {}): RichContentNode {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  alignCells(body)
  freeCaptions(body)
  freePictures(body)
  openItems(body)
  dropInnerLinks(body)
  unmarkBoldHeadings(body)
  alignLines(body)
  keepGaps(body, hasGaps)
  return withBlockIds(ContentParser.fromSchema(richContentSchema).parse(body).toJSON())
}

/** The editor has none in its tables. Some programs write theirs twice, the first time over the table. */
function freeCaptions(body: HTMLElement): void {
  for (const caption of body.querySelectorAll('table > caption')) {
    const table = caption.parentElement!
    const paragraph = body.ownerDocument.createElement('p')
    paragraph.append(...caption.childNodes)
    caption.remove()
    if (table.previousElementSibling?.textContent !== paragraph.textContent) table.before(paragraph)
  }
}

/** A picture is a block of its own, and parts the paragraph that it stands in. */
function freePictures(body: HTMLElement): void {
  for (const picture of body.querySelectorAll('p img')) {
    const paragraph = picture.closest('p')!
    const side = paragraph.getAttribute('align')
    if (side && !picture.hasAttribute('data-alignment'))
      picture.setAttribute('data-alignment', side)
    for (const beside of [picture.previousSibling, picture.nextSibling]) {
      if (beside?.nodeName === 'BR') beside.remove()
    }
    const before = takeBefore(picture, paragraph)
    if (before.textContent.trim() !== '') {
      paragraph.before(before)
      paragraph.removeAttribute('data-drop-cap-lines')
    }
    paragraph.before(picture)
    if (paragraph.textContent.trim() === '' && !paragraph.querySelector('img')) paragraph.remove()
  }
}

/** Moves what stands before an element into a copy of its paragraph. */
function takeBefore(element: Element, paragraph: Element): Element {
  const parent = element.parentElement!
  const before = parent.cloneNode() as Element
  while (parent.firstChild !== element) before.append(parent.firstChild!)
  if (parent === paragraph) return before
  const outer = takeBefore(parent, paragraph)
  outer.append(before)
  return outer
}

/**
 * An item begins with a paragraph. At another block there, the parser would end the list. A first item
 * of nothing but another list stands for the depth at which Word has that one.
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

/** Word files, also our own, make a heading bold word by word. The head of a table is one, too. */
function unmarkBoldHeadings(body: HTMLElement): void {
  for (const heading of body.querySelectorAll('h1, h2, h3, h4, h5, h6, th > p')) {
    const bolds = [...heading.querySelectorAll('strong')]
    if (wordsIn(bolds) !== wordsIn([heading])) continue
    for (const bold of bolds) bold.replaceWith(...bold.childNodes)
  }
}

const wordsIn = (elements: readonly Element[]) =>
  elements.map(({ textContent }) => textContent.replace(/\s+/g, '')).join('')

/** In verse and addresses, an indent of the first line alone would look like a mistake. */
function alignLines(body: HTMLElement): void {
  for (const lineBreak of body.querySelectorAll('p br'))
    lineBreak.closest('p')!.setAttribute('data-first-line-indent', 'flush')
}

/**
 * The parser would make one blank of them. Within a line they part what would run together, such as the names and
 * parts of a play. At its start they are an indent, which paragraphs have by themselves.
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
  // those between the words are at odd places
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
 * Tables of contents lead to places that a document no longer has. The references of a Word file stay links
 * until its notes have their places.
 */
function dropInnerLinks(body: HTMLElement): void {
  for (const link of body.querySelectorAll('a[href^="#"]')) {
    const address = link.getAttribute('href')!
    const isWayBackFromNote = /^#(foot|end)note-ref-/.test(address)
    if (isWayBackFromNote) removeWayBack(link)
    else if (!isNoteAddress(address)) link.replaceWith(...link.childNodes)
  }
}

/** Behind a list or a picture, it has a paragraph of its own. */
function removeWayBack(link: Element): void {
  const paragraph = link.closest('p')
  link.remove()
  if (!paragraph?.previousElementSibling || paragraph.querySelector('img')) return
  if (paragraph.textContent.trim() === '') paragraph.remove()
}

/** The editor would give them one step for each block, which takes a whole novel many seconds. */
function withBlockIds(node: RichContentNode): RichContentNode {
  const { attrs, content } = node
  if (node.type === 'text') return node
  return {
    ...node,
    ...(attrs && 'blockId' in attrs && { attrs: { ...attrs, blockId: crypto.randomUUID() } }),
    ...(content && { content: content.map(withBlockIds) }),
  }
}

import { boundedSpan } from '@shared/content/table-spans'

/** Elements that begin a line, which ProseMirror's parser does not know: it would join their words to those before. */
const LINES = 'main, nav, center, dt, legend, dialog, option, marquee'

/** Elements within a line, unless the page shows each as a line of its own, as in verse. */
const INLINE =
  'a, abbr, b, button, cite, code, del, em, font, i, ins, kbd, label, mark, q, s, small, span, strike, strong, sub, sup, time, tt, u'
const HAS_WORDS = /\S/

const BLOCKS =
  'address, article, aside, blockquote, details, div, dl, figure, footer, h1, h2, h3, h4, h5, h6, header, hr, ol, p, pre, section, table, ul'

const EMOJI = /^(?!\d+$)[\p{Emoji}\p{Emoji_Component}]+$/u

/** The browser would drop the tags of cells that come without their table. */
const IS_PART_OF_TABLE = /^\s*(?:<meta[^<>]*>\s*)*<(?:t[rdh]|tbody|thead|tfoot|col|caption)[\s>]/i

/** Rewrites what web pages and mail programs write for the eye alone, so that the parser reads what they show. */
export function readForeignHtml(html: string): string {
  if (IS_PART_OF_TABLE.test(html)) return html
  const page = new DOMParser().parseFromString(html, 'text/html')
  writeEmoji(page)
  readTasks(page)
  partLines(page)
  breakShownLines(page)
  keepEmptyLines(page)
  fillRows(page)
  joinLooseWords(page)
  return page.documentElement.innerHTML
}

/** As a picture, a smile would part the sentence. */
function writeEmoji(page: Document): void {
  for (const picture of page.querySelectorAll('img[alt]')) {
    const alt = picture.getAttribute('alt')!
    if (EMOJI.test(alt)) picture.replaceWith(alt)
  }
}

/** Lists to tick off have their boxes as pictures or fields of a form. */
function readTasks(page: Document): void {
  for (const list of page.querySelectorAll('ul')) {
    const items = [...list.children]
    const boxes = items.map(item =>
      item.querySelector(
        ':scope > input[type="checkbox"], :scope > [aria-roledescription="checkbox"]',
      ),
    )
    if (items.length === 0 || !boxes.every(Boolean)) continue
    list.setAttribute('data-type', 'taskList')
    for (const [at, item] of items.entries()) {
      const isChecked =
        item.getAttribute('aria-checked') === 'true' || boxes[at]!.hasAttribute('checked')
      item.setAttribute('data-type', 'taskItem')
      item.setAttribute('data-checked', String(isChecked))
      boxes[at]!.remove()
    }
  }
}

function partLines(page: Document): void {
  for (const element of page.querySelectorAll(LINES)) {
    const line = page.createElement('div')
    line.append(...element.childNodes)
    element.replaceWith(line)
  }
}

/** The browser notes in the style of what it copies how the page shows it. */
function breakShownLines(page: Document): void {
  for (const element of page.querySelectorAll<HTMLElement>('[style*="display:"]')) {
    const { display } = element.style
    if (!/^(block|flex|grid)$/.test(display)) continue
    if (isGap(element)) element.replaceWith(page.createElement('br'))
    breakAround(element)
    if (display !== 'block') for (const child of element.children) breakAround(child)
  }
}

/** Chats part the lines of a message with an empty element. */
const isGap = (element: Element) =>
  !element.hasChildNodes() &&
  isInline(besideSpaces(element, 'previousSibling')) &&
  isInline(besideSpaces(element, 'nextSibling'))

function breakAround(line: Element): void {
  if (!isInline(line)) return
  const before = besideSpaces(line, 'previousSibling')
  if (isInline(before)) breakAfter(before)
  const next = besideSpaces(line, 'nextSibling')
  if (isInline(next)) breakAfter(besideSpaces(next, 'previousSibling'))
}

/** The parser drops blanks behind a break, but not before one. */
function breakAfter(node: ChildNode | null): void {
  node?.after(document.createElement('br'))
}

/** What stands before or behind a node on the page, also when that is in another element within the line. */
function besideSpaces(node: Node, side: 'previousSibling' | 'nextSibling'): ChildNode | null {
  const beside = node[side]
  const { parentElement } = node
  if (!beside && parentElement && isInline(parentElement)) return besideSpaces(parentElement, side)
  return beside && isBlank(beside) ? besideSpaces(beside, side) : beside
}

/** The browser copies a blank between two elements as one of its own, and leaves that empty at the end of a line. */
const isBlank = (node: ChildNode) =>
  !HAS_WORDS.test(node.textContent!) &&
  (node instanceof Text ||
    (node instanceof Element && node.matches(INLINE) && !node.childElementCount))

/** Pages may have elements of their own, with a dash in their names. */
function isInline(node: ChildNode | null): node is ChildNode {
  if (!node || !HAS_WORDS.test(node.textContent ?? '')) return false
  return node instanceof Element
    ? node.matches(INLINE) || node.localName.includes('-')
    : node instanceof Text
}

/** Mail programs write each line as a `div`. Where empty ones stand between most lines, one alone means nothing. */
function keepEmptyLines(page: Document): void {
  const isEmpty = ({ childNodes, firstChild }: Element) =>
    childNodes.length === 1 && firstChild!.nodeName === 'BR'
  const emptyLines = [...page.querySelectorAll('div')].filter(isEmpty)
  for (const parent of new Set(emptyLines.map(line => line.parentElement!))) {
    const own = emptyLines.filter(line => line.parentElement === parent)
    const gapCount = parent.children.length - own.length - 1
    if (own.length > gapCount / 2) continue
    for (const line of own) line.replaceWith(page.createElement('p'))
  }
}

/** Behind a block, the parser would drop the blanks between marked words that stand in none. */
function joinLooseWords({ body }: Document): void {
  if (!body.querySelector(`:scope > :is(${BLOCKS})`)) return
  const whole = body.ownerDocument.createElement('div')
  whole.append(...body.childNodes)
  body.append(whole)
}

/** A first row that lacks cells, such as a title, would get them before its words. */
function fillRows(page: Document): void {
  for (const table of page.querySelectorAll('table')) {
    if (table.querySelector('[rowspan]')) continue
    const rows = [...table.rows]
    const widthOf = ({ cells }: HTMLTableRowElement) =>
      [...cells].reduce((width, { colSpan }) => width + boundedSpan('colspan', colSpan), 0)
    const width = Math.max(...rows.map(widthOf))
    for (const row of rows.filter(({ cells }) => cells.length > 0))
      for (let at = widthOf(row); at < width; at += 1)
        row.append(page.createElement(row.lastElementChild!.localName))
  }
}

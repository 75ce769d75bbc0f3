/**
 * Block elements that ProseMirror's parser treats as inline: it would join their text to the text before.
 * @workaround prosemirror-model 1.25.13
 */
const LINES = 'main, nav, center, dt, legend, dialog, option, marquee'

/** Inline elements, unless the page displays them as blocks, as for verse. */
const INLINE =
  'a, abbr, b, button, cite, code, del, em, font, i, ins, kbd, label, mark, q, s, small, span, strike, strong, sub, sup, time, tt, u'
const HAS_WORDS = /\S/

const BLOCKS =
  'address, article, aside, blockquote, details, div, dl, figure, footer, h1, h2, h3, h4, h5, h6, header, hr, ol, p, pre, section, table, ul'

const EMOJI = /^(?!\d+$)[\p{Emoji}\p{Emoji_Component}]+$/u

const STYLED_LETTERS = '[style*="text-transform:"]'

/** Rewrites what web pages and mail programs display, so that the parser reads it. */
export function readWebPage(page: Document): void {
  writeEmoji(page)
  bracketReadings(page)
  writeCapitals(page)
  readTasks(page)
  partLines(page)
  breakShownLines(page)
  keepEmptyLines(page)
  handFontsToSpans(page)
  joinLooseWords(page)
}

/** Emoji that a web page loads as images become characters. A photograph that comes along may be named with one. */
function writeEmoji(page: Document): void {
  for (const picture of page.querySelectorAll('img[alt][src^="http"]')) {
    const alt = picture.getAttribute('alt')!
    if (EMOJI.test(alt)) picture.replaceWith(alt)
  }
}

/** A Japanese reading follows its word in brackets, which browsers don't copy. */
function bracketReadings(page: Document): void {
  for (const reading of page.querySelectorAll('ruby:not(:has(rp)) rt')) {
    const { textContent } = reading
    // "取り組む" has an empty one below "り"
    if (textContent) reading.textContent = `(${textContent})`
  }
}

/** Words that are shown in capitals may have been typed small. */
function writeCapitals(page: Document): void {
  if (!page.querySelector(STYLED_LETTERS)) return
  const words = page.createTreeWalker(page.body, NodeFilter.SHOW_TEXT)
  while (words.nextNode()) {
    const text = words.currentNode as Text
    const styled = text.parentElement!.closest<HTMLElement>(STYLED_LETTERS)
    if (styled?.style.textTransform === 'uppercase') text.data = text.data.toUpperCase()
  }
}

/** Reads task lists, whose boxes are images or form fields. */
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

/**
 * Adds line breaks around inline elements that the page displays as blocks. The browser copies their computed style.
 */
function breakShownLines(page: Document): void {
  for (const element of page.querySelectorAll<HTMLElement>('[style*="display:"]')) {
    const { display } = element.style
    if (!/^(block|flex|grid)$/.test(display)) continue
    if (isGap(element)) element.replaceWith(page.createElement('br'))
    breakAround(element)
    if (display !== 'block') for (const child of element.children) breakAround(child)
  }
}

/** Chat programs separate the lines of a message with an empty element. */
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

/** The parser drops spaces after a break, but not before one. */
function breakAfter(node: ChildNode | null): void {
  node?.after(document.createElement('br'))
}

/** What stands before or after a node on the page, also when that is in another element within the line. */
function besideSpaces(node: Node, side: 'previousSibling' | 'nextSibling'): ChildNode | null {
  const beside = node[side]
  const { parentElement } = node
  if (!beside && parentElement && isInline(parentElement)) return besideSpaces(parentElement, side)
  return beside && isBlank(beside) ? besideSpaces(beside, side) : beside
}

/** An element that holds only the space between two others. The browser leaves it empty at the end of a line. */
const isBlank = (node: ChildNode) =>
  !HAS_WORDS.test(node.textContent!) &&
  (node instanceof Text ||
    (node instanceof Element && node.matches(INLINE) && !node.childElementCount))

/** Custom elements have a dash in their names. */
function isInline(node: ChildNode | null): node is ChildNode {
  if (!node || !HAS_WORDS.test(node.textContent ?? '')) return false
  return node instanceof Element
    ? node.matches(INLINE) || node.localName.includes('-')
    : node instanceof Text
}

/** Mail programs write a line as a `div`, and the parser drops those without words. */
function keepEmptyLines(page: Document): void {
  for (const lineBreak of page.querySelectorAll('div > br:only-child'))
    if (lineBreak.parentElement!.childNodes.length === 1)
      lineBreak.parentElement!.replaceWith(page.createElement('p'))
}

/**
 * Browsers write the font of a copied sentence on each of its parts, and that of whole paragraphs on the paragraphs. The
 * parser reads it from spans alone: emphasised words and links of the sentence would stand in another font than those
 * around them. Links have a colour of their own here.
 */
function handFontsToSpans(page: Document): void {
  const parts = page.querySelectorAll<HTMLElement>(
    `body > :is(${INLINE}):not(span)[style*="font-family:"]`,
  )
  for (const part of parts) {
    const { color, fontFamily } = part.style
    // raised words are smaller by themselves: the mark of a note would shrink twice
    const fontSize = part.matches('sup, sub') ? '' : part.style.fontSize
    const words = page.createElement('span')
    Object.assign(words.style, { fontFamily, fontSize, color: part.matches('a') ? '' : color })
    words.append(...part.childNodes)
    part.append(words)
  }
}

/**
 * Wraps the page in a `div` if it has blocks at its top level. Otherwise the parser drops the spaces between marked
 * words that follow a block.
 */
function joinLooseWords({ body }: Document): void {
  if (!body.querySelector(`:scope > :is(${BLOCKS})`)) return
  const whole = body.ownerDocument.createElement('div')
  whole.append(...body.childNodes)
  body.append(whole)
}

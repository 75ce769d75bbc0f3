import { isPlainColor } from './plain-color'

const COMMENTS = '.MsoCommentReference, [style*="mso-element:comment"]'

/** By Word, and by word processors on the web. */
const HIGHLIGHTED = [
  '[style*="mso-highlight:"]',
  '[id^="docs-internal-guid"] span[style*="background-color:#"]',
  'span[id^="docs-internal-guid"][style*="background-color:#"]',
].join()

/** Highlighted words without a colour of their own are yellow here, too. */
const YELLOW = /^(?:yellow|rgb\(255, 255, 0\))$/

export function readWordMarks(page: Document): void {
  for (const comment of page.querySelectorAll(COMMENTS)) comment.remove()
  acceptChanges(page)
  joinDropCaps(page)
  dropInnerLinks(page)
  markHighlighted(page)
  unmarkBoldHeadings(page)
}

function markHighlighted(page: Document): void {
  for (const highlighted of page.querySelectorAll<HTMLElement>(HIGHLIGHTED)) {
    const { backgroundColor } = highlighted.style
    // the background of text copied from a web page
    if (isPlainColor(backgroundColor)) continue
    const mark = page.createElement('mark')
    if (!YELLOW.test(backgroundColor)) mark.style.backgroundColor = backgroundColor
    mark.append(...highlighted.childNodes)
    highlighted.append(mark)
  }
}

/** Word copies what was deleted, too, and colours and underlines what was inserted. */
function acceptChanges(page: Document): void {
  for (const inserted of page.querySelectorAll('.msoIns'))
    inserted.replaceWith(...inserted.childNodes)
  for (const deleted of page.querySelectorAll('del[cite^="mailto:"]')) {
    const line = deleted.closest('p')
    deleted.remove()
    if (line && !line.textContent.trim() && !line.querySelector('img')) line.remove()
  }
}

/** Word copies a drop cap as a table before the rest of its word. */
function joinDropCaps(page: Document): void {
  for (const letter of page.querySelectorAll('div[style*="mso-element:dropcap"]')) {
    const paragraph = letter.nextElementSibling
    if (!paragraph?.matches('p')) continue
    const lines = /linespan:\s*(\d)/.exec(letter.getAttribute('style')!)?.[1] ?? '3'
    paragraph.setAttribute('data-drop-cap-lines', lines)
    paragraph.prepend(letter.textContent.trim())
    letter.remove()
  }
}

/** Removes bold from headings, where Word files have it on each word, and from the head of a table. */
function unmarkBoldHeadings(page: Document): void {
  for (const heading of page.querySelectorAll('h1, h2, h3, h4, h5, h6, th > p')) {
    const bolds = [...heading.querySelectorAll('strong')]
    if (wordsIn(bolds) !== wordsIn([heading])) continue
    for (const bold of bolds) bold.replaceWith(...bold.childNodes)
  }
}

const wordsIn = (elements: readonly Element[]) =>
  elements.map(({ textContent }) => textContent.replace(/\s+/g, '')).join('')

/**
 * Removes links within the document, such as those of a table of contents, whose targets are not imported. References
 * to notes are kept until `placeNotes` has used them.
 */
function dropInnerLinks(page: Document): void {
  for (const link of page.querySelectorAll('a[href^="#"]:not([data-note])'))
    link.replaceWith(...link.childNodes)
}

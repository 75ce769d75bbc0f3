import { isPlainColor } from './cleanup'

const HAS_MARKS =
  /mso-highlight:|docs-internal-guid|MsoCommentReference|cite=["']?mailto:|mso-element:\s*(?:comment|dropcap)|href=["']?#/

/** By Word, and by word processors on the web. */
const HIGHLIGHTED = [
  '[style*="mso-highlight:"]',
  '[id^="docs-internal-guid"] span[style*="background-color:#"]',
  'span[id^="docs-internal-guid"][style*="background-color:#"]',
].join()

/** Highlighted words without a colour of their own are yellow here, too. */
const YELLOW = /^(?:yellow|rgb\(255, 255, 0\))$/

/**
 * Reads Word's highlighting, accepts its tracked changes, and removes comments and links to footnotes, which are not
 * copied.
 */
export function readWordMarks(html: string): string {
  if (!HAS_MARKS.test(html)) return html
  const page = new DOMParser().parseFromString(html, 'text/html')
  const comments = page.querySelectorAll('.MsoCommentReference, [style*="mso-element:comment"]')
  for (const comment of comments) comment.remove()
  acceptChanges(page)
  for (const letter of page.querySelectorAll('div[style*="mso-element:dropcap"]'))
    joinDropCap(letter)
  for (const link of page.querySelectorAll('a[href^="#"]')) link.replaceWith(...link.childNodes)
  for (const highlighted of page.querySelectorAll<HTMLElement>(HIGHLIGHTED)) {
    const { backgroundColor } = highlighted.style
    // the background of text copied from a web page
    if (isPlainColor(backgroundColor)) continue
    const mark = page.createElement('mark')
    if (!YELLOW.test(backgroundColor)) mark.style.backgroundColor = backgroundColor
    mark.append(...highlighted.childNodes)
    highlighted.append(mark)
  }
  return page.documentElement.innerHTML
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
function joinDropCap(letter: Element): void {
  const paragraph = letter.nextElementSibling
  if (!paragraph?.matches('p')) return
  const lines = /linespan:\s*(\d)/.exec(letter.getAttribute('style')!)?.[1] ?? '3'
  paragraph.setAttribute('data-drop-cap-lines', lines)
  paragraph.prepend(letter.textContent.trim())
  letter.remove()
}

const HAS_MARKS =
  /mso-highlight:|MsoCommentReference|mso-element:\s*(?:comment|dropcap)|href=["']?#/

/** White is the background of text copied from a web page. */
const HIGHLIGHTED = '[style*="mso-highlight:"]:not([style*="mso-highlight:white"])'

/** Reads Word's highlighting, and removes comments and links to footnotes, which are not copied. */
export function readWordMarks(html: string): string {
  if (!HAS_MARKS.test(html)) return html
  const page = new DOMParser().parseFromString(html, 'text/html')
  const comments = page.querySelectorAll('.MsoCommentReference, [style*="mso-element:comment"]')
  for (const comment of comments) comment.remove()
  for (const letter of page.querySelectorAll('div[style*="mso-element:dropcap"]'))
    joinDropCap(letter)
  for (const link of page.querySelectorAll('a[href^="#"]')) link.replaceWith(...link.childNodes)
  for (const highlighted of page.querySelectorAll<HTMLElement>(HIGHLIGHTED)) {
    const mark = page.createElement('mark')
    const { backgroundColor } = highlighted.style
    if (backgroundColor !== 'yellow') mark.style.backgroundColor = backgroundColor
    mark.append(...highlighted.childNodes)
    highlighted.append(mark)
  }
  return page.documentElement.innerHTML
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

const HAS_MARKS = /mso-highlight:|MsoCommentReference|mso-element:\s*comment|href=["']?#/

/**
 * Word copies highlighting in a style of its own, the comments of reviewers as part of the text, and
 * footnotes as links to notes that stay behind.
 */
export function readWordMarks(html: string): string {
  if (!HAS_MARKS.test(html)) return html
  const page = new DOMParser().parseFromString(html, 'text/html')
  const comments = page.querySelectorAll('.MsoCommentReference, [style*="mso-element:comment"]')
  for (const comment of comments) comment.remove()
  for (const link of page.querySelectorAll('a[href^="#"]')) link.replaceWith(...link.childNodes)
  for (const highlighted of page.querySelectorAll('[style*="mso-highlight:"]')) {
    const mark = page.createElement('mark')
    mark.append(...highlighted.childNodes)
    highlighted.append(mark)
  }
  return page.documentElement.innerHTML
}

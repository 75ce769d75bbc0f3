/**
 * Puts pictures that stand beside a paragraph before it, and those of a heading below it. Images are blocks here, and
 * would tear the sentence in two in which such a picture is anchored.
 */
export function placeFloatingPictures(page: ParentNode): void {
  placeBelowHeadings(page)
  for (const picture of page.querySelectorAll<HTMLImageElement>('p img')) {
    const side = picture.getAttribute('align')?.toLowerCase() ?? picture.style.cssFloat
    const isAtSide = side === 'left' || side === 'right'
    if (!isAtSide && picture.dataset.floating === undefined) continue
    if (isAtSide) picture.dataset.alignment ??= side
    const paragraph = picture.closest('p')!
    paragraph.before(picture)
    if (paragraph.textContent.trim() === '' && !paragraph.querySelector('img')) paragraph.remove()
  }
}

/** The words behind such a picture would be a plain paragraph, and a chapter would lose its title. */
function placeBelowHeadings(page: ParentNode): void {
  for (const heading of page.querySelectorAll('h1, h2, h3, h4, h5, h6')) {
    const pictures = heading.querySelectorAll('img')
    if (pictures.length === 0) continue
    heading.after(...pictures)
    // it had put the picture on a line of its own
    for (const end of [heading.firstChild, heading.lastChild])
      if (end?.nodeName === 'BR') end.remove()
    if (heading.textContent.trim() === '') heading.remove()
  }
}

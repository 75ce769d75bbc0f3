/** Puts pictures between the paragraphs, since images are blocks here. */
export function placePictures(page: ParentNode): void {
  placeBelowHeadings(page)
  placeFloatingPictures(page)
  freePictures(page)
}

/** A picture that stands beside a paragraph would tear the sentence in two in which it is anchored. */
function placeFloatingPictures(page: ParentNode): void {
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

/** Splits paragraphs around their images. */
function freePictures(page: ParentNode): void {
  for (const picture of page.querySelectorAll('p img')) {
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

/** Moves the content before an element into a copy of its paragraph. */
function takeBefore(element: Element, paragraph: Element): Element {
  const parent = element.parentElement!
  const before = parent.cloneNode() as Element
  while (parent.firstChild !== element) before.append(parent.firstChild!)
  if (parent === paragraph) return before
  const outer = takeBefore(parent, paragraph)
  outer.append(before)
  return outer
}

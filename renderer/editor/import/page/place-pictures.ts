import { DIVIDER_PICTURE_NAME, ORNAMENT_PICTURE_NAME, PLAIN_DIVIDER } from '@shared/content/divider'

/** Puts pictures between the paragraphs, since images are blocks here. */
export function placePictures(page: Document): void {
  placeBelowHeadings(page)
  placeFloatingPictures(page)
  freePictures(page)
  readDrawings(page)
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

/** Our own Word files have dashes for plain scene breaks, and pictures for others. Their names say what they are. */
function readDrawings(page: Document): void {
  for (const line of page.querySelectorAll('p'))
    if (line.textContent.trim() === PLAIN_DIVIDER) line.replaceWith(page.createElement('hr'))
  for (const picture of page.querySelectorAll(`img[name^="${DIVIDER_PICTURE_NAME}"]`))
    picture.replaceWith(page.createElement('hr'))
  for (const picture of page.querySelectorAll(`img[name^="${ORNAMENT_PICTURE_NAME}"]`)) {
    const ornament = page.createElement('div')
    const name = picture.getAttribute('name')!.slice(ORNAMENT_PICTURE_NAME.length)
    ornament.dataset.decorationId = name.trim().split(' ')[0]
    picture.replaceWith(ornament)
  }
}

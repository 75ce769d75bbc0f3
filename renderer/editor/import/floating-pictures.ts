/**
 * Puts pictures that stand beside a paragraph before it. Images are blocks here, and would tear the sentence in two in
 * which such a picture is anchored.
 */
export function placeFloatingPictures(page: ParentNode): void {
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

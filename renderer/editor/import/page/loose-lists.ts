/** Elements that no paragraph holds. */
const BLOCKS = 'img, ul, ol, table, blockquote, pre, hr, details, h1, h2, h3, h4, h5, h6'

/**
 * Word processors put a nested list next to the item that it belongs to, some in a new outer list. The parser would
 * add an empty item for it, or lose its level. Moves such lists into their items.
 */
export function nestLooseLists(page: Document): void {
  const loose = page.querySelectorAll(':is(ol, ul) > :is(ol, ul)')
  if (loose.length === 0) return
  for (const list of loose) moveIntoItem(list)
  for (const list of page.querySelectorAll('ul + ul, ol + ol[start]'))
    joinWith(elementBefore(list), list)
}

function moveIntoItem(list: Element) {
  const outer = list.parentElement!
  const previous = elementBefore(list) ?? elementBefore(outer)
  const item = previous?.matches('ol, ul') ? previous.lastElementChild : previous
  if (!item?.matches('li')) outer.before(list)
  else if (!joinWith(item.lastElementChild, list)) item.append(list)
  if (!outer.childElementCount) outer.remove()
}

/** Moves the items to the end of the other list, if that is one of the same kind. */
function joinWith(other: Element | null, list: Element): boolean {
  if (other?.tagName !== list.tagName) return false
  other.append(...list.childNodes)
  list.remove()
  return true
}

/** The element right before a node, unless there are words between them. */
function elementBefore({ previousSibling }: Node): Element | null {
  if (!previousSibling || previousSibling instanceof Element) return previousSibling
  return previousSibling.textContent!.trim() ? null : elementBefore(previousSibling)
}

/**
 * Adds the paragraph that a list item must begin with; otherwise the parser ends the list. A first item that has only
 * another list is how Word writes an indented list.
 */
export function openItems(page: Document): void {
  for (const list of page.querySelectorAll('li:first-child > :is(ul, ol):only-child')) {
    const item = list.parentElement!
    if (item.textContent !== list.textContent) continue
    item.parentElement!.before(list)
    if (item.nextElementSibling) item.remove()
    else item.parentElement!.remove()
  }
  for (const item of page.querySelectorAll('li')) {
    const first = Array.from(item.childNodes).find(
      child => child instanceof Element || child.textContent?.trim(),
    )
    if (first instanceof Element && first.matches(BLOCKS)) first.before(page.createElement('p'))
  }
}

const HAS_LOOSE_LISTS = /(?:<\/li>|<[ou]l(?: [^<>]*)?>)\s*<[ou]l[\s>]/i

/**
 * Word processors put a nested list next to the item that it belongs to, some in a new outer list. The parser would
 * add an empty item for it, or lose its level. Moves such lists into their items.
 */
export function nestLooseLists(html: string): string {
  if (!HAS_LOOSE_LISTS.test(html)) return html
  const page = new DOMParser().parseFromString(html, 'text/html')
  for (const list of page.querySelectorAll(':is(ol, ul) > :is(ol, ul)')) moveIntoItem(list)
  for (const list of page.querySelectorAll('ul + ul, ol + ol[start]'))
    joinWith(elementBefore(list), list)
  return page.documentElement.innerHTML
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

import { isSpeechDash } from '../speech-dash'

type ListItem = {
  /** The element that the item takes the place of. */
  readonly source: Element
  readonly content: readonly Node[]
  readonly level: number
  readonly tag: 'ol' | 'ul'
  readonly start?: string | null
  /** How the list counts: in letters or Roman numerals. */
  readonly type?: string | null
}

/** The list of each level that the next item may go into, the outermost first. */
type OpenLists = readonly (Pick<ListItem, 'level' | 'tag'> & { readonly list: Element })[]

/** Rewrites Word's lists as nested lists: it copies paragraphs with bullets, or one list for each item. */
export function nestWordLists(page: Document, isStory: boolean): void {
  const elements = page.querySelectorAll('[style*="mso-list"], .ListContainerWrapper')
  if (elements.length === 0) return
  let open: OpenLists = []
  for (const element of elements) {
    const item = element.matches('.ListContainerWrapper')
      ? readWebItem(element)
      : readWordItem(element, isStory)
    if (!item) continue
    const isNextItem = open[0]?.list === item.source.previousElementSibling
    open = moveIntoList(item, isNextItem ? open : [])
  }
}

function readWordItem(marker: Element, isStory: boolean): ListItem | null {
  const isMarker = /mso-list:\s*Ignore/.test(marker.getAttribute('style')!)
  const source = isMarker && marker.closest('p, h1, h2, h3, h4, h5, h6')
  if (!source) return null
  const sign = marker.textContent.trim()
  marker.remove()
  const level = Number(/mso-list:[^;]*level(\d)/.exec(source.getAttribute('style') ?? '')?.[1] ?? 1)
  if (source.tagName !== 'P' || (level === 1 && isSpeechDash(sign, isStory))) {
    source.prepend(`${sign} `) // the number of a chapter, or the dash of a speech
    return null
  }
  // "a." is a number; "o" is a bullet, and so are the letters of symbol fonts
  const isNumber = /\p{N}|\p{L}[^\p{L}\s]$/u.test(sign)
  return {
    source,
    content: [source],
    level,
    tag: isNumber ? 'ol' : 'ul',
    start: /(\d+)\D*$/.exec(sign)?.[1],
    type: /^\W*([ai])\W+$/i.exec(sign)?.[1],
  }
}

function readWebItem(source: Element): ListItem | null {
  const items = source.querySelectorAll('li')
  const [item] = items
  // whatever else stands there must not go with the element
  const hasMore = items.length > 1 || item?.textContent.trim() !== source.textContent.trim()
  if (!item || hasMore) return null
  return {
    source,
    content: [...item.childNodes],
    level: Number(item.getAttribute('data-aria-level')) || 1,
    tag: item.closest('ol') ? 'ol' : 'ul',
    start: item.closest('ol')?.getAttribute('start'),
    type: item.closest('ol')?.getAttribute('type'),
  }
}

function moveIntoList({ source, content, level, tag, start, type }: ListItem, open: OpenLists) {
  const outer = open.filter(each => each.level < level)
  const known = open.find(each => each.level === level && each.tag === tag)
  const list = known?.list ?? source.ownerDocument.createElement(tag)
  if (!known) {
    if (start) list.setAttribute('start', start)
    if (type) list.setAttribute('type', type)
    const parent = outer.at(-1)?.list.lastElementChild
    if (parent) parent.append(list)
    else source.before(list)
  }
  const item = source.ownerDocument.createElement('li')
  source.remove()
  item.append(...content)
  list.append(item)
  return [...outer, { list, level, tag }]
}

import { alignedMargin } from '@pages/foundation/ornaments/placement'
import { fontSizeToPx } from '@shared/typography/font-size'
import { INDENT_FIRST_LINE_CLASS } from '@shared/typography/paragraph-indent-types'
import { CONTENTS_CLASS, TITLE_CLASSES } from '../html/part-html'

const KEPT_ATTRIBUTES =
  /^(?:href|src|alt|title|colspan|rowspan|scope|start|type|open|dir|style|class|id|data-drop-cap-lines)$/
const KEPT_STYLES =
  /^(?:text-(?:align|indent|decoration)|line-height|(?:margin|padding)(?:-(?:top|right|bottom|left))?|font-(?:family|size|weight|style)|(?:background-|border-top-)?color|vertical-align|white-space|transform|width)$/i
const KEPT_CLASSES: readonly string[] = [
  INDENT_FIRST_LINE_CLASS,
  ...Object.values(TITLE_CLASSES),
  CONTENTS_CLASS,
  'task-list',
  'task-item-checked',
  'task-item-unchecked',
]

const SIZED = '[style*="font-size"]'
/** In em, as reading systems show them. */
const HEADING_SIZES: Readonly<Record<string, number>> = { H1: 2, H2: 1.5, H3: 1.17 }

/** Reduces rendered content to what every reading system takes, and returns it as XHTML. */
export function cleanEpubXhtml(content: HTMLElement, textSizePx: number): string {
  // the inner ones first, while those around them are as the writer set them
  for (const element of [...content.querySelectorAll<HTMLElement>(SIZED)].reverse())
    makeSizeRelative(element, textSizePx)
  for (const list of content.querySelectorAll('ul[data-type="taskList"]')) markTasks(list)
  for (const image of content.querySelectorAll('img'))
    image.style.margin = alignedMargin(image.dataset.alignment, '0.85em')
  for (const element of content.querySelectorAll('*')) {
    if (!element.closest('svg')) cleanElement(element)
  }
  const xhtml = new XMLSerializer().serializeToString(content)
  return xhtml.slice(xhtml.indexOf('>') + 1, xhtml.lastIndexOf('<'))
}

/** Else words with a size of their own, as from a word processor, would stay small when a reader enlarges the book. */
function makeSizeRelative({ style, parentElement }: HTMLElement, textSizePx: number): void {
  const outer = parentElement?.closest<HTMLElement>(`${SIZED}, h1, h2, h3`)
  const outerSizePx =
    fontSizeToPx(outer?.style.fontSize) ?? textSizePx * (HEADING_SIZES[outer?.tagName ?? ''] ?? 1)
  const sizePx = fontSizeToPx(style.fontSize)
  // a mail's “small” is as large as the text in print, too
  style.fontSize = sizePx ? `${Number((sizePx / outerSizePx).toFixed(3))}em` : ''
}

function markTasks(list: Element): void {
  list.className = 'task-list'
  for (const item of list.children) {
    item.className =
      item.getAttribute('data-checked') === 'true' ? 'task-item-checked' : 'task-item-unchecked'
    item.querySelector(':scope > label')?.remove()
  }
}

function cleanElement(element: Element): void {
  const declarations = (element.getAttribute('style') ?? '')
    .split(';')
    .map(declaration => declaration.trim())
  keepOrRemove(
    element,
    'style',
    declarations
      .filter(declaration => KEPT_STYLES.test(declaration.split(':')[0]!.trim()))
      .join('; '),
  )
  keepOrRemove(
    element,
    'class',
    [...element.classList].filter(name => KEPT_CLASSES.includes(name)).join(' '),
  )
  const href = element.getAttribute('href') ?? ''
  const staysValid = element.closest(`.${CONTENTS_CLASS}`) || isWebAddress(href)
  keepOrRemove(element, 'href', staysValid ? href : '')
  for (const name of element.getAttributeNames()) {
    if (!KEPT_ATTRIBUTES.test(name)) element.removeAttribute(name)
  }
}

/** A relative one would lead to a file that the book does not hold, which makes it invalid. */
const isWebAddress = (href: string) => /^(?:https?|mailto):/i.test(href) && URL.canParse(href)

function keepOrRemove(element: Element, name: string, value: string): void {
  if (value) element.setAttribute(name, value)
  else element.removeAttribute(name)
}

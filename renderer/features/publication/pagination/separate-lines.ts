import { SOFT_HYPHEN, stripSoftHyphens } from '@shared/typography/soft-hyphen'
import { hasRightToLeftLetters } from '@shared/typography/text-direction'
import { textsIn } from './texts-in'

export const PARAGRAPHS = 'p, pre, summary, h1, h2, h3, h4, h5, h6'

type Place = { readonly node: Node; readonly offset: number }
type ParagraphStyle = { readonly isJustified: boolean; readonly isRightToLeft: boolean }

/**
 * Turns each line of a laid-out structure into a block that never wraps. The printed fonts kern a
 * little differently: a line that just fits would wrap on paper, and push the last one off its page.
 */
export function separateLines(host: HTMLElement): void {
  // one range for all: each DOM change updates all live ranges, and a long table would have thousands
  const range = document.createRange()
  const paragraphs = [...host.querySelectorAll(PARAGRAPHS)].map(paragraph => ({
    paragraph,
    starts: lineStarts(paragraph, range),
    style: styleOf(paragraph),
  }))
  // measures all before changing any, to avoid a layout for each
  for (const { paragraph, starts, style } of paragraphs) {
    const lines = splitAt(starts, paragraph, range).map(lineBlock)
    for (const [index, next] of lines.slice(1).entries()) continueOn(lines[index]!, next, style)
    paragraph.append(...lines)
  }
}

function styleOf(paragraph: Element): ParagraphStyle {
  const { textAlign, direction } = getComputedStyle(paragraph)
  return { isJustified: textAlign === 'justify', isRightToLeft: direction === 'rtl' }
}

/** Sets the alignment of a line, and the direction of punctuation at its end, as if the text were not split. */
function continueOn(
  line: HTMLElement,
  next: HTMLElement,
  { isJustified, isRightToLeft }: ParagraphStyle,
) {
  if (line.querySelector('br') || line.textContent.endsWith('\n')) return
  if (isJustified) line.style.textAlignLast = 'justify'
  const [before] = /\p{L}(?=\P{L}*$)/u.exec(line.textContent) ?? []
  const [after] = /\p{L}/u.exec(next.textContent) ?? []
  if (!before || !after) return
  if ([before, after].some(letter => hasRightToLeftLetters(letter) === isRightToLeft)) return
  const direction = isRightToLeft ? 'ltr' : 'rtl'
  setDirection(textsIn(line).at(-1)!, /\P{L}+$/u, direction)
  setDirection(textsIn(next)[0]!, /^\P{L}+/u, direction)
}

/** Sets the direction by an element: direction marks would also be copied with the text. */
function setDirection(text: Text, signs: RegExp, direction: string): void {
  const found = signs.exec(text.data)
  if (!found) return
  const range = document.createRange()
  range.setStart(text, found.index)
  range.setEnd(text, found.index + found[0].length)
  const span = document.createElement('span')
  span.style.cssText = `direction:${direction};unicode-bidi:embed`
  range.surroundContents(span)
}

function lineStarts(paragraph: Element, range: Range): Place[] {
  const starts: Place[] = [{ node: paragraph, offset: 0 }]
  const lineHeight = Number.parseFloat(getComputedStyle(paragraph).lineHeight)
  let before: DOMRect | undefined
  for (const text of textsIn(paragraph)) {
    range.selectNodeContents(text)
    const boxes = [...range.getClientRects()].filter(({ height }) => height > 0)
    const [first, last] = [boxes[0], boxes.at(-1)]
    if (!first || !last) continue
    if (before && isBelow(first, before, lineHeight)) starts.push(beforeText(text, paragraph))
    for (const { bottom } of boxes.filter(
      (box, at) => at > 0 && isBelow(box, boxes[at - 1]!, lineHeight),
    ))
      starts.push({ node: text, offset: firstLetterAt(bottom, text, range) })
    before = last
  }
  return starts
}

/**
 * Inserted outside the marks that begin with the text: otherwise an empty mark would remain, with the height of its
 * font.
 */
function beforeText(text: Text, paragraph: Element): Place {
  let node: Node = text
  while (!node.previousSibling && node.parentNode !== paragraph) node = node.parentNode!
  return {
    node: node.parentNode!,
    offset: [...node.parentNode!.childNodes].indexOf(node as ChildNode),
  }
}

/** A raised or a larger run on the same line reaches lower or stands lower, but not both. */
const isBelow = (box: DOMRect, before: DOMRect, lineHeight: number) =>
  box.bottom > before.bottom + 1 && box.top + box.bottom - before.top - before.bottom > lineHeight

/** Halves the text until the letter is found: a long paragraph has too many to measure each. */
function firstLetterAt(lineBottom: number, text: Text, range: Range): number {
  range.setStart(text, 0)
  let [from, to] = [0, text.length - 1]
  while (from < to) {
    const middle = (from + to) >> 1
    range.setEnd(text, middle + 1)
    if (range.getBoundingClientRect().bottom > lineBottom - 1) to = middle
    else from = middle + 1
  }
  return from
}

/** From the last line to the first, since a split leaves the places before it as they are. */
function splitAt(starts: readonly Place[], paragraph: Element, range: Range): DocumentFragment[] {
  return starts
    .toReversed()
    .map(({ node, offset }) => {
      range.setStart(node, offset)
      range.setEnd(paragraph, paragraph.childNodes.length)
      return range.extractContents()
    })
    .reverse()
}

function lineBlock(content: DocumentFragment, index: number, { length }: { length: number }) {
  const line = document.createElement('span')
  line.className = 'pag-set-line'
  line.append(content)
  const texts = textsIn(line).filter(({ data }) => data)
  const last = texts.at(-1)
  // other soft hyphens would be copied with the text
  if (last?.data.endsWith(SOFT_HYPHEN) && index < length - 1)
    last.data = `${last.data.slice(0, -1)}-`
  for (const text of texts)
    if (text.data.includes(SOFT_HYPHEN)) text.data = stripSoftHyphens(text.data)
  if (line.textContent.trim()) trimEnd(texts)
  return line
}

/** Removes the spaces at the end of a line, which would shift centred and justified text. */
function trimEnd(texts: readonly Text[]): void {
  for (const text of texts.toReversed()) {
    if (/ \n?$/.test(text.data)) text.data = text.data.replace(/ +(\n?)$/, '$1')
    if (text.data) return
  }
}

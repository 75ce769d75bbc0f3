/*
 * Turns the children of a body or a content control into blocks ready for reading: paragraphs
 * whose mark is deleted or hidden can take in what follows, and content controls give way to their
 * content. prepareBodyBlocks fills `reversed` from the last element to the first, and
 * prepareOpenEnded edits that same array in place, so the nearest following block stands at its
 * end. Some joins that aren't made leave a `reason` on the block. After a join, the section break
 * is that of the last joined paragraph, which is where sectionBreakOf looks.
 */
import type { Reason } from '../model'
import { child, descendants, onOff, type XmlElement } from '../package/xml'
import { wrappedContent } from './content-controls'
import { mergeFonts } from './properties'
import { resolveFont } from './runs'
import { paragraphStyleOf, type StyleSheet, styleChain } from './styles'

export type PreparedBlock = Readonly<{
  element: XmlElement
  /** Its index among the elements that were prepared. */
  index: number
  /** The paragraphs that follow across deleted or hidden marks, and the elements between them. */
  joined?: readonly XmlElement[]
  /**
   * Set on an empty paragraph with a hidden mark. It stays in the list, bookmarks and all, unless
   * an earlier paragraph reaches across it.
   */
  leftOut?: boolean
  reason?: Reason
}>

const BLOCKS = new Set(['w:p', 'w:tbl', 'w:sdt', 'w:customXml', 'w:sectPr'])
const SHOWN = new Set([
  'w:tab',
  'w:br',
  'w:drawing',
  'w:pict',
  'w:object',
  'w:sym',
  'm:oMath',
  'w:footnoteReference',
  'w:endnoteReference',
])

const markOf = (paragraph: XmlElement) => child(child(paragraph, 'w:pPr'), 'w:rPr')
const hasDeletedMark = (paragraph: XmlElement) =>
  Boolean(child(markOf(paragraph), 'w:del') ?? child(markOf(paragraph), 'w:moveFrom'))
const breakOf = (paragraph: XmlElement) => child(child(paragraph, 'w:pPr'), 'w:sectPr')

/** The properties of the section that a block ends, if it ends one. */
export const sectionBreakOf = ({ element, joined }: PreparedBlock) =>
  element.name === 'w:sectPr' ? element : breakOf(joined?.at(-1) ?? element)

/**
 * The mark's own properties go over those of the paragraph's style, so a mark that turns
 * `w:vanish` off stays visible in a hidden style.
 */
function hasHiddenMark(paragraph: XmlElement, styles: StyleSheet): boolean {
  const chain = styleChain(styles, paragraphStyleOf(child(paragraph, 'w:pPr'), styles))
  return resolveFont(markOf(paragraph), mergeFonts(chain), { styles }).hidden ?? false
}

function showsSomething(element: XmlElement): boolean {
  const { name, text, children } = element
  // Deleted and moved-away content doesn't count, nor does an element whose own properties hide
  // it, whatever it contains.
  if (['w:pPr', 'w:del', 'w:moveFrom'].includes(name) || onOff(child(element, 'w:rPr'), 'w:vanish'))
    return false
  return SHOWN.has(name) || (name === 'w:t' && text !== '') || children.some(showsSomething)
}

const bookmarksOf = ({ element, index }: PreparedBlock): PreparedBlock[] =>
  descendants(element, 'w:bookmarkStart').map(bookmark => ({ element: bookmark, index }))

/**
 * Joins paragraphs across deleted and hidden marks, and unwraps content controls. Walks from the
 * end, so that each paragraph's following block is already in its final form.
 */
export function prepareBodyBlocks(
  elements: readonly XmlElement[],
  styles: StyleSheet,
  nested = false,
): PreparedBlock[] {
  const reversed: PreparedBlock[] = []
  for (let index = elements.length - 1; index >= 0; index--) {
    const block = { element: elements[index]!, index }
    const isParagraph = block.element.name === 'w:p'
    const isOpenEnded =
      isParagraph && (hasDeletedMark(block.element) || hasHiddenMark(block.element, styles))
    reversed.push(...(isOpenEnded ? prepareOpenEnded(block, reversed, styles, nested) : [block]))
  }
  return reversed.reverse().flatMap(block => {
    // Unwrapping waits until the joins are done, because the edge of a control stops a join.
    // Blocks from inside take the index of the control.
    const content = wrappedContent(block.element)
    return content
      ? prepareBodyBlocks(content, styles, true).map(each => ({ ...each, index: block.index }))
      : [block]
  })
}

/** Takes what the paragraph joins out of `reversed`, and returns what stands in its place. */
function prepareOpenEnded(
  block: PreparedBlock,
  reversed: PreparedBlock[],
  styles: StyleSheet,
  nested: boolean,
): PreparedBlock[] {
  const isDeleted = hasDeletedMark(block.element)
  const isEmpty = !showsSomething(block.element)
  const findFollowing = () => reversed.findLastIndex(({ element }) => BLOCKS.has(element.name))
  if (isDeleted || !isEmpty) {
    // Left-out paragraphs can follow one another, so each gives way to its bookmarks until another
    // kind of block is nearest. The bookmarks are reversed because the array is.
    for (let at = findFollowing(); reversed[at]?.leftOut; at = findFollowing()) {
      reversed.splice(at, 1, ...bookmarksOf(reversed[at]!).reverse())
    }
  }
  const at = findFollowing()
  const following = reversed[at]?.element
  // When nothing follows, a nested paragraph stands at the end of its control, and any other at
  // the end of the body.
  if (following ? wrappedContent(following) : nested) {
    return [
      {
        ...block,
        reason: `a ${isDeleted ? 'deleted' : 'hidden'} paragraph mark at the edge of a content control`,
      },
    ]
  }
  if (!following || following.name === 'w:sectPr' || (!isDeleted && breakOf(block.element)))
    return [block]
  if (!isDeleted && isEmpty) return [{ ...block, leftOut: true }]
  if (following.name !== 'w:p') {
    // Only a deleted mark gets here with a section break, as a hidden one has returned above.
    if (!breakOf(block.element)) return [block]
    if (isEmpty) return bookmarksOf(block).reverse()
    return [
      {
        ...block,
        reason:
          "a deleted section break of a paragraph with text shown before something that isn't a paragraph",
      },
    ]
  }
  if (
    isDeleted &&
    !reversed[at]?.joined &&
    !showsSomething(following) &&
    hasHiddenMark(following, styles)
  ) {
    return [
      {
        ...block,
        reason:
          'a deleted paragraph mark before a paragraph with nothing shown and its mark hidden',
      },
    ]
  }
  // For A, a bookmark and B, `reversed` ends in B and the bookmark. The splice takes both and
  // turns them round, so A gets the bookmark, B and then whatever B had joined.
  const taken = reversed.splice(at).reverse()
  const joined = taken.flatMap(each => [each.element, ...(each.joined ?? [])])
  return [{ ...block, joined, reason: taken.at(-1)?.reason }]
}

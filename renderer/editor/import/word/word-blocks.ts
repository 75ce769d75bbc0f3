import {
  child,
  childValue,
  type MaybeElement,
  onOff,
  twips,
  type XmlElement,
} from '@word-layout/package/xml'
import { isDrawn, readBorder } from '@word-layout/read/borders'
import { wrappedContent } from '@word-layout/read/content-controls'
import { isLong } from '../long-line'
import { textOf, words, writePieces } from './pieces'
import { RefusedFileError } from './refused-file-error'
import type { Surroundings, WordContext } from './word-context'
import { contentsAround, type OpenField } from './word-fields'
import { type ListItem, readListItem } from './word-lists'
import { holdsDrawnLine } from './word-pictures'
import { readContent } from './word-runs'
import type { TextStyle } from './word-styles'
import { writeTable } from './word-tables'
import type { Block, Paragraph } from './write-blocks'

const RULE = '<hr>'
const MASTER_DOCUMENT =
  'Parts of this document are in other Word files. Put them into one file in your word processor first.'

const CONTENTS_TITLE = 'TOC Heading'
const CONTENTS_STYLE = /^toc ?\d$/i
const HEADING_STYLE = /^(?:heading ([1-6])|title)$/i
const QUOTATION_STYLE = /^(?:quote|intense quote|block text|quotations)$/i
/** Of further paragraphs of a list item. */
const FURTHER_STYLE = /^list continue(?: ([2-5]))?$/i

type StoredBlock = {
  readonly block: Block
  /** Whether it is a paragraph that shows nothing. */
  readonly isBlank?: boolean
  /** Whether it is a short line whose words are set apart. */
  readonly isProminent?: boolean
  /** Whether it is longer than any title. */
  readonly isLong?: boolean
  readonly beginsPage?: boolean
  readonly endsPage?: boolean
  readonly isContentsTitle?: boolean
  /** The table of contents in which it stands. */
  readonly contents?: Pick<OpenField, 'isEnded'>
}

/** Leaves out the table of contents: the program makes its own. */
export function readBlocks(elements: readonly XmlElement[], context: WordContext): Block[] {
  const content = withoutWrappers(elements)
  const stored = content.flatMap((element, at) => readBlock(element, context, content[at + 1]))
  // a file may lack the end of a field, and all of its text would be contents
  const isLine = (at: number) => stored[at]?.contents?.isEnded
  return joinParagraphs(
    findTitles(stored).map(({ block, isContentsTitle }, at) =>
      isLine(at) || (isContentsTitle && isLine(at + 1)) ? '' : block,
    ),
  )
}

/**
 * Many writers begin chapters with a new page and a bold or centred line, and use no headings. Such a line may also be
 * a motto or a letter's date, so it takes several of them, above text, on most pages that were begun by hand.
 */
function findTitles(stored: readonly StoredBlock[]): readonly StoredBlock[] {
  const headings = stored.filter(({ block }) => typeof block === 'object' && block.tag !== 'p')
  const pages: StoredBlock[][] = [[]]
  for (const each of stored) {
    if (each.beginsPage) pages.push([])
    if (!each.isBlank) pages.at(-1)!.push(each)
    if (each.endsPage) pages.push([])
  }
  const withText = pages.filter(lines => lines.some(({ isLong }) => isLong))
  const chapters = withText.filter(([first]) => first?.isProminent)
  // the title of the book, its parts and its thanks may be headings
  if (chapters.length < Math.max(headings.length + 1, 3, withText.length / 2)) return stored
  // the book's own title, a dedication and mottos stand before them; the title of a part, between them
  const firstLines = new Set(pages.slice(pages.indexOf(chapters[0]!)).map(([first]) => first))
  return stored.map(each => {
    const { block, isProminent } = each
    const isTitle = isProminent && firstLines.has(each) && typeof block === 'object'
    return isTitle ? { ...each, block: { ...block, tag: 'h1', side: undefined } } : each
  })
}

/** Bookmarks and the like stand for no text. */
const BORDER_MARK = /(?:Start|End|proofErr)$/

const withoutWrappers = (elements: readonly XmlElement[]): XmlElement[] =>
  elements.flatMap(each => {
    const wrapped = wrappedContent(each)
    if (wrapped) return withoutWrappers(wrapped)
    return BORDER_MARK.test(each.name) ? [] : [each]
  })

function joinParagraphs(blocks: readonly Block[]): Block[] {
  const joined: Block[] = []
  for (const next of blocks) {
    const last = joined.at(-1)
    if (typeof last === 'object' && typeof next === 'object' && last.joint !== undefined) {
      const { html, joint, dropCapLines } = last
      // whoever joined them may have typed the space
      const gap = /\s$/.test(html) || /^\s/.test(next.html) ? '' : joint
      joined.splice(-1, 1, { ...next, html: html + gap + next.html, dropCapLines })
    } else joined.push(next)
  }
  return joined
}

function readBlock(element: XmlElement, context: WordContext, next: MaybeElement): StoredBlock[] {
  switch (element.name) {
    case 'w:p':
      return readParagraph(element, context, next)
    case 'w:tbl':
      return [{ block: writeTable(element, context) }]
    case 'w:altChunk':
      throw new Error('Its text is a file of another format')
    case 'w:subDoc':
      throw new RefusedFileError(MASTER_DOCUMENT)
    default:
      return readStray(element, context)
  }
}

/** Formulas and tracked words may stand outside of paragraphs. */
const readStray = (element: XmlElement, context: WordContext) =>
  readParagraph({ name: 'w:p', attributes: {}, children: [element], text: '' }, context).filter(
    ({ block }) => typeof block === 'string' || block.html,
  )

function readParagraph(
  element: XmlElement,
  context: WordContext,
  next?: MaybeElement,
): StoredBlock[] {
  const properties = child(element, 'w:pPr')
  const style = context.readStyle(childValue(properties, 'w:pStyle'))
  const surroundings: Surroundings = { boxes: [], contents: contentsAround(context.openFields) }
  const place = { context, style, surroundings, marks: '' }
  const pieces = readContent(element, place).filter(({ field }) => !field?.isResult)
  const { boxes, isRule, hasOwnWords, contents } = surroundings
  // what stands between them would get behind the next one
  const goesOn = boxes.length === 0 && (isText(next) || pieces.length === 0)
  const joint = goesOn ? readJoint(properties) : undefined
  // one that goes on has the number of the next
  const item = joint ? undefined : readListItem(properties, style, context)
  const role = roleOf(style, item)
  const isHeading = role.tag !== 'p'
  const isWritten = item?.text && (isHeading || item.isSpeech)
  const number = isWritten ? writePieces(words(`${item.text} `)) : ''
  const text = textOf(pieces)
  const paragraph = {
    ...role,
    html: number + writePieces(pieces),
    side: isHeading || role.item ? undefined : sideOf(properties, style),
    ...joint,
    space: spaceOf(properties, style),
  }
  const hasRule =
    isRule ||
    (hasRuleBelow(properties) && !isHeading) ||
    (pieces.length + boxes.length === 0 && holdsDrawnLine(element))
  const isPlaceholder = pieces.length === 0 && !item && (hasRule || boxes.length > 0)
  return [
    {
      block: isPlaceholder ? '' : paragraph,
      isBlank: !number && pieces.every(({ text, html }) => !html && !text.trim()),
      isProminent:
        !role.item &&
        !role.isQuotation &&
        !isLong(text) &&
        /[\p{L}\p{N}]/u.test(text) &&
        (paragraph.side === 'center' ||
          pieces.every(({ text, marks }) => !text.trim() || marks.includes('<strong>'))),
      isLong: isLong(text),
      beginsPage:
        (onOff(properties, 'w:pageBreakBefore') ?? style.beginsPage) || /^\s*\f/.test(text),
      endsPage: child(properties, 'w:sectPr') !== undefined || /\f\s*$/.test(text),
      isContentsTitle: style.name === CONTENTS_TITLE,
      contents: CONTENTS_STYLE.test(style.name)
        ? { isEnded: true }
        : hasOwnWords
          ? undefined
          : contents,
    },
    ...[...boxes.flatMap(read => read()), ...(hasRule ? [RULE] : [])].map(block => ({ block })),
  ]
}

function spaceOf(properties: MaybeElement, style: TextStyle): Paragraph['space'] {
  const own = child(properties, 'w:spacing')
  return [twips(own, 'w:before') ?? style.spaceAbove, twips(own, 'w:after') ?? style.spaceBelow]
}

const isText = (element: MaybeElement) =>
  element !== undefined && element.name !== 'w:tbl' && element.name !== 'w:sectPr'

/** What its style and its list make of a paragraph. */
function roleOf({ name }: TextStyle, item?: ListItem): Omit<Paragraph, 'html'> {
  const heading = HEADING_STYLE.exec(name)
  if (heading) return { tag: `h${heading[1] ?? 1}` }
  const further = FURTHER_STYLE.exec(name)
  if (further) return { tag: 'p', furtherLevel: Number(further[1] ?? 1) - 1 }
  if (QUOTATION_STYLE.test(name)) return { tag: 'p', isQuotation: true }
  if (!item || item.isSilent || item.isSpeech || name === CONTENTS_TITLE) return { tag: 'p' }
  const isFurther = item.isFurther && (name === '' || name === 'Normal')
  return isFurther ? { tag: 'p', furtherLevel: item.level } : { tag: 'p', item }
}

/**
 * A paragraph goes on in the next one if a tracked change removes its mark. A drop cap is stored as a paragraph of its
 * own.
 */
function readJoint(properties: MaybeElement): Partial<Paragraph> | undefined {
  const { 'w:dropCap': dropCap, 'w:lines': lines = '' } =
    child(properties, 'w:framePr')?.attributes ?? {}
  if (dropCap === 'drop' || dropCap === 'margin')
    return { joint: '', dropCapLines: /^[2-5]$/.test(lines) ? lines : undefined }
  const mark = child(properties, 'w:rPr')
  return child(mark, 'w:del') || child(mark, 'w:moveFrom') ? { joint: ' ' } : undefined
}

/** In right-to-left paragraphs, "left" means right in Word. */
function sideOf(properties: MaybeElement, style: TextStyle): Paragraph['side'] {
  const written = childValue(properties, 'w:jc') ?? style.side ?? ''
  const isRightToLeft = onOff(properties, 'w:bidi') ?? style.rightToLeft ?? false
  if (written === 'center') return written
  if (!/^(?:left|start|right|end)$/.test(written)) return undefined
  return /^(?:left|start)$/.test(written) === isRightToLeft ? 'right' : 'left'
}

/** Whether a paragraph is only underlined, as Word does with a typed "---". A box is not. */
function hasRuleBelow(properties: MaybeElement): boolean {
  const borders = child(properties, 'w:pBdr')
  const isSideDrawn = (side: string) => isDrawn(readBorder(child(borders, `w:${side}`)))
  return isSideDrawn('bottom') && !['top', 'left', 'right'].some(isSideDrawn)
}

import { toFixedSpaces } from '@shared/content/fixed-spaces'
import { startsAtTheRight } from '@shared/typography/text-direction'
import { keepSceneBreaks } from '../blank-lines'
import { canonicalXml } from './canonical-xml'
import { withoutContents } from './word-contents'
import { showDiagrams } from './word-diagrams'
import { emphasisReader } from './word-emphasis'
import { FURTHER_STYLES, numberReader, restoreNumbers } from './word-numbers'
import { dropUnlistedIds, targetOf, withThoseOfText } from './word-relationships'
import { sideReader } from './word-sides'
import { nameOwnStyles } from './word-styles'
import { prepareWordXml, RULE_STYLE, restoreDropCaps } from './word-xml'

const MOST_UNPACKED_BYTES = 300 * 1024 * 1024
const NO_WORD_FILE =
  'This is not a .docx file, or it is damaged. Open it in your word processor, and save it as .docx.'

const MASTER_DOCUMENT =
  'Parts of this document are in other Word files. Put them into one file in your word processor first.'

/** On A4 and Letter paper, a line of text is some 600 pixels long. */
const WIDEST_PICTURE_PX = 570

const QUOTATION_STYLES = ['Quote', 'Intense Quote', 'Block Text', 'Quotations']

const FURTHER_ITEM_STYLE = /^List Continue/

/** Formatting that Mammoth ignores by default. */
const STYLE_MAP = [
  'u => u',
  'highlight => mark',
  "p[style-name='Title'] => h1:fresh",
  ...QUOTATION_STYLES.map(style => `p[style-name='${style}'] => blockquote > p:fresh`),
  ...['', ' 2', ' 3', ' 4', ' 5'].map(
    (level, at) =>
      `p[style-name='List Continue${level}'] => ${'ul|ol > li > '.repeat(at + 1)}p:fresh`,
  ),
  `p.${RULE_STYLE} => p.rule:fresh`,
  ...['left', 'center', 'right'].flatMap(side => [
    `p.Larkspine-${side} => p.${side}:fresh`,
    `p.Larkspine-${side}-quotation => blockquote > p.${side}:fresh`,
  ]),
]

type WordElement = {
  readonly type: string
  readonly children?: readonly WordElement[]
  readonly value?: string
  readonly alignment?: string | null
  readonly styleId?: string | null
  readonly styleName?: string | null
  readonly numbering?: unknown
}

type WordDocument = WordElement & {
  readonly notes: { readonly resolve: (reference: WordElement) => unknown }
}

const SIDES = new Map([
  ['center', 'center'],
  ['right', 'right'],
  ['end', 'right'],
])

/** Text is at the left by default; an image would be centred, so it needs the class. */
const PICTURE_SIDES = new Map([...SIDES, ['left', 'left'], ['start', 'left']])

/** Our own Word files have a line of dashes for a scene break without an ornament. */
const RULE_PARAGRAPH = /<p class="rule">-<\/p>|<p(?: class="center")?>─{50}<\/p>/g

/** Checkboxes of forms. The editor has checkboxes only in lists, so others become the characters that Word shows. */
const CHECKBOX = /<input type="checkbox"( checked="checked")? \/>/g

/** Of a line after a break, and of a paragraph that has one. */
const VERSE_INDENT =
  /(<br \/>(?:<\w[^<>]*>)*|<p(?: [^<>]*)?>(?:<\w[^<>]*>)*(?=[ \t]+[^ \t](?:(?!<\/p>).)*<br \/>))([ \t]+)/gs

const TEXT_PART = /^word\/((?:document\d*|footnotes|endnotes)\.xml)$/

/** Loaded on demand: both packages are large. */
export const loadWordReader = () => Promise.all([import('mammoth'), import('fflate')])

/** Returns the `src` under which the HTML names a picture. */
export type PictureNamer = (picture: Blob) => string

/** Pictures stay in the HTML as data, unless `namePicture` takes them. */
export async function wordToHtml(bytes: Uint8Array, namePicture?: PictureNamer): Promise<string> {
  const [{ default: mammoth }, zip] = await loadWordReader()
  const highlights = new Set<string>()
  const file = { arrayBuffer: repack(bytes, zip, highlights).buffer as ArrayBuffer }
  const convertImage = mammoth.images.imgElement(async image => ({
    ...readDescription(image),
    src: namePicture
      ? namePicture(new Blob([await image.readAsArrayBuffer()], { type: image.contentType }))
      : `data:${image.contentType};base64,${await image.readAsBase64String()}`,
  }))
  const { value } = await mammoth
    .convertToHtml(file, {
      styleMap: [
        ...Array.from(
          highlights,
          color => `highlight[color='${color}'] => mark[data-color='#${color}']`,
        ),
        ...STYLE_MAP,
      ],
      ignoreEmptyParagraphs: false,
      convertImage,
      transformDocument: (document: WordDocument) =>
        styleAlignment(withoutLostNotes(document, document.notes)),
    })
    .catch(refuse)
  const html = restoreDropCaps(restoreNumbers(value))
    .replace(RULE_PARAGRAPH, '<hr>')
    .replace(CHECKBOX, (_, checked) => (checked ? '☒' : '☐'))
    .replace(VERSE_INDENT, (_, start, blanks) =>
      // a single space is a typing mistake
      blanks === ' ' ? start : start + toFixedSpaces(blanks),
    )
    .replace(/<p class="(left|center|right)"/g, '<p align="$1"')
  return keepSceneBreaks(html)
}

/**
 * Reads the width and the side of a floating image, which `prepareWordXml` has put before its description. An image
 * nearly as wide as the text fills any column.
 */
function readDescription(picture: object) {
  // missing in Mammoth's types
  const { altText = '' } = picture as { readonly altText?: string }
  const [, width, side, alt] = /^(\d+)px(?:-(left|right|free))? (.*)$/s.exec(altText) ?? []
  if (!width) return {}
  return {
    alt: alt!,
    width: Number(width) < WIDEST_PICTURE_PX ? width : '100%',
    ...(side && { 'data-floating': '' }),
    ...(side && side !== 'free' && { 'data-alignment': side }),
  }
}

/**
 * Removes references to missing notes, on which Mammoth would fail.
 * @workaround mammoth 1.13.0
 */
function withoutLostNotes(element: WordElement, notes: WordDocument['notes']): WordElement {
  const { children } = element
  if (!children) return element
  const found = children.filter(child => child.type !== 'noteReference' || notes.resolve(child))
  return { ...element, children: found.map(child => withoutLostNotes(child, notes)) }
}

/**
 * Turns alignments into styles, since Mammoth maps only those. Paragraphs are not nested.
 * @workaround mammoth 1.13.0
 */
function styleAlignment(element: WordElement): WordElement {
  if (element.type === 'paragraph') return styleParagraph(element)
  const { children } = element
  return children
    ? { ...element, children: freeUnlisted(withoutContents(children)).map(styleAlignment) }
    : element
}

/** A further paragraph of a list item, but without an item before it, is an ordinary paragraph. */
function freeUnlisted(elements: readonly WordElement[]): readonly WordElement[] {
  let isAfterItem = false
  return elements.map(element => {
    const isFurther = FURTHER_ITEM_STYLE.test(element.styleName ?? '')
    isAfterItem = Boolean(element.numbering) || (isFurther && isAfterItem)
    return isFurther && !isAfterItem ? { ...element, styleName: null } : element
  })
}

const textOf = ({ value = '', children = [] }: WordElement): string =>
  value + children.map(textOf).join('')

const isPicture = ({ type, children }: WordElement): boolean =>
  type === 'image' || (children?.length === 1 && isPicture(children[0]!))

/** Headings and lists keep the style they have. */
function styleParagraph(paragraph: WordElement): WordElement {
  const { alignment, styleName, numbering } = paragraph
  const isAtLeft = alignment === 'left' && startsAtTheRight(textOf(paragraph))
  const side = isAtLeft
    ? alignment
    : (isPicture(paragraph) ? PICTURE_SIDES : SIDES).get(alignment ?? '')
  if (!side || numbering || /^(heading|title|list continue)/i.test(styleName ?? ''))
    return paragraph
  const isQuotation = QUOTATION_STYLES.includes(styleName ?? '')
  const styleId = `Larkspine-${side}${isQuotation ? '-quotation' : ''}`
  return { ...paragraph, styleId, styleName: null }
}

/**
 * Unpacks and repacks the file with a limit: a small file can unpack to more than there is memory, and state wrong
 * sizes. In the result, no part is larger than stated.
 */
function repack(
  bytes: Uint8Array,
  { strFromU8, strToU8, unzipSync, zipSync }: typeof import('fflate'),
  highlights: Set<string>,
): Uint8Array {
  let unpacked = 0
  const isWithinLimit = ({ originalSize }: { originalSize: number }) => {
    unpacked += originalSize
    return unpacked <= MOST_UNPACKED_BYTES
  }
  let parts: Record<string, Uint8Array>
  try {
    parts = unzipSync(bytes, { filter: isWithinLimit })
  } catch (error) {
    return refuse(error)
  }
  if (unpacked > MOST_UNPACKED_BYTES) throw new Error('This Word file is too large to import.')
  const textOf = (name: string) =>
    canonicalXml(strFromU8(parts[`word/${name}`] ?? new Uint8Array()))
  const styles = nameOwnStyles(textOf('styles.xml'))
  if (styles)
    parts['word/styles.xml'] = strToU8(
      styles.replace('</w:styles>', `${FURTHER_STYLES}</w:styles>`),
    )
  const readNumber = numberReader(textOf('numbering.xml'), styles)
  const readSides = sideReader(styles)
  const readEmphasis = emphasisReader(styles)
  for (const path of Object.keys(parts)) {
    const [, name] = TEXT_PART.exec(path) ?? []
    if (!name) continue
    const own = textOf(`_rels/${name}.rels`)
    const isOfNotes = name.endsWith('notes.xml')
    const relationships = isOfNotes ? withThoseOfText(own, textOf('_rels/document.xml.rels')) : own
    if (relationships !== own) parts[`word/_rels/${name}.rels`] = strToU8(relationships)
    const xml = dropUnlistedIds(textOf(name), relationships)
    if (xml.includes('<w:altChunk ')) refuse(new Error('Its text is a file of another format'))
    if (xml.includes('<w:subDoc ')) throw new Error(MASTER_DOCUMENT)
    const whole = showDiagrams(xml, id => textOf(targetOf(id, relationships)))
    parts[path] = strToU8(prepareWordXml(readEmphasis(readSides(whole)), readNumber, highlights))
  }
  return zipSync(parts, { level: 0 })
}

/** The messages of fflate and Mammoth are for developers. */
function refuse(cause: unknown): never {
  throw new Error(NO_WORD_FILE, { cause })
}

import { DIVIDER_PICTURE_NAME } from '@shared/content/divider'
import { styleContents } from './word-contents'
import { attributeOf } from './word-elements'
import { showEquationFields } from './word-equation-fields'
import { writeFormulas } from './word-formulas'
import type { ReadNumber } from './word-numbers'
import { showShapes } from './word-shapes'

/** The style of the paragraphs that `prepareWordXml` puts in the place of drawn rules. */
export const RULE_STYLE = 'LarkspineRule'

const RULE = `<w:p><w:pPr><w:pStyle w:val="${RULE_STYLE}"/></w:pPr><w:r><w:t>-</w:t></w:r></w:p>`
/** Word's own unit of length; a pixel is 1/96 of an inch. */
const EMUS_PER_PIXEL = 9525
/** The picture of an ornament, in our own Word files. */
const DIVIDER_PICTURE = new RegExp(
  `<w:drawing>(?:(?!</w:drawing>).)*? name="${DIVIDER_PICTURE_NAME}.*?</w:drawing>`,
  'gs',
)
const DRAWN_RULE = '<w:pict><v:rect o:hr="t"/></w:pict>'
const PARAGRAPH_END = '</w:p>'

/** Mammoth drops these elements with their content, or the space that they stand for. */
const UNKNOWN_TAG = /<\/?w:(fldSimple|dir|bdo|cr|ptab|shd)(?=[ />])(?:[^<>"]|"[^<"]*")*>/g
const KNOWN_TAGS: Readonly<Record<string, string>> = { cr: '<w:br/>', ptab: '<w:tab/>' }
/** Highlighted words without a colour, in our own Word files. */
const PLAIN_HIGHLIGHT = 'FFFF00'
const SIGN = /<w:sym [^<>]*>/g
/** The symbol fonts that Mammoth can map to Unicode. */
const SIGN_FONT = /^(?:Symbol|Webdings|Wingdings(?: [23])?)$/
/** Text in a symbol font, which some programs write with private-use characters. */
const TEXT_IN_SIGNS =
  /<w:rFonts [^<>]*?w:ascii="(Symbol|Webdings|Wingdings[^"]*)"(?:(?!<\/w:r>|<w:rFonts ).)*/gs
const READING_AID =
  /<w:ruby>.*?<w:rt>(.*?)<\/w:rt>.*?<w:rubyBase>(.*?)<\/w:rubyBase>.*?<\/w:ruby>/gs
/** Fields that show a part of their instruction, or the chosen one of their entries. */
const BUTTON = /<w:instrText[^<>]*>\s*(?:MACRO|GOTO)BUTTON\s+\S+\s+([^<]+)<\/w:instrText>/g
const CHOICE =
  /<w:ddList>(?:<w:result w:val="(\d+)"\/>)?(?:<w:default [^<>]*>)?(.*?)<\/w:ddList><\/w:ffData><\/w:fldChar>/gs
const RUN_START = '<w:r(?: [^<>]*)?>(?:<w:rPr>(?:(?!</w:rPr>).)*</w:rPr>)?'
/** The result of a field inside another field's instruction. */
const HIDDEN_RESULT = new RegExp(
  `<w:t[ >][^<]*</w:t>(?=</w:r>${RUN_START}<w:fldChar w:fldCharType="end"/></w:r>${RUN_START}<w:instrText)`,
  'gs',
)
/** Words drawn as a picture, as older versions of Word do it. */
const LETTERING = /<v:textpath [^<>]*string="([^"]+)"[^<>]*>/g
const PICTURE = /<wp:extent cx="(\d+)"([^<>]*>.*?<wp:docPr )([^<>]*?)(\/?>)/gs
/** Such a picture stands beside the text, not within its line. It may be at one side. */
const FLOATING_PICTURE =
  /(<wp:anchor[ >](?:(?!<wp:docPr |<\/wp:anchor>|<wp:align>(?:left|right)<).)*(?:<wp:align>(left|right)<(?:(?!<wp:docPr |<\/wp:anchor>).)*)?<wp:docPr [^<>]*?descr="\d+px)/gs
const HIDDEN_RUN =
  /(<w:r(?: [^<>]*)?><w:rPr>(?:(?!<\/w:rPr>|<w:rPrChange).)*<w:vanish(?: w:val="(?:1|true|on)")?\/>)(.*?)(?=<\/w:r>)/gs
const WORDS = /<w:t(?: [^<>]*)?>[^<]*<\/w:t>|<w:(?:br|tab)\/>/g
const BREAK_OF_PAGE_OR_COLUMN = /<w:br [^<>]*w:type="(?:page|column)"[^<>]*>/

/** Mammoth reads any `tblHeader` as a header row, whatever its value. */
const NO_TABLE_HEAD = /<w:tblHeader w:val="(?:false|0|off)"\/>/g
/** The mark of a paragraph that was deleted or moved away. */
const REMOVED_MARK = /<w:(del|moveFrom)(?: [^<>]*)?(?:\/>|><\/w:\1>)/g
const DELETED_MARK = '<w:del/>'
const DROP_CAP = 'LarkspineDropCap'
/** The paragraph's own properties: text boxes before them have others. */
const OWN_PROPERTIES = /(?<=<w:p(?: [^<>]*)?>)<w:pPr>.*?<\/w:pPr>/gs

/** With a deleted mark, Mammoth joins a paragraph to the next one. */
const JOIN_WITH_NEXT = `<w:pPr><w:rPr>${DELETED_MARK}</w:rPr></w:pPr>`
const BLANK = '<w:r><w:t xml:space="preserve"> </w:t></w:r>'

/**
 * Rewrites what Mammoth would drop, split or misplace: the text of fields and formulas, drawn lines, drop caps, which
 * Word stores as a paragraph of their own, and paragraphs joined by a tracked deletion. Adds the colours of
 * highlighted words to `highlights`.
 * @workaround mammoth 1.13.0
 */
export function prepareWordXml(
  xml: string,
  readNumber: ReadNumber,
  highlights: Set<string>,
): string {
  const paragraphs = rewriteTags(xml, highlights).split(PARAGRAPH_END)
  const pieces = styleContents(paragraphs).map(keepPagesApart)
  const rest = pieces.pop() ?? ''
  const close = (piece: string, at: number) =>
    closeParagraph(piece, pieces[at + 1] ?? rest, readNumber)
  return pieces.map(close).join('') + rest
}

/** Restores the drop caps of paragraphs that `prepareWordXml` has joined to their first letter. */
export const restoreDropCaps = (html: string) =>
  html
    .replace(
      new RegExp(`<p([^<>]*)><a id="${DROP_CAP}-([2-5])"></a>`, 'g'),
      '<p$1 data-drop-cap-lines="$2">',
    )
    .replace(new RegExp(`<a id="${DROP_CAP}-\\d"></a>`, 'g'), '')

function rewriteTags(xml: string, highlights: Set<string>): string {
  const known = showEquationFields(showShapes(xml))
    .replace(UNKNOWN_TAG, (tag, name) =>
      name === 'shd' ? readShading(tag, highlights) : (KNOWN_TAGS[name] ?? ''),
    )
    .replace(SIGN, writeSign)
    .replace(TEXT_IN_SIGNS, nameSigns)
    // Mammoth reads the text of rectangles
    .replace(/(<\/?v:)(?:arc|curve|line|oval|polyline)(?=[ >])/g, '$1rect')
    .replace(HIDDEN_RESULT, '')
    .replace(BUTTON, '<w:t xml:space="preserve">$1</w:t>')
    .replace(CHOICE, showChoice)
    .replace(LETTERING, '<w:p><w:r><w:t>$1</w:t></w:r></w:p>')
    .replace(REMOVED_MARK, DELETED_MARK)
    .replace(NO_TABLE_HEAD, '')
    .replace(DIVIDER_PICTURE, DRAWN_RULE)
    .replace(PICTURE, describeSize)
    .replace(FLOATING_PICTURE, (_, picture, side = 'free') => `${picture}-${side}`)
    .replace(HIDDEN_RUN, (_, start, content) => start + content.replace(WORDS, ''))
  const words = known.includes('<m:') ? writeFormulas(known) : known
  return words.includes('<w:ruby>')
    ? words.replace(READING_AID, '$2<w:t>(</w:t>$1<w:t>)</w:t>')
    : words
}

function writeSign(tag: string): string {
  const font = attributeOf(tag, 'font')
  const code = Number.parseInt(attributeOf(tag, 'char'), 16)
  if (SIGN_FONT.test(font)) return signOf(font, code)
  return code >= 0x20 ? `<w:t>&#${code};</w:t>` : ''
}

/** Some programs add 0xF000 to its code in the font. */
const signOf = (font: string, code: number) =>
  `<w:sym w:font="${font}" w:char="F0${(code % 256).toString(16).toUpperCase().padStart(2, '0')}"/>`

const nameSigns = (run: string, font: string) =>
  run.replace(
    /[\uF020-\uF0FF]/g,
    sign => `</w:t>${signOf(font, sign.charCodeAt(0))}<w:t xml:space="preserve">`,
  )

function showChoice(field: string, chosen: string | undefined, entries: string): string {
  const [, words = ''] = [...entries.matchAll(/ w:val="([^"]*)"/g)][Number(chosen ?? 0)] ?? []
  return `${field}<w:t>${words}</w:t>`
}

/**
 * Word has few highlight colours, so our own Word files use shading instead. A grey one is ignored: it is the
 * background of text copied from a web page.
 */
function readShading(tag: string, highlights: Set<string>): string {
  const fill = /w:fill="([\dA-F]{6})"/i.exec(tag)?.[1]?.toUpperCase()
  if (!fill || isGrey(fill)) return ''
  if (fill !== PLAIN_HIGHLIGHT) highlights.add(fill)
  return `<w:highlight w:val="${fill}"/>`
}

function isGrey(color: string): boolean {
  const channels = color.match(/../g)!.map(byte => Number.parseInt(byte, 16))
  return Math.max(...channels) - Math.min(...channels) < 24
}

/** Adds the size of an image to its description, since Mammoth only keeps that. */
function describeSize(_: string, emus: string, between: string, attributes: string, end: string) {
  const [description = ''] = ['descr', 'title']
    .map(name => new RegExp(`(?:^| )${name}="([^"]*)"`).exec(attributes)?.[1]?.trim())
    .filter(Boolean)
  const width = Math.round(Number(emus) / EMUS_PER_PIXEL)
  return `<wp:extent cx="${emus}"${between}descr="${width}px ${description}"${end}`
}

/** Mammoth would join the words before such a break to those after it. */
function keepPagesApart(piece: string): string {
  if (!piece.includes('<w:br ')) return piece
  const pages = piece.split(BREAK_OF_PAGE_OR_COLUMN)
  const hasWords = (xml: string) => /<w:t[ >]/.test(xml)
  return pages.reduce(
    (before, page) => before + (hasWords(before) && hasWords(page) ? '<w:br/>' : '') + page,
  )
}

/**
 * `piece` ends with the content of a paragraph, and `next` is what follows it. Before it may stand the start of one
 * that holds it in a text box: that one is joined to none, since its end is in another piece.
 */
function closeParagraph(piece: string, next: string, readNumber: ReadNumber): string {
  const start = Math.max(piece.lastIndexOf('<w:p>'), piece.lastIndexOf('<w:p '), 0)
  const outer = piece.slice(0, start).replace(OWN_PROPERTIES, own => own.replace(DELETED_MARK, ''))
  const paragraph = piece.slice(start)
  const properties = between(paragraph, '<w:pPr>', '</w:pPr>')
  if (/w:dropCap="(drop|margin)"/.test(properties)) {
    const lines = /w:lines="(\d)"/.exec(properties)?.[1] ?? 0
    const mark = `${JOIN_WITH_NEXT}<w:bookmarkStart w:name="${DROP_CAP}-${lines}"/>`
    return outer + paragraph.replace(properties, mark) + PARAGRAPH_END
  }
  if (properties.includes(DELETED_MARK)) {
    if (!startsWithParagraph(next)) {
      const kept = paragraph.replace(properties, properties.replace(DELETED_MARK, ''))
      return outer + kept + PARAGRAPH_END
    }
    return outer + paragraph + BLANK + PARAGRAPH_END
  }
  const isRule =
    paragraph.includes('o:hr="t"') || hasRuleBelow(properties) || isDrawnLine(paragraph)
  const numbered = (outer + paragraph).replace(OWN_PROPERTIES, own => {
    const number = readNumber(own)
    return number ? own.replace('<w:pPr>', () => number) : own
  })
  return numbered + PARAGRAPH_END + (isRule ? RULE : '')
}

/** Whether text can be joined to what follows. It would otherwise end up in the first cell of a table, or get lost. */
function startsWithParagraph(xml: string): boolean {
  const start = xml.search(/<w:p[ >]/)
  const isOfContents = xml.includes('<w:pStyle w:val="TOC')
  return start >= 0 && !isOfContents && !/<w:tbl>|<\/w:tc>/.test(xml.slice(0, start))
}

/** A drawn line: a shape without text beside it, at least an inch long and a few pixels high. */
const isDrawnLine = (paragraph: string) =>
  paragraph.includes('<wps:') &&
  /<wp:extent cx="\d{7,}" cy="\d{1,5}"/.test(paragraph) &&
  !/<w:t[ >]/.test(paragraph)

/** Whether a paragraph is only underlined, as Word does with a typed "---". A box or a heading is not. */
function hasRuleBelow(properties: string): boolean {
  const borders = between(properties, '<w:pBdr>', '</w:pBdr>')
  const isDrawn = (side: string) => {
    const border = between(borders, `<w:${side} `, '>')
    return border !== '' && !/w:val="(nil|none)"/.test(border)
  }
  const isHeading = /<w:pStyle w:val="(Heading\d|Title)"/.test(properties)
  return isDrawn('bottom') && !['top', 'left', 'right'].some(isDrawn) && !isHeading
}

/** Returns the text from the first `open` to the next `close`, both included; empty when either is missing. */
function between(text: string, open: string, close: string): string {
  const start = text.indexOf(open)
  const end = start < 0 ? -1 : text.indexOf(close, start)
  return end < 0 ? '' : text.slice(start, end + close.length)
}

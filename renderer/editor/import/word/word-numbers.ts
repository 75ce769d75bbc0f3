import { writeNumber } from '@word-layout/numbers/number-formats'
import { attributeOf, childValue, elements } from './word-elements'
import { styleReader } from './word-styles'

type Level = {
  readonly format: string
  readonly start: number
  /** "Chapter %1", for example. */
  readonly text: string
  /** Shows no number. */
  readonly isSilent: boolean
  /** A bullet without a sign: other programs store further paragraphs of an item so. */
  readonly isFurther: boolean
  /** All paragraphs of this style are numbered so. */
  readonly style?: string
}

type List = {
  readonly levels: readonly Level[]
  /** The last number of each level. Lists of one format count on, unless they restart. */
  readonly counts: number[]
  readonly restarts: Map<number, number>
}

/** By Word's name for a number format, the `type` of an `ol`. Others, such as "01.", become plain numbers. */
const LIST_TYPES = new Map([
  ['decimal', '1'],
  ['lowerLetter', 'a'],
  ['upperLetter', 'A'],
  ['lowerRoman', 'i'],
  ['upperRoman', 'I'],
])

const BOOKMARK = 'LarkspineNumber'
const FIRST_OF_LIST = new RegExp(`<ol><li><a id="${BOOKMARK}-(.)-(\\d+)[^"]*"></a>`, 'g')
const FIRST_OF_NEXT_LIST = new RegExp(`</li>(<li><a id="${BOOKMARK}-.-\\d+-anew"></a>)`, 'g')
const OTHERS = new RegExp(`<a id="${BOOKMARK}-[^"]*"></a>`, 'g')

/** Gets the properties of a paragraph, and returns what replaces their opening tag; empty for no change. */
export type ReadNumber = (properties: string) => string

const SILENT_LEVEL = /<w:numFmt w:val="none".*<w:lvlText w:val="(?:\s|%\d)*"/s
/** \uf020 is the space of the font Symbol. */
const BLANK_BULLET = /<w:numFmt w:val="bullet".*<w:lvlText w:val="[\s\uf020]*"/s

const PROPERTIES = '<w:pPr>'

/** Puts a paragraph in no list: Mammoth uses the first id in its properties, and no list has this one. */
const inNoList = (style = '') =>
  `${PROPERTIES}${style}<w:numPr><w:ilvl w:val="0"/><w:numId w:val="0"/></w:numPr>`

const FURTHER_STYLE = 'LarkspineFurther'

/** Word's styles for further paragraphs of a list item. */
export const FURTHER_STYLES = ['', ' 2', ' 3', ' 4', ' 5']
  .map(
    (level, at) =>
      `<w:style w:type="paragraph" w:styleId="${FURTHER_STYLE}${at}"><w:name w:val="List Continue${level}"/></w:style>`,
  )
  .join('')

/**
 * Mammoth keeps that a paragraph is numbered, but not its number or letter. This adds them to lists as bookmarks,
 * from which `restoreNumbers` sets the start and type of each list. It also separates adjacent lists, such as a list
 * and the notes after it, which Mammoth would merge. The numbers of headings become text: "Chapter 1" may be a
 * chapter's whole title.
 * @workaround mammoth 1.13.0
 */
export function numberReader(numberingXml: string, stylesXml: string): ReadNumber {
  const lists = readLists(numberingXml)
  const headings = elements(stylesXml, 'style')
    .filter(xml => /^heading \d$/i.test(childValue(xml, 'name') ?? ''))
    .map(xml => attributeOf(xml, 'styleId'))
  const styled = new Map(
    [...lists.values()].flatMap(list => list.levels.map(({ style }) => [style, list])),
  )
  const readStyles = styleReader(stylesXml)
  const isOrdinary = (style: string) => childValue(readStyles(style)[0] ?? '', 'name') === 'Normal'
  /** Custom styles share the numbering of the heading that they are based on, unless they set their own. */
  function numberedStyle(id: string): string | undefined {
    const style = readStyles(id).find(
      xml => styled.has(attributeOf(xml, 'styleId')) || childValue(xml, 'numId'),
    )
    return style && attributeOf(style, 'styleId')
  }
  const previous: string[] = []
  return properties => {
    // what follows are the properties before a tracked change
    const current = properties.split('<w:pPrChange')[0]!
    const style = childValue(current, 'pStyle')
    const numId = childValue(current, 'numId')
    const numbered = style && numberedStyle(style)
    const list = numId ? lists.get(numId) : numbered && styled.get(numbered)
    if (!list) return ''
    const ofStyle = list.levels.findIndex(level => level.style === numbered)
    const at = Number(childValue(current, 'ilvl') ?? Math.max(0, ofStyle))
    const level = list.levels[at]
    if (level?.isFurther && (!style || isOrdinary(style)))
      return inNoList(`<w:pStyle w:val="${FURTHER_STYLE}${Math.min(at, 4)}"/>`)
    if (!level || level.format === 'bullet') return ''
    const number = countOn(list, at, level)
    if (level.isSilent) return inNoList()
    if (style && headings.includes(style)) return headingNumber(list)
    const type = LIST_TYPES.get(level.format) ?? '1'
    const isAnew = previous[at] !== undefined && previous[at] !== `${type}-${number - 1}`
    previous.length = at
    previous[at] = `${type}-${number}`
    if (previous[at] === '1-1' && !isAnew) return ''
    return `<w:bookmarkStart w:name="${BOOKMARK}-${previous[at]}${isAnew ? '-anew' : ''}"/>${PROPERTIES}`
  }
}

export const restoreNumbers = (html: string) =>
  html
    .replace(FIRST_OF_NEXT_LIST, '</li></ol><ol>$1')
    .replace(
      FIRST_OF_LIST,
      (_, type, start) => `<ol${type === '1' ? '' : ` type="${type}"`} start="${start}"><li>`,
    )
    .replace(OTHERS, '')

function countOn({ counts, restarts }: List, at: number, { start }: Level): number {
  const number = restarts.get(at) ?? (counts[at] ?? start - 1) + 1
  restarts.delete(at)
  counts.length = at
  counts.push(number)
  return number
}

function headingNumber({ levels, counts }: List): string {
  const text = levels[counts.length - 1]!.text.replace(/%(\d)/g, (_, digit) => {
    const level = levels[digit - 1]
    return level ? writeNumber(counts[digit - 1] ?? level.start, level.format) : ''
  })
  return text && `<w:r><w:t xml:space="preserve">${text} </w:t></w:r>${PROPERTIES}`
}

function readLists(xml: string): ReadonlyMap<string, List> {
  const formats = new Map(
    elements(xml, 'abstractNum').map(format => {
      const levels = elements(format, 'lvl').map(readLevel)
      return [attributeOf(format, 'abstractNumId'), { levels, counts: [] }]
    }),
  )
  return new Map(
    elements(xml, 'num').flatMap(list => {
      const format = formats.get(childValue(list, 'abstractNumId') ?? '')
      return format ? [[attributeOf(list, 'numId'), { ...format, restarts: restartsOf(list) }]] : []
    }),
  )
}

const readLevel = (xml: string): Level => ({
  format: childValue(xml, 'numFmt') ?? 'decimal',
  start: Number(childValue(xml, 'start') ?? 1),
  text: childValue(xml, 'lvlText') ?? '',
  isSilent: SILENT_LEVEL.test(xml),
  isFurther: BLANK_BULLET.test(xml),
  style: childValue(xml, 'pStyle'),
})

const restartsOf = (list: string) =>
  new Map(
    elements(list, 'lvlOverride').flatMap(level => {
      const start = childValue(level, 'startOverride')
      return start ? [[Number(attributeOf(level, 'ilvl')), Number(start)]] : []
    }),
  )

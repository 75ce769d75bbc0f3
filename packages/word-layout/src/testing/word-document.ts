/*
 * Builds small Word packages in memory from XML strings and sends them through the reader or the
 * page estimator. The body helpers return strings that can be joined into one body, which
 * `wordPackage` surrounds with its parts and relationships. Both `read` and `layOut` start from
 * that package, and the last helpers reduce a layout to what a test compares.
 */
import { strToU8 } from 'fflate'
import { type EstimatorOptions, estimatePageNumbersWith } from '../estimate-page-numbers'
import { DEFAULT_MATH_FONT } from '../math/math-font'
import type { LayoutParagraph } from '../model'
import { type DocumentInput, gatherDocumentParts } from '../package/document-parts'
import { readDocument } from '../read/read-document'

/**
 * Small Word documents for tests. Every character is 10 points wide and every line 20 high; a page
 * holds ten lines of twenty characters, inside margins of 50.
 */
type Parts = Readonly<
  Partial<
    Record<
      'styles' | 'numbering' | 'footnotes' | 'endnotes' | 'header' | 'compatibility' | 'section',
      string
    >
  >
>

/**
 * Sizes are in twentieths of a point: 6000 is 300 points and 1000 is 50, which leaves 200 by 200,
 * or twenty characters by ten lines.
 */
export const section = (more = '') =>
  `<w:sectPr>${more}<w:pgSz w:w="6000" w:h="6000"/><w:pgMar w:top="1000" w:bottom="1000" w:left="1000" w:right="1000" w:header="400"/></w:sectPr>`

/**
 * The text goes in as raw XML, so `&` and `<` must arrive escaped. `preserve` keeps outer spaces,
 * such as the one that ends the text of `fill`.
 */
export const run = (text: string, properties = '') =>
  `<w:r><w:rPr>${properties}</w:rPr><w:t xml:space="preserve">${text}</w:t></w:r>`

/** `content` is text, or XML when it starts with "<". */
export const p = (content = '', properties = '') =>
  `<w:p><w:pPr>${properties}</w:pPr>${content.startsWith('<') ? content : run(content)}</w:p>`

/** Text that fills so many lines. */
export const fill = (lines: number) => run('aaaaaaaaa bbbbbbbbb '.repeat(lines))
export const bookmark = (name: string) => `<w:bookmarkStart w:name="${name}"/>`
/**
 * Single quotes around the attribute let an instruction hold double quotes.
 */
export const field = (instruction: string) =>
  `<w:fldSimple w:instr='${instruction}'>${run('?')}</w:fldSimple>`

export function wordPackage(body: string, parts: Parts = {}): DocumentInput {
  const defaults =
    '<w:docDefaults><w:pPrDefault><w:pPr><w:spacing w:line="400" w:lineRule="exact"/></w:pPr></w:pPrDefault></w:docDefaults>'
  // These two are taken out because each key left in `given` becomes a file and a relationship of
  // its own.
  const { compatibility = '15', section: last = section(), ...given } = parts
  // `styles` comes after the spread, so that a test's styles follow the defaults and do not
  // replace them.
  const related = {
    ...given,
    styles: defaults + (parts.styles ?? ''),
    settings: `<w:compat><w:compatSetting w:name="compatibilityMode" w:val="${compatibility}"/></w:compat>`,
  }
  // One key serves as id, type and file name, so the three cannot drift apart.
  const relationships = (types: readonly string[], folder = '') =>
    `<Relationships>${types.map(type => `<Relationship Id="${type}" Type="types/${type}" Target="${folder}${type}.xml"/>`).join('')}</Relationships>`
  const files = {
    '_rels/.rels': relationships(['officeDocument'], 'word/'),
    'word/officeDocument.xml': `<w:document><w:body>${body}${last}</w:body></w:document>`,
    'word/_rels/officeDocument.xml.rels': relationships(Object.keys(related)),
    ...Object.fromEntries(
      Object.entries(related).map(([type, xml]) => [`word/${type}.xml`, `<root>${xml}</root>`]),
    ),
  }
  return { parts: new Map(Object.entries(files).map(([path, xml]) => [path, strToU8(xml)])) }
}

export const read = (body: string, parts?: Parts) =>
  readDocument(gatherDocumentParts(wordPackage(body, parts)), DEFAULT_MATH_FONT)

/**
 * The cast checks nothing: use it for bodies that hold only paragraphs.
 */
export const readParagraphs = (body: string, parts?: Parts) =>
  read(body, parts).blocks.map(({ block }) => block as LayoutParagraph)

/**
 * Spreading the string counts code points, so an emoji of one surrogate pair is 10 wide, not 20.
 * `options` comes last and can replace the measure or `guess`.
 */
export const layOut = (body: string, parts?: Parts, options?: Partial<EstimatorOptions>) =>
  estimatePageNumbersWith({ measureWidth: text => 10 * [...text].length, guess: true, ...options })(
    wordPackage(body, parts),
  )

type Result = ReturnType<typeof layOut>

/**
 * `page` counts from 1; a page that does not exist gives an empty list.
 */
export const boxesOn = ({ pages }: Result, page: number) =>
  pages[page - 1]?.body.flatMap(({ content }) => content) ?? []
export const linesPerPage = (result: Result) =>
  result.pages.map((_, index) => boxesOn(result, index + 1).length)
export const guessesOf = ({ pages }: Result) => pages.flatMap(page => page.guesses ?? [])

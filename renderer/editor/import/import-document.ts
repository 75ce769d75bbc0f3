import { collapseWhitespace } from '@shared/content/collapse-whitespace'
import { countWordsInContent, richContentToPlainText } from '@shared/content/plain-text'
import { attributesOf, emptyParagraph, type RichContentNode } from '@shared/content/rich-content'
import { foldName } from '@shared/search/fold-name'
import { compareNames } from '@shared/utils/by-name'
import { type ReadFile, readFile, type SourceFormat } from './file-to-document'
import { isLong } from './long-line'
import { type Blocks, finishNotes, placeNotes, takeReferences } from './place-notes'

/** A file as it was read, still to be parted into documents. */
export type ImportedFile = {
  readonly name: string
  /** The name, unless it is that of the file. */
  readonly title?: string
  readonly description: RichContentNode
  readonly sourceFormat: SourceFormat
  readonly aliases?: readonly string[]
  readonly tags?: readonly string[]
  /** What the head of a chapter's file says. Books are printed without notes. */
  readonly note?: RichContentNode
  /** Whether parts of the file could not be read. */
  readonly isDamaged?: boolean
}

export type ImportedDocument = ImportedFile & { readonly wordCount: number }

export const importableFileAccept = () => '.docx, .md, .txt'

/** Plain text is read as Markdown, which says how it is meant. */
const ENDING = /\.(docx|md|markdown|txt)$/i

/**
 * By name: some systems put the last chosen or the dragged file first. With its ending, "Storm.docx" would come behind
 * "Storm 2.docx".
 */
export const selectImportableFiles = <Chosen extends { readonly path: string }>(
  files: readonly Chosen[],
): Chosen[] =>
  files
    .filter(({ path }) => ENDING.test(path))
    .sort((a, b) => compareNames(nameFromFile(a.path), nameFromFile(b.path)))

export async function importDocumentFile(file: File, isStory: boolean): Promise<ImportedFile> {
  if (!ENDING.test(file.name)) throw new Error(`Unsupported file type for ${file.name}`)
  const format = /\.docx$/i.test(file.name) ? 'docx' : 'markdown'
  const read = await readFile(file, format, { isStory })
  const isOfDay = isDay(nameFromFile(file.name))
  return nameDocument(isOfDay ? withTitleInText(read) : read, file.name, format, isStory)
}

/** A text of a diary is known by its day, which may stand only in the name of its file. */
const DATE = /^(?:\d{4}([-._])\d\d?\1\d\d?|\d\d?([-._])\d\d?\2\d{4})(?!\d)/

/** Whether a name is only a date, perhaps with the number of a second text. */
export const isDay = (name: string) => DATE.test(name) && !/\p{L}/u.test(name)

/** Makes the title of the front matter a heading, unless the text begins with it. */
function withTitleInText({ title, document, ...read }: ReadFile): ReadFile {
  const blocks = document.content ?? []
  if (!title || isTitleLine(blocks[0] ?? emptyParagraph, title)) return { ...read, document }
  const heading = { type: 'heading', attrs: { level: 1 }, content: [{ type: 'text', text: title }] }
  return { ...read, document: documentOf([heading, ...blocks]) }
}

/**
 * The name stands in the front matter, in the title of the text, or else is that of the file. If the text begins with
 * the name, that line leaves the text.
 */
function nameDocument(
  { document, title, facts, aliases, tags, isDamaged }: ReadFile,
  fileName: string,
  sourceFormat: SourceFormat,
  isStory: boolean,
): ImportedFile {
  const blocks = withoutLinkList(document.content ?? [])
  const first = readTitle(blocks[0] ?? emptyParagraph).name
  const name = title ?? nameFromFile(fileName)
  const isNamed = title !== undefined || (DATE.test(fileName) && !DATE.test(first))
  const isTitled =
    first !== '' &&
    (isTitleLine(blocks[0]!, name) ||
      (!isNamed && (isOnlyHeading(blocks) || (isStory && beginsWithTitle(blocks)))))
  const text = belowTitles(blocks, isTitled ? 1 : 0)
  const head = isStory ? [...listLine('aliases', aliases), ...facts] : facts
  const { document: description, note } = placeHead(head, text, isStory)
  const ownTitle = isTitled ? first : title
  return {
    name: ownTitle ?? name,
    ...(ownTitle && { title: ownTitle }),
    description,
    sourceFormat,
    ...(aliases.length > 0 && !isStory && { aliases }),
    ...(tags.length > 0 && { tags }),
    ...(note && { note }),
    ...(isDamaged && { isDamaged }),
  }
}

/** What the head of a file says stands above a text about the world, and in a note of a chapter. */
const placeHead = (head: Blocks, text: Blocks, isStory: boolean) => ({
  document: documentOf(isStory ? text : [...head, ...text]),
  note: isStory && head.length > 0 ? documentOf(head) : undefined,
})

/** The text below so many titles. Blank lines below them are only spacing. */
function belowTitles(blocks: Blocks, count: number): Blocks {
  const title = blocks[count - 1]
  if (!title) return blocks
  const start = blocks.findIndex((block, at) => at >= count && !isEmptyParagraph(block))
  return behind(readTitle(title).references, start < 0 ? [] : blocks.slice(start))
}

const isHeading1 = (block: RichContentNode) => isHeadingOf([1], block)

const isOnlyHeading = ([first, ...rest]: Blocks) =>
  isHeadingOf([1], first) && !rest.some(isHeading1)

/** As in a Word file of a whole novel: a short line that is only bold or centred, above text. */
const beginsWithTitle = ([first, ...text]: Blocks) =>
  first?.type === 'paragraph' &&
  isProminent(first) &&
  !isLong(textOf(first)) &&
  text.some(block => isLong(textOf(block)))

/** Whether a line looks like a title, and says this name. */
const isTitleLine = (block: RichContentNode, name: string) =>
  isProminent(block) && lettersOf(readTitle(block).name) === lettersOf(name)

const isProminent = (block: RichContentNode) =>
  lettersOf(textOf(block)) !== '' &&
  (block.type === 'heading' || attributesOf(block).textAlign === 'center' || isBold(block))

const isBold = ({ type, content = [] }: RichContentNode) =>
  type === 'paragraph' &&
  content.every(({ text, marks }) => !text?.trim() || marks?.some(({ type }) => type === 'bold'))

/** File names lack the signs of a title, such as its colon. */
const lettersOf = (name: string) => foldName(name).replace(/[^\p{L}\p{N}]+/gu, '')

/**
 * The text of a file that takes the place of an existing one, which keeps its own title. `otherTitle` is one that the
 * text does not have now.
 */
export function readReplacement(
  { document, title, facts, aliases, tags }: ReadFile,
  present: RichContentNode,
  isStory: boolean,
) {
  const [heading = emptyParagraph, ...text] = present.content ?? []
  const blocks = withoutConceptFacts(withoutLinkList(document.content ?? []))
  const name = textOf(heading)
  const count = countTitles(blocks, text, name, isStory)
  const titles = [title, ...blocks.slice(0, count).map(block => readTitle(block).name)]
  const head = [...listLine('aliases', aliases), ...listLine('tags', tags), ...facts]
  return {
    ...placeHead(head, belowTitles(blocks, count), isStory),
    otherTitle: titles.find(each => each && lettersOf(each) !== lettersOf(name)),
  }
}

/**
 * An exported text begins with the title that it had, in a manuscript perhaps below that of the book: it has so many
 * headings more. Those below its own title are subtitles and sections.
 */
function countTitles(blocks: Blocks, text: Blocks, name: string, isStory: boolean): number {
  const isHeading = (block: RichContentNode) => isHeadingOf(isStory ? [1, 2] : [1], block)
  const added = blocks.filter(isHeading).length - text.filter(isHeading).length
  const isExported =
    added > 0 && blocks.slice(0, added).every(isHeading) && !text.every(isEmptyParagraph)
  const first = blocks.slice(0, isExported ? added : 1)
  const own = first.findLastIndex(block => isTitleLine(block, name))
  if (own >= 0) return own + 1
  return isExported ? 1 : 0
}

const LINK = /^(?:- )?(?:Links to|Referenced by) [a-z]+: /

/** A readable copy lists above its text what leads there and away. That is no part of the text. */
function withoutLinkList(blocks: Blocks): Blocks {
  const start = blocks.findIndex(block => isHeadingOf([2], block) && textOf(block) === 'References')
  const below = start < 0 ? [] : blocks.slice(start + 1)
  const isLinks = (block: RichContentNode) =>
    (block.type === 'bulletList' ? (block.content ?? []) : [block]).every(line =>
      LINK.test(textOf(line)),
    )
  const end = below.findIndex(block => !isLinks(block))
  const count = end < 0 ? below.length : end
  return count > 0 ? blocks.toSpliced(start, count + 1) : blocks
}

const CONCEPT_FACTS = /^Type: .*\n(?:Words: .*\n)?(?:Updated: .*\n)?Description$/
const RELATIONSHIP = /^No relationships$| \((?:Outgoing|Incoming) \| /

/** An exported concept stands between its facts and its relationships, which have places of their own here. */
function withoutConceptFacts(blocks: Blocks): Blocks {
  const start = blocks.findIndex(isHeading1)
  if (!CONCEPT_FACTS.test(blocks.slice(0, start).map(textOf).join('\n'))) return blocks
  const end = blocks.findLastIndex(block => textOf(block) === 'Relationships')
  const items = blocks[end + 1]?.content ?? []
  // a remark at the end of the file is one more item
  const isOurs = end > start && items.every(item => RELATIONSHIP.test(textOf(item)))
  return isOurs ? [...blocks.slice(start, end), ...blocks.slice(end + 2)] : blocks.slice(start)
}

const listLine = (name: string, values: readonly string[]): Blocks =>
  values.length === 0
    ? []
    : [{ type: 'paragraph', content: [{ type: 'text', text: `${name}: ${values.join(', ')}` }] }]

/**
 * Makes one document of each part that begins with a heading of these levels; a text without one stays whole. What
 * stands before the first one keeps the name of the whole, also if that is all there is.
 */
export function splitImportedDocument(
  imported: ImportedFile,
  levels: readonly number[],
): readonly ImportedDocument[] {
  const { title, aliases, tags, note, ...source } = imported
  const isBorder = (block: RichContentNode) => isHeadingOf(levels, block)
  const pieces: ImportedFile[] = []
  let name = imported.name
  let references: Blocks = []
  let isKept = false
  let blocks: RichContentNode[] = []
  const endPiece = () => {
    const content = behind(references, blocks)
    if (!isKept && content.every(isEmptyParagraph)) return
    pieces.push({
      ...source,
      ...(pieces.length === 0 && { aliases, tags, note }),
      name: collapseWhitespace(name || `${imported.name} ${pieces.length + 1}`),
      description: documentOf(content),
    })
  }
  for (const block of placeNotes(cutAt(imported.description.content ?? [], isBorder)).flat()) {
    if (!isBorder(block)) {
      blocks.push(block)
      continue
    }
    endPiece()
    ;({ name, references } = readTitle(block))
    isKept = name !== ''
    blocks = []
  }
  endPiece()
  const entries = pieces.length > 1 ? pieces : [imported]
  return entries.map(entry => ({
    ...entry,
    description: finishNotes(entry.description),
    wordCount: countWordsInContent(entry.description),
  }))
}

function cutAt(blocks: Blocks, isBorder: (block: RichContentNode) => boolean): readonly Blocks[] {
  const starts = [...blocks.keys()].filter(at => at === 0 || isBorder(blocks[at]!))
  return starts.map((start, index) => blocks.slice(start, starts[index + 1]))
}

export const holdsOnlyTitle = ({ description }: ImportedDocument) =>
  (description.content ?? []).every(isEmptyParagraph)

const isHeadingOf = (levels: readonly number[], block?: RichContentNode) =>
  block?.type === 'heading' && levels.some(level => level === block.attrs?.level)

/** Moves references to notes from the name into the text, since names are also shown without notes. */
function readTitle(heading: RichContentNode) {
  const { words, references } = takeReferences(heading.content ?? [])
  return { name: textOf({ ...heading, content: words }), references }
}

function behind(references: Blocks, blocks: Blocks): Blocks {
  if (references.length === 0) return blocks
  const [first, ...rest] = blocks
  if (first?.type !== 'paragraph') return [{ ...emptyParagraph, content: references }, ...blocks]
  const words = first.content ?? []
  // a drop cap is the letter that the paragraph begins with
  const content = first.attrs?.dropCapLines ? [...words, ...references] : [...references, ...words]
  return [{ ...first, content }, ...rest]
}

const documentOf = (blocks: readonly RichContentNode[]): RichContentNode => ({
  type: 'doc',
  content: blocks.length > 0 ? blocks : [emptyParagraph],
})

const textOf = (block: RichContentNode) =>
  collapseWhitespace(
    richContentToPlainText(block, 'asWritten', { blockSeparator: ' ', keepTitle: true }),
  )

const isEmptyParagraph = (block: RichContentNode) =>
  block.type === 'paragraph' && textOf(block) === ''

/** Only underscores stand for spaces: "T-shirt" and "1887-1890" are names as they are. */
const nameFromFile = (fileName: string) =>
  // Macs name files with the accents behind their letters
  collapseWhitespace(fileName.replace(ENDING, '').replaceAll('_', ' ')).normalize() ||
  'Imported document'

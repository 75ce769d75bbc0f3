import { collapseWhitespace } from '@shared/content/collapse-whitespace'
import { countWordsInContent, richContentToPlainText } from '@shared/content/plain-text'
import { attributesOf, emptyParagraph, type RichContentNode } from '@shared/content/rich-content'
import { fileToDocument, type SourceFormat } from './file-to-document'
import { type Blocks, finishNotes, placeNotes, takeReferences } from './place-notes'

export type ImportedDocument = {
  readonly name: string
  readonly description: RichContentNode
  readonly wordCount: number
  readonly sourceFormat: SourceFormat
  readonly titleHeadingLevel?: number
}

/** A longer first paragraph is text, not a title. */
const LONGEST_UNMARKED_TITLE = 100

export const importableFileAccept = () => '.docx, .md'

export const isImportableFile = ({ name }: Pick<File, 'name'>) =>
  /\.(docx|md|markdown)$/i.test(name)

export async function importDocumentFile(file: File): Promise<ImportedDocument> {
  if (!isImportableFile(file)) throw new Error(`Unsupported file type for ${file.name}`)
  const format = /\.docx$/i.test(file.name) ? 'docx' : 'markdown'
  return nameDocument(await fileToDocument(file, format), file.name, format)
}

/** A document that opens with a heading is named after it; the heading then leaves the text. */
function nameDocument(
  document: RichContentNode,
  fileName: string,
  sourceFormat: SourceFormat,
): ImportedDocument {
  const [first = emptyParagraph, ...rest] = document.content ?? []
  const { name: title, references } = readTitle(first)
  const isTitled = first.type === 'heading' && title !== ''
  const description = isTitled ? documentOf(behind(references, rest)) : document
  const level = isTitled ? attributesOf(first).level : undefined
  const isName = title !== '' && (isTitled || title.length <= LONGEST_UNMARKED_TITLE)
  return {
    name: isName ? title : nameFromFile(fileName),
    description,
    wordCount: countWordsInContent(description),
    sourceFormat,
    ...(typeof level === 'number' && { titleHeadingLevel: level }),
  }
}

/** An exported text begins with its title, which is no part of the text that it comes back to. */
export function withoutTitle(document: RichContentNode, title: string): RichContentNode {
  const [first = emptyParagraph, ...rest] = document.content ?? []
  const { name, references } = readTitle(first)
  const isTitle = first.type === 'heading' && name === collapseWhitespace(title)
  return isTitle ? documentOf(behind(references, rest)) : document
}

/**
 * Makes one document of each part that begins with a heading of these levels; a text without one stays whole. A part
 * that only contains chapters becomes a document without text.
 */
export function splitImportedDocument(
  imported: ImportedDocument,
  levels: readonly number[],
): readonly ImportedDocument[] {
  const { titleHeadingLevel: titleLevel, ...source } = imported
  const isBorder = (block: RichContentNode) => isHeadingOf(levels, block)
  const content = imported.description.content ?? []
  const pieces: ImportedDocument[] = []
  let name = titleLevel ? imported.name : ''
  let references: Blocks = []
  let isKept = titleLevel !== undefined && isPartTitle(titleLevel, levels, content)
  let blocks: RichContentNode[] = []
  const endPiece = () => {
    const content = behind(references, blocks)
    if (!isKept && content.every(isEmptyParagraph)) return
    const description = documentOf(content)
    pieces.push({
      ...source,
      name: collapseWhitespace(name || `${imported.name} ${pieces.length + 1}`),
      description,
      wordCount: countWordsInContent(description),
    })
  }
  for (const block of placeNotes(content, isBorder)) {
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
  return entries.map(entry => ({ ...entry, description: finishNotes(entry.description) }))
}

export const holdsOnlyTitle = ({ description }: ImportedDocument) =>
  (description.content ?? []).every(isEmptyParagraph)

/** The book's own title is the only one of its level. */
const isPartTitle = (
  level: number,
  levels: readonly number[],
  content: readonly RichContentNode[],
) => levels.includes(level) || content.some(block => isHeadingOf([level], block))

const isHeadingOf = (levels: readonly number[], { type, attrs }: RichContentNode) =>
  type === 'heading' && levels.some(level => level === attrs?.level)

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
  collapseWhitespace(richContentToPlainText(block, 'asWritten', { blockSeparator: ' ' }))

const isEmptyParagraph = (block: RichContentNode) =>
  block.type === 'paragraph' && textOf(block) === ''

function nameFromFile(fileName: string): string {
  const stem = fileName.replace(/\.(docx|md|markdown)$/i, '').replace(/[_-]+/g, ' ')
  return collapseWhitespace(stem) || 'Imported document'
}

import {
  type DocumentInput,
  readPart,
  relatedPath,
  relationshipsOf,
} from '@word-layout/package/document-parts'
import { child } from '@word-layout/package/xml'
import { readNumbering } from '@word-layout/read/numbering'
import { readStyleSheet } from '@word-layout/read/styles'
import { strFromU8, unzipSync } from 'fflate'
import { RefusedFileError } from './refused-file-error'
import { readBlocks } from './word-blocks'
import type { WordContext } from './word-context'
import { withLinkedLists } from './word-lists'
import { styleReader } from './word-styles'
import { writeBlocks } from './write-blocks'

const MOST_UNPACKED_BYTES = 300 * 1024 * 1024
const NO_WORD_FILE =
  'This is not a readable .docx file. Open it in your word processor, and save it as .docx without a password.'

/** Returns the `src` under which the HTML names a picture. */
export type PictureNamer = (picture: Blob) => string

/** Of pictures whose type has another name than the end of their file name. */
const IMAGE_TYPES: Readonly<Partial<Record<string, string>>> = {
  jpg: 'jpeg',
  tif: 'tiff',
  svg: 'svg+xml',
  emf: 'x-emf',
  wmf: 'x-wmf',
}

export type WordText = {
  readonly html: string
  /** Whether notes, lists or formatting may be missing. */
  readonly isDamaged: boolean
}

/** Pictures stay in the HTML as data, unless `namePicture` takes them. */
export async function wordToHtml(
  bytes: Uint8Array,
  isStory: boolean,
  namePicture?: PictureNamer,
): Promise<WordText> {
  try {
    const file = unpack(bytes)
    const write = (readable: DocumentInput) => writeDocument(readable, isStory, namePicture)
    try {
      return { html: write(file), isDamaged: false }
    } catch (error) {
      if (error instanceof RefusedFileError) throw error
      return { html: write(withoutDamagedParts(file)), isDamaged: true }
    }
  } catch (cause) {
    // the other messages are for developers
    throw cause instanceof RefusedFileError ? cause : new Error(NO_WORD_FILE, { cause })
  }
}

/** The text can do without its styles, its lists or its notes. */
function withoutDamagedParts(file: DocumentInput): DocumentInput {
  const isReadable = (path: string) => {
    try {
      return !/\.(?:xml|rels)$/.test(path) || readPart(file, path) !== undefined
    } catch {
      return false
    }
  }
  return { parts: new Map([...file.parts].filter(([path]) => isReadable(path))) }
}

/** A small file can unpack to more than there is memory. No part gets larger than the file states. */
function unpack(bytes: Uint8Array): DocumentInput {
  let unpacked = 0
  const isWithinLimit = ({ originalSize }: { originalSize: number }) => {
    unpacked += originalSize
    return unpacked <= MOST_UNPACKED_BYTES
  }
  const parts = unzipSync(bytes, { filter: isWithinLimit })
  if (unpacked > MOST_UNPACKED_BYTES)
    throw new RefusedFileError('This Word file is too large to import.')
  return { parts: new Map(Object.entries(parts)) }
}

function writeDocument(file: DocumentInput, isStory: boolean, namePicture?: PictureNamer): string {
  const mainPath = relatedPath(file, '', 'officeDocument') ?? 'word/document.xml'
  const read = (type: string) =>
    readStory(file, relatedPath(file, mainPath, type) ?? `word/${type}.xml`)
  const document = readStory(file, mainPath)
  const body = child(document.root, 'w:body')
  if (!body) throw new Error('The file has no document in it')
  const sheet = readStyleSheet(read('styles').root, undefined)
  const lists = readNumbering(read('numbering').root, sheet)
  const stories = { footnote: read('footnotes'), endnote: read('endnotes') }
  const notes: { readonly id: string; readonly write: () => string }[] = []
  const context: WordContext = {
    file,
    readStyle: styleReader(withLinkedLists(sheet, lists)),
    lists,
    counters: new Map(),
    isStory,
    openFields: [],
    relationships: document.relationships,
    addNote: ({ name, attributes }) => {
      const kind = name === 'w:footnoteReference' ? 'footnote' : 'endnote'
      const { root, relationships } = stories[kind]
      const note = root?.children.find(each => each.attributes['w:id'] === attributes['w:id'])
      if (!note) return undefined
      const id = `${kind}-${attributes['w:id']}`
      // Pandoc lists the pictures of notes only among those of the text
      const inNote = {
        ...context,
        openFields: [],
        relationships: new Map([...document.relationships, ...relationships]),
      }
      notes.push({ id, write: () => writeBlocks(readBlocks(note.children, inNote)) })
      return `<sup><a href="#${id}" data-note>[${notes.length}]</a></sup>`
    },
    writePicture: path => writePicture(file, path, namePicture),
    readBlocks,
  }
  const text = writeBlocks(readBlocks(body.children, context))
  let items = ''
  // notes may refer to further ones
  for (const { id, write } of notes) items += `<li id="${id}">${write()}</li>`
  return items ? `${text}<ol>${items}</ol>` : text
}

/** A part that holds text, and what it refers to. */
const readStory = (file: DocumentInput, path: string) => ({
  root: readPart(file, path, element => [element]),
  relationships: new Map(relationshipsOf(file, path).map(each => [each.id, each])),
})

function writePicture(file: DocumentInput, path: string, namePicture?: PictureNamer) {
  const bytes = file.parts.get(path)
  if (!bytes) return undefined
  const ending = path.slice(path.lastIndexOf('.') + 1).toLowerCase()
  const type = `image/${IMAGE_TYPES[ending] ?? ending}`
  return namePicture
    ? namePicture(new Blob([bytes as BlobPart], { type }))
    : `data:${type};base64,${btoa(strFromU8(bytes, true))}`
}

import type { RichContentNode } from '@shared/content/rich-content'
import { htmlToDocument } from './html-to-document'
import { type FrontMatter, noFrontMatter } from './markdown/front-matter'
import { type Blocks, continueNoteNumbers } from './place-notes'
import { convertWordFile } from './word/convert-word-file'

export type SourceFormat = 'markdown' | 'docx'

export type ReadFile = Omit<FrontMatter, 'facts'> & {
  readonly facts: Blocks
  readonly document: RichContentNode
  /** Whether parts of the file could not be read. */
  readonly isDamaged?: boolean
}

/** Parses a whole file. The parser of a format is loaded with the first file of it. */
export async function readFile(file: Blob, format: SourceFormat): Promise<ReadFile> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  if (format === 'docx') {
    const { html, isDamaged } = await convertWordFile(bytes)
    const document = continueNoteNumbers(htmlToDocument(html, { hasGaps: true }))
    return { ...noFrontMatter, facts: [], document, isDamaged }
  }
  const text = decodeText(bytes)
  if (text.includes('\0')) throw new Error('This file holds no text.')
  const { readMarkdown } = await import('./markdown/markdown-to-document')
  try {
    return readMarkdown(text)
  } catch (cause) {
    // On deep nesting the call stack overflows, and Marked's message asks for a bug report
    throw new Error('This file is too large, or nested too deeply.', { cause })
  }
}

const LINE_FEED = 10
const CARRIAGE_RETURN = 13

/** Old files may not be UTF-8; decoded as that, they would lose all accents and quotation marks. */
function decodeText(bytes: Uint8Array): string {
  const [first, second] = bytes
  // in UTF-16, every second byte of English text is 0
  if ((first === 0xff && second === 0xfe) || second === 0)
    return new TextDecoder('utf-16le').decode(bytes)
  if ((first === 0xfe && second === 0xff) || first === 0)
    return new TextDecoder('utf-16be').decode(bytes)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    // only old Macs ended their lines with a carriage return alone
    const isOfOldMac = bytes.includes(CARRIAGE_RETURN) && !bytes.includes(LINE_FEED)
    return new TextDecoder(isOfOldMac ? 'macintosh' : 'windows-1252').decode(bytes)
  }
}

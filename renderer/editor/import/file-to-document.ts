import type { RichContentNode } from '@shared/content/rich-content'
import { decodeText } from './decode-text'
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
export async function readFile(
  file: Blob,
  format: SourceFormat,
  options: { readonly isStory: boolean; readonly isSpacingKept?: boolean },
): Promise<ReadFile> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  if (format === 'docx') {
    const { html, isDamaged } = await convertWordFile(bytes, options.isStory)
    const document = continueNoteNumbers(htmlToDocument(html, options))
    return { ...noFrontMatter, facts: [], document, isDamaged }
  }
  const text = decodeText(bytes)
  if (text.includes('\0')) throw new Error('This file holds no text.')
  const { readMarkdown } = await import('./markdown/markdown-to-document')
  try {
    return readMarkdown(text, options.isStory)
  } catch (cause) {
    // On deep nesting the call stack overflows, and Marked's message asks for a bug report
    throw new Error('This file is too large, or nested too deeply.', { cause })
  }
}

import type { RichContentNode } from '@shared/content/rich-content'
import { htmlToDocument } from './html-to-document'
import { withoutWrittenContents } from './markdown/written-contents'
import { convertWordFile } from './word/convert-word-file'

export type SourceFormat = 'markdown' | 'docx'

/** Parses a whole file. The parser of a format is loaded with the first file of it. */
export async function fileToDocument(file: Blob, format: SourceFormat): Promise<RichContentNode> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  if (format === 'docx') return htmlToDocument(await convertWordFile(bytes), { hasGaps: true })
  const text = decodeText(bytes)
  if (text.includes('\0')) throw new Error('This file holds no text.')
  const { markdownToDocument } = await import('./markdown/markdown-to-document')
  try {
    return withoutWrittenContents(markdownToDocument(text))
  } catch (cause) {
    // On deep nesting the call stack overflows, and Marked's message asks for a bug report
    throw new Error('This file is too large, or nested too deeply.', { cause })
  }
}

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
    return new TextDecoder('windows-1252').decode(bytes)
  }
}

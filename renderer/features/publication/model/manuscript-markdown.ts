/*
 * Writes the merged document as Markdown in three pieces, before, within and after the table of
 * contents, so that only the middle one is put between marks.
 */
import { markContents } from '@shared/content/markdown/marked-contents'
import { richContentToMarkdown } from '@shared/content/markdown/rich-content-to-markdown'
import type { RichContentNode } from '@shared/content/rich-content'
import { markStoredPictures } from '../assets/stored-pictures'
import type { ManuscriptExportModel } from './export-model'
import { textBlock } from './merged-document'

/** A book as Markdown. Its table of contents is marked, so that the import can tell it from a chapter. */
export function buildManuscriptMarkdown({ title, document }: ManuscriptExportModel): string {
  const blocks = [textBlock('heading', title, { level: 1 }), ...(document.content ?? [])]
  // Without contents this is 0: the first two pieces are empty and the whole book is in the third.
  const end = blocks.findLastIndex(({ attrs }) => attrs?.manuscriptEntryKind === 'toc') + 1
  // Goes back from the last row to the nearest block that isn't part of the contents. The title of
  // the contents is therefore inside the marks only if no text of the writer stands between it and
  // the rows.
  const start = blocks.slice(0, end).findLastIndex(block => !isOfContents(block)) + 1
  const contents = toMarkdown(blocks.slice(start, end))
  return [
    toMarkdown(blocks.slice(0, start)),
    contents && markContents(contents),
    toMarkdown(blocks.slice(end)),
  ]
    .filter(Boolean)
    .join('\n\n')
}

const isOfContents = ({ attrs }: RichContentNode) =>
  attrs?.manuscriptEntryKind === 'toc' || attrs?.isContentsTitle === true

const toMarkdown = (content: readonly RichContentNode[]) =>
  richContentToMarkdown(markStoredPictures({ type: 'doc', content }))

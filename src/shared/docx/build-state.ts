import {
  BookmarkEnd,
  BookmarkStart,
  type INumberingOptions,
  type IParagraphOptions,
  Paragraph,
  type ParagraphChild,
  type Table,
  TextRun,
} from 'docx'
import type { RichContentNode } from '../content/rich-content'
import type { DocxOptions } from './options'

export type DocxBlock = Paragraph | Table

/** Changes as the walk goes on, and is shared by all its branches. */
export type Flow = {
  /** Page breaks owed to the next block that can carry one. */
  pendingPageBreaks: number
  pendingBookmark: string | null
  /** The height of the headings right above the next block, which stay on its page. */
  headingsTwips: number
  /** Whether a paragraph follows the block, as the caption does a picture. */
  isAboveText: boolean
  lastDrawnId: number
  readonly numbering: INumberingOptions['config'][number][]
}

/** Copied where a branch of the walk changes it, so that siblings are not affected. */
export type BuildState = DocxOptions & {
  readonly flow: Flow
  readonly contentWidthTwips: number
  readonly contentHeightTwips: number
  /** By the id of the entry that a contents line points to. */
  readonly bookmarkNames: ReadonlyMap<string, string>
  /** By bookmark name. */
  readonly bookmarkPages?: ReadonlyMap<string, string>
  readonly listDepth: number
  /** Of the text in a fold, and below an item with a box. */
  readonly indentTwips: number
  readonly isInTable: boolean
}

const INDENT_STEP_TWIPS = 420

/** What a list or quotation adds to the paragraphs in it. */
export type ListMarker = Pick<
  IParagraphOptions,
  'style' | 'bullet' | 'numbering' | 'indent' | 'border'
>

/** By its name other programs, and our own import, know a quotation. */
export const QUOTE_STYLE = { id: 'Quote', name: 'Quote', basedOn: 'Normal' }

/** By level. Their names tell other programs, and our own import, that an item of a list goes on. */
export const FURTHER_ITEM_STYLES = ['', ' 2', ' 3', ' 4', ' 5'].map(level => ({
  id: `ListContinue${level.trim()}`,
  name: `List Continue${level}`,
  basedOn: 'Normal',
}))

/** By its name other programs, and our own import, know a line of the contents. */
export const CONTENTS_STYLE = { id: 'TOC1', name: 'toc 1', basedOn: 'Normal' }

/** A heading that stays out of the outline: the contents are no chapter. Our own import knows it, too. */
export const CONTENTS_TITLE_STYLE = {
  id: 'TOCHeading',
  name: 'TOC Heading',
  basedOn: 'Heading2',
  paragraph: { outlineLevel: 9 },
}

export const indented = (state: BuildState): BuildState => ({
  ...state,
  indentTwips: state.indentTwips + INDENT_STEP_TWIPS,
})

export type MapNode = (node: RichContentNode, state: BuildState, marker?: ListMarker) => DocxBlock[]

/** A paragraph that pays the owed page breaks: it carries the last, empty paragraphs the others. */
export function paragraphAfterBreaks(
  { flow }: BuildState,
  options: IParagraphOptions,
): Paragraph[] {
  const owed = flow.pendingPageBreaks
  flow.pendingPageBreaks = 0
  const emptyPages = Array.from(
    { length: owed - 1 },
    () => new Paragraph({ pageBreakBefore: true, children: [new TextRun('')] }),
  )
  return [...emptyPages, new Paragraph({ ...options, pageBreakBefore: owed > 0 || undefined })]
}

/** The `Bookmark` class of docx gives every bookmark the id 1; Word wants them distinct. */
export function takePendingBookmark({ flow }: BuildState): ParagraphChild[] {
  const name = flow.pendingBookmark
  if (!name) return []
  flow.pendingBookmark = null
  const id = ++flow.lastDrawnId
  return [new BookmarkStart(name, id), new BookmarkEnd(id)]
}

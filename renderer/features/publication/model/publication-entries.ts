import { toReadableDocument } from '@pages/editor/reader/readable-document'
import { readStoredDocument } from '@shared/content/read-stored-document'
import type { RichContentNode } from '@shared/content/rich-content'
import type { ManuscriptContentRow, ManuscriptEntry } from '@shared/manuscript/records'
import { FIRST_AUTOMATIC_ENTRY_ID, type ManuscriptSectionKind } from '@shared/manuscript/vocabulary'

export type TocEntry = { readonly targetEntryId: string; readonly title: string }

/** One thing in the book's reading order, with all that is needed to set it. */
export type PublicationEntry = {
  readonly entryId: number
  readonly sectionId: number
  readonly sectionKind: ManuscriptSectionKind
  /**
   * As it is printed. In every format, an entry with a title begins a chapter: it stands in the contents,
   * begins a file of the e-book, and a new page where chapters do. One without runs on from the text before.
   */
  readonly title?: string
} & (
  | { readonly type: 'title' }
  | { readonly type: 'separator'; readonly gapPx: number; readonly pageBreak: boolean }
  | (StoredText & { readonly type: 'toc'; readonly entries: readonly TocEntry[] })
  | (StoredText & { readonly type: 'segment' })
)

type StoredText = {
  /** The segment's own, for the writer. */
  readonly name: string
  /** The stored document as JSON text. */
  readonly description: string | null
}

const PAGE_SHARES = { quarter_1: 0.25, quarter_2: 0.5, quarter_3: 0.75, page_break: 0 } as const

type Options = { readonly bodyHeight: number; readonly startsChaptersOnNewPage: boolean }

/** Running headers and footers, and segments that have no content row, give no entry. */
export function buildPublicationEntries(
  entries: readonly ManuscriptEntry[],
  rows: readonly ManuscriptContentRow[],
  options: Options,
): PublicationEntry[] {
  const segments = new Map<number | null, ManuscriptContentRow>(
    rows.map(row => [row.segmentId, row]),
  )
  const built = entries.flatMap(
    entry => toPublicationEntry(entry, segments.get(entry.segmentId), options.bodyHeight) ?? [],
  )
  const contents = collectTocEntries(built)
  const withContents = built.map(entry =>
    entry.type === 'toc' ? { ...entry, entries: contents } : entry,
  )
  return options.startsChaptersOnNewPage ? withAutomaticPageBreaks(withContents) : withContents
}

/**
 * The blocks of a segment below its title, and the alignment that the title was given. Those that this version can't
 * edit are its words.
 */
export function readSegmentContent(description: string | null, isContinued: boolean) {
  const document = readStoredDocument(description) as RichContentNode | null
  const [first, ...rest] = document?.content ?? []
  const isTitled = first?.type === 'entityHeading'
  const { content: blocks = [] } = toReadableDocument({
    type: 'doc',
    content: isTitled || !first ? rest : [first, ...rest],
  })
  // An editor leaves empty paragraphs at the end, which could make a page of nothing. Between scenes they are the
  // break, unless a divider or an ornament is.
  const end = blocks.findLastIndex(block => block.type !== 'paragraph' || block.content?.length) + 1
  const breaksByBlankLine =
    end > 0 && !['horizontalRule', 'decoration'].includes(blocks[end - 1]!.type)
  return {
    titleAlignment: isTitled ? first.attrs?.textAlign : undefined,
    blocks: isContinued && breaksByBlankLine ? blocks : blocks.slice(0, end),
  }
}

function toPublicationEntry(
  entry: ManuscriptEntry,
  segment: ManuscriptContentRow | undefined,
  bodyHeight: number,
): PublicationEntry | undefined {
  const place = { entryId: entry.id, sectionId: entry.sectionId, sectionKind: entry.sectionKind }
  if (entry.type === 'title')
    return { ...place, type: 'title', title: entry.title.trim() || 'Untitled title' }
  if (entry.type === 'empty_page_separator') {
    const variant = entry.emptySpaceVariant ?? 'quarter_2'
    return {
      ...place,
      type: 'separator',
      gapPx: Math.round(bodyHeight * PAGE_SHARES[variant]),
      pageBreak: variant === 'page_break',
    }
  }
  if (entry.type !== 'segment' || !segment) return undefined
  const { name, description } = segment
  const isContents = entry.publicationRole === 'toc'
  const title = entry.displayTitle?.trim() || name.trim() || (isContents ? 'Contents' : undefined)
  const text = { ...place, name, description, title: entry.showTitle === 0 ? undefined : title }
  return isContents ? { ...text, type: 'toc', entries: [] } : { ...text, type: 'segment' }
}

/** Titles of the front matter that stand above the contents are those of the title page. */
export function collectTocEntries(entries: readonly PublicationEntry[]): TocEntry[] {
  const contentsAt = entries.findIndex(({ type }) => type === 'toc')
  return entries.flatMap(({ type, title, entryId, sectionKind }, index) => {
    const isTitlePage = type === 'title' && sectionKind === 'front_matter' && index < contentsAt
    return title === undefined || type === 'toc' || isTitlePage
      ? []
      : [{ targetEntryId: String(entryId), title }]
  })
}

/** Adds page breaks before chapters in the body, unless the writer has added one there. */
function withAutomaticPageBreaks(entries: readonly PublicationEntry[]): PublicationEntry[] {
  return entries.flatMap((entry, index): PublicationEntry[] => {
    const following = entries.slice(index + 1)
    const next = following.findIndex(({ type }) => type !== 'separator')
    const isBroken = following
      .slice(0, next)
      .some(each => each.type === 'separator' && each.pageBreak)
    const endsChapter = following[next]?.title !== undefined && !isBroken
    if (entry.type !== 'segment' || entry.sectionKind !== 'body' || !endsChapter) return [entry]
    const { sectionId, sectionKind } = entry
    return [
      entry,
      {
        type: 'separator',
        entryId: FIRST_AUTOMATIC_ENTRY_ID - entry.entryId,
        sectionId,
        sectionKind,
        gapPx: 0,
        pageBreak: true,
      },
    ]
  })
}

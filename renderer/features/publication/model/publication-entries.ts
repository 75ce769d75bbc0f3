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
} & (
  | { readonly type: 'title'; readonly title: string }
  | { readonly type: 'separator'; readonly gapPx: number; readonly pageBreak: boolean }
  | { readonly type: 'toc'; readonly title: string; readonly entries: readonly TocEntry[] }
  | {
      readonly type: 'segment'
      readonly title: string
      readonly showTitle: boolean
      /** The stored document as JSON text. */
      readonly description: string | null
    }
)

const PAGE_SHARES = { quarter_1: 0.25, quarter_2: 0.5, quarter_3: 0.75, page_break: 0 } as const

type Options = { readonly bodyHeight: number; readonly emptySpaceAfterSegments: boolean }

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
  const contents = collectManuscriptTocEntries(built)
  const withContents = built.map(entry =>
    entry.type === 'toc' ? { ...entry, entries: contents } : entry,
  )
  return options.emptySpaceAfterSegments ? withAutomaticPageBreaks(withContents) : withContents
}

/** The blocks of a segment below its title, and the alignment that the title was given. */
export function readSegmentContent(description: string | null) {
  const blocks = (readStoredDocument(description) as RichContentNode | null)?.content ?? []
  const heading = blocks[0]?.type === 'entityHeading' ? blocks[0] : undefined
  // An editor leaves empty paragraphs at the end, which could make a page of nothing.
  const end = blocks.findLastIndex(block => block.type !== 'paragraph' || block.content?.length) + 1
  return { titleAlignment: heading?.attrs?.textAlign, blocks: blocks.slice(heading ? 1 : 0, end) }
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
  const title = entry.displayTitle?.trim() || segment.name.trim()
  if (entry.publicationRole === 'toc')
    return { ...place, type: 'toc', title: title || 'Contents', entries: [] }
  return {
    ...place,
    type: 'segment',
    title,
    showTitle: entry.showTitle !== 0 && title !== '',
    description: segment.description,
  }
}

const collectManuscriptTocEntries = (entries: readonly PublicationEntry[]): TocEntry[] =>
  entries.flatMap(entry =>
    entry.type === 'segment' && entry.showTitle
      ? [{ targetEntryId: String(entry.entryId), title: entry.title }]
      : [],
  )

/** After each segment of the body, unless the book ends there or the writer's own break follows. */
function withAutomaticPageBreaks(entries: readonly PublicationEntry[]): PublicationEntry[] {
  return entries.flatMap((entry, index): PublicationEntry[] => {
    const next = entries[index + 1]
    const isBroken = !next || (next.type === 'separator' && next.pageBreak)
    if (entry.type !== 'segment' || entry.sectionKind !== 'body' || isBroken) return [entry]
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

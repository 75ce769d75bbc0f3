import {
  emptyParagraph,
  type RichContentAttributes,
  type RichContentNode,
} from '@shared/content/rich-content'
import type { BlockSummary } from '@shared/typography/first-line-indent'
import { withInkOnPaper } from './ink-on-paper'
import {
  applyParagraphSettings,
  type ParagraphSettings,
  summarizeBlock,
} from './paragraph-settings'
import { type PublicationEntry, readSegmentContent, type TocEntry } from './publication-entries'

/** An entry with its top-level nodes, each of which names its entry and section. */
export type ManuscriptPart = {
  readonly entry: PublicationEntry
  readonly nodes: readonly RichContentNode[]
}

type CachedPart = ManuscriptPart & { readonly key: string }

/** By entry id. Kept between builds, it gives an unchanged entry the very same nodes again. */
export type ManuscriptEntryCache = Map<number, CachedPart>

export function buildManuscriptParts(
  entries: readonly PublicationEntry[],
  settings: ParagraphSettings,
  cache: ManuscriptEntryCache,
): ManuscriptPart[] {
  const parts: CachedPart[] = []
  for (const [at, entry] of entries.entries()) {
    const before = blockBefore(entry, parts.at(-1))
    const isContinued = runsOn(entries[at + 1], entry)
    const key = JSON.stringify([
      { ...entry, description: undefined },
      before,
      isContinued,
      settings.paragraphIndent,
      settings.textAlign,
    ])
    const known = cache.get(entry.entryId)
    const isKnown = known?.key === key && descriptionOf(known.entry) === descriptionOf(entry)
    parts.push(
      isKnown
        ? known
        : {
            key,
            entry,
            nodes: nodesOf(entry, settings, before, isContinued).map(node => tagged(node, entry)),
          },
    )
  }
  cache.clear()
  for (const part of parts) cache.set(part.entry.entryId, part)
  return parts
}

export function buildMergedManuscriptDocument(parts: readonly ManuscriptPart[]): RichContentNode {
  const content = parts.flatMap(({ nodes }) => nodes)
  return { type: 'doc', content: content.length > 0 ? content : [emptyParagraph] }
}

export const textBlock = (
  type: string,
  text: string,
  attrs?: RichContentAttributes,
): RichContentNode => ({ type, attrs, content: [{ type: 'text', text }] })

const descriptionOf = (entry: PublicationEntry) =>
  'description' in entry ? entry.description : null

/** Whether a text continues the previous entry. */
const runsOn = (entry?: PublicationEntry, before?: PublicationEntry) =>
  entry?.type === 'segment' &&
  entry.title === undefined &&
  before?.type === 'segment' &&
  before.sectionId === entry.sectionId

/** The block before the first paragraph of a text that runs on. */
function blockBefore(entry: PublicationEntry, before?: ManuscriptPart) {
  const last = runsOn(entry, before?.entry) && before?.nodes.at(-1)
  return last ? summarizeBlock(last) : null
}

function nodesOf(
  entry: PublicationEntry,
  settings: ParagraphSettings,
  before: BlockSummary | null,
  isContinued: boolean,
): RichContentNode[] {
  if (entry.type === 'separator')
    return [
      {
        type: 'paragraph',
        attrs: {
          manuscriptSeparatorGapPx: entry.gapPx,
          manuscriptSeparatorPageBreak: entry.pageBreak,
        },
      },
    ]
  if (entry.type === 'title') return titleNodes(entry, { level: 1, manuscriptEntryKind: 'title' })
  const { titleAlignment: textAlign, blocks } = readSegmentContent(entry.description, isContinued)
  const isContentsTitle = entry.type === 'toc' || undefined
  return [
    ...titleNodes(entry, {
      level: 2,
      manuscriptEntryKind: 'segment-title',
      textAlign,
      isContentsTitle,
    }),
    ...applyParagraphSettings(withInkOnPaper(blocks), settings, { before }),
    ...(entry.type === 'toc' ? entry.entries.map(contentsRow) : []),
  ]
}

const titleNodes = ({ title }: PublicationEntry, attrs: RichContentAttributes) =>
  title === undefined ? [] : [textBlock('heading', title, attrs)]

const contentsRow = ({ title, targetEntryId }: TocEntry) =>
  textBlock('paragraph', title, {
    manuscriptEntryKind: 'toc',
    manuscriptTocTargetEntryId: targetEntryId,
  })

const tagged = (
  node: RichContentNode,
  { entryId, sectionId, sectionKind }: PublicationEntry,
): RichContentNode => ({
  ...node,
  attrs: {
    ...node.attrs,
    manuscriptEntryId: entryId,
    manuscriptSectionId: sectionId,
    manuscriptSectionKind: sectionKind,
  },
})

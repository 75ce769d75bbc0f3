import {
  emptyParagraph,
  type RichContentAttributes,
  type RichContentNode,
} from '@shared/content/rich-content'
import { applyParagraphSettings, type ParagraphSettings } from './paragraph-settings'
import { type PublicationEntry, readSegmentContent } from './publication-entries'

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
  const parts = entries.map(entry => {
    const key = JSON.stringify([
      { ...entry, description: undefined },
      settings.paragraphIndent,
      settings.textAlign,
    ])
    const known = cache.get(entry.entryId)
    if (known?.key === key && descriptionOf(known.entry) === descriptionOf(entry)) return known
    return { key, entry, nodes: nodesOf(entry, settings).map(node => tagged(node, entry)) }
  })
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
  entry.type === 'segment' ? entry.description : null

function nodesOf(entry: PublicationEntry, settings: ParagraphSettings): RichContentNode[] {
  switch (entry.type) {
    case 'title':
      return [textBlock('heading', entry.title, { level: 1, manuscriptEntryKind: 'title' })]
    case 'separator':
      return [
        {
          type: 'paragraph',
          attrs: {
            manuscriptSeparatorGapPx: entry.gapPx,
            manuscriptSeparatorPageBreak: entry.pageBreak,
          },
        },
      ]
    case 'toc':
      return [
        segmentTitle(entry.title, { isContentsTitle: true }),
        ...entry.entries.map(({ title, targetEntryId }) =>
          textBlock('paragraph', title, {
            manuscriptEntryKind: 'toc',
            manuscriptTocTargetEntryId: targetEntryId,
          }),
        ),
      ]
    case 'segment': {
      const { titleAlignment, blocks } = readSegmentContent(entry.description)
      return [
        ...(entry.showTitle ? [segmentTitle(entry.title, { textAlign: titleAlignment })] : []),
        ...applyParagraphSettings(blocks, settings),
      ]
    }
  }
}

const segmentTitle = (title: string, attrs: RichContentAttributes) =>
  textBlock('heading', title, { level: 2, manuscriptEntryKind: 'segment-title', ...attrs })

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

import { formatDateTime } from '@pages/foundation/format/dates'
import type { RichContentNode } from '@shared/content/rich-content'
import { textBlock } from './merged-document'

export type ConceptRelationshipRow = {
  readonly direction: 'Outgoing' | 'Incoming'
  readonly label: string
  readonly conceptName: string
  readonly typeName: string
  readonly notes: string | null
}

export type ConceptMetadata = {
  readonly conceptTypeName?: string | null
  readonly wordCount?: number | null
  readonly updatedAt?: Date | string | number | null
  readonly relationships: readonly ConceptRelationshipRow[]
}

/** One segment or concept as it is exported. Its content begins with its title. */
export type ExportDocument = {
  readonly title: string
  readonly content: RichContentNode
  /** Of a concept. */
  readonly metadata?: ConceptMetadata
}

/** Each as its name and its value. */
export function metadataLines({
  conceptTypeName,
  wordCount,
  updatedAt,
}: ConceptMetadata): (readonly [string, string])[] {
  const updated = new Date(updatedAt ?? Number.NaN)
  return [
    ['Type', conceptTypeName?.trim() || 'Uncategorized'] as const,
    ...(typeof wordCount === 'number' ? [['Words', String(wordCount)] as const] : []),
    ...(Number.isNaN(updated.getTime()) ? [] : [['Updated', formatDateTime(updated)] as const]),
  ]
}

/** What follows a relationship's label. */
export const relationshipText = ({
  conceptName,
  direction,
  typeName,
  notes,
}: ConceptRelationshipRow) =>
  `${conceptName} (${direction} | ${typeName})${notes?.trim() ? ` (${notes})` : ''}`

export const NO_RELATIONSHIPS = 'No relationships'

/** The document for Word and Markdown: a concept's text stands between its facts and its relationships. */
export function withConceptMetadata({ content, metadata }: ExportDocument): RichContentNode {
  if (!metadata) return content
  const heading = (text: string) => textBlock('heading', text, { level: 2 })
  const rows = metadata.relationships.map(row => `${row.label} ${relationshipText(row)}`)
  const items = (rows.length > 0 ? rows : [NO_RELATIONSHIPS]).map(text => ({
    type: 'listItem',
    content: [textBlock('paragraph', text)],
  }))
  return {
    ...content,
    content: [
      ...metadataLines(metadata).map(line => textBlock('paragraph', line.join(': '))),
      heading('Description'),
      ...(content.content ?? []),
      heading('Relationships'),
      { type: 'bulletList', content: items },
    ],
  }
}

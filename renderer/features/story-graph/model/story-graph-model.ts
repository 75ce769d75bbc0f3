import type { DocumentKind } from '@shared/content/rich-content'

export type StoryGraphNode = {
  /** `documentKey` of the concept or segment. */
  readonly key: string
  readonly entityType: DocumentKind
  readonly id: number
  readonly name: string
  readonly typeName?: string
  readonly tags: readonly string[]
  readonly color?: string | null
  readonly imageUrl?: string
  /** The focal point of the picture, from 0 to 1 on each axis. */
  readonly imageFocus?: readonly [number, number]
}

/** One relationship, or the mentions of one concept in one segment. */
export type LinkSegment = {
  readonly source: string
  readonly target: string
  readonly kind: 'relationship' | 'mention'
  readonly typeName?: string
  readonly color?: string | null
  readonly occurrenceCount?: number
}

/** All links of one kind from one node to another, drawn as one line. */
export type StoryGraphLink = Pick<LinkSegment, 'source' | 'target' | 'kind'> & {
  readonly relationshipSegments: readonly LinkSegment[]
  /** A link of the same kind runs the other way. */
  readonly bidirectional: boolean
}

/** All that a project has, before switches and filters. */
export type Story = {
  readonly nodes: readonly StoryGraphNode[]
  readonly links: readonly LinkSegment[]
}

export type ShownStory = {
  readonly nodes: readonly StoryGraphNode[]
  readonly links: readonly StoryGraphLink[]
}

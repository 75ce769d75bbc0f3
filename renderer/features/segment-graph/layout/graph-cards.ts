import type { NodePosition } from '@shared/planning/node-positions'
import type { Box, Point } from '../../graphs/box'
import type { CardSize } from './card-sizes'
import type { OutlineNode, SegmentNode } from './outline-tree'

type Placed = NodePosition &
  CardSize & {
    /** The position key. */
    readonly key: string
  }

/** A folder, segment or task. */
export type TreeCard = Placed & {
  readonly kind: 'tree'
  readonly node: OutlineNode
  readonly parentKey: string | null
  /** Of the nearest folder that has one, from the card itself upwards. */
  readonly color: string | null
}

export type ImageCard = Placed & {
  readonly kind: 'image'
  readonly image: SegmentNode['images'][number]
  readonly segment: TreeCard
  /** How many segments in view have the image; each of them gets a card. */
  readonly sharedUseCount: number
}

export type RelatedConcept = SegmentNode['relatedConcepts'][number]

/** The concepts that a segment is related to through one relationship type. */
export type RelationshipCard = Placed & {
  readonly kind: 'relationship'
  readonly concepts: readonly [RelatedConcept, ...RelatedConcept[]]
  readonly segment: TreeCard
}

export type GraphCard = TreeCard | ImageCard | RelationshipCard

export type StoredPositions = ReadonlyMap<string, Point>

export const boxOf = ({ x, y, width, above, below }: Point & CardSize): Box => ({
  left: x - width / 2,
  top: y - above,
  right: x + width / 2,
  bottom: y + below,
})

/** The store keeps the copy of a shared image only beside a segment that has it as a reference image. */
export const canStorePosition = (card: GraphCard) =>
  card.kind !== 'image' || card.sharedUseCount === 1 || card.image.isReference

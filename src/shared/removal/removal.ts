/**
 * What a writer makes, and misses when it is gone. Of several kinds that go together, the first is what
 * was removed, and the others went with it.
 */
export const REMOVABLE_KINDS = [
  'project',
  'folder',
  'segment',
  'type',
  'concept',
  'relationshipType',
  'label',
  'map',
  'manuscript',
  'image',
  'block',
  'link',
  'theme',
  'shelf',
  'series',
  'month',
  'weekday',
  'era',
  'season',
  'moon',
  'specialDay',
  'customDay',
  'leapDay',
  'relationship',
  'branch',
  'attribute',
  'sharedDate',
  'date',
  'note',
  'alias',
  'section',
  'entry',
  'pin',
  'placedImage',
  'placedCard',
  'connection',
  'assignedLabel',
] as const

export type RemovableKind = (typeof REMOVABLE_KINDS)[number]

export type RemovedItems = { readonly kind: RemovableKind; readonly count: number }

/** All that a removal took. */
export type Removed = RemovedItems & {
  /** Of a single item that has one. */
  readonly name: string | null
  /** Whether it lies in the trash, is gone, or has made room for others of its kind. */
  readonly outcome: 'trashed' | 'deleted' | 'replaced'
  /** What went with it. */
  readonly along: readonly RemovedItems[]
  readonly ids: Readonly<Partial<Record<RemovableKind, readonly number[]>>>
  /** These notes belonged to nothing else, and are in the trash now. */
  readonly notesInTrash: number
}

/** `undoId` brings all of it back. */
export type RemovalOffer = Removed & { readonly undoId: number }

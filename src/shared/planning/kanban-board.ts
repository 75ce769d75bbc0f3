import type { LabelRecord } from '../labels/label-record'
import type { AppNote } from './note-record'

export const SUPPORTED_KANBAN_ENTITY_TYPES = ['note', 'concept', 'segment', 'image'] as const

export type KanbanEntityType = (typeof SUPPORTED_KANBAN_ENTITY_TYPES)[number]

export type KanbanCardRef = { readonly entityType: KanbanEntityType; readonly entityId: number }

export type KanbanCardLabel = Pick<LabelRecord, 'id' | 'name' | 'color' | 'description' | 'scopes'>

export type KanbanLinkedEntity = {
  readonly entityType: 'concept' | 'segment'
  readonly entityId: number
  readonly name: string
}

export type KanbanNestedNote = Pick<
  AppNote,
  'id' | 'content' | 'completed' | 'color' | 'editor_anchor_count' | 'created_at' | 'updated_at'
>

/** All four entity types have the same fields; those of a note are empty for the others. */
export type KanbanCard = KanbanCardRef &
  Omit<AppNote, 'uuid'> & {
    readonly title: string
    readonly previewText: string | null
    readonly thumbnailUrl: string | null
    readonly thumbnailPositionX: string | null
    readonly thumbnailPositionY: string | null
    readonly labels: readonly KanbanCardLabel[]
    readonly linkedEntities: readonly KanbanLinkedEntity[]
    readonly nestedNotes: readonly KanbanNestedNote[]
    /** The label of the card's column. */
    readonly labelId: number
  }

/** A column is a label with the kanban scope; its cards are the entities that carry the label. */
export type KanbanColumn = {
  readonly labelId: number
  readonly labelName: string
  readonly color: string | null
  readonly position: number
  readonly cards: readonly KanbanCard[]
}

export type KanbanBoard = { readonly columns: readonly KanbanColumn[] }

export type KanbanCardMove = KanbanCardRef & {
  readonly toLabelId: number
  /** Counted among the column's other cards. */
  readonly toIndex: number
}

export const isKanbanEntityType = (value: unknown): value is KanbanEntityType =>
  SUPPORTED_KANBAN_ENTITY_TYPES.includes(value as KanbanEntityType)

export const equalsRef = (a: KanbanCardRef, b: KanbanCardRef) =>
  a.entityId === b.entityId && a.entityType === b.entityType

/** Unique on the board, also for an entity that is in two columns. */
export const kanbanCardKey = (card: KanbanCardRef & { readonly labelId: number }) =>
  `${card.labelId}:${card.entityType}:${card.entityId}`

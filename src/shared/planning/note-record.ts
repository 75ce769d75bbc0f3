export type AppNote = {
  readonly id: number
  readonly uuid: string | null
  readonly project_id: number
  /** A document; plain text in old rows. */
  readonly content: unknown
  readonly position: number | null
  readonly completed: boolean
  readonly color: string | null
  readonly deleted_at: string | null
  readonly status: string | null
  readonly pinned_to_project: boolean
  readonly created_at: string
  readonly updated_at: string
  /** Anchors in all documents. */
  readonly editor_anchor_count: number
}

export type NoteUpdate = {
  readonly content?: unknown
  readonly completed?: boolean
  readonly color?: string | null
}

/** Ties a note to a block of a document. The passage carries a `noteAnchor` mark with this id. */
export type NoteEditorAnchor = {
  readonly id: number
  readonly project_id: number
  readonly owner_type: 'segment' | 'concept'
  readonly owner_id: number
  readonly note_id: number
  readonly anchor_type: string
  readonly block_id: string
  readonly selected_text: string | null
  readonly created_at: string
  readonly updated_at: string
  readonly note: AppNote
}

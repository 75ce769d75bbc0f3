/** Only an error's message reaches the pages, so the message is what both sides know it by. */
export const EDITOR_SAVE_CONFLICT_MARKER = 'EDITOR_SAVE_CONFLICT'

/** Refuses a save that builds on a text which is no longer the stored one. */
export class EditorSaveConflictError extends Error {
  override name = 'EditorSaveConflictError'

  constructor() {
    super(
      `${EDITOR_SAVE_CONFLICT_MARKER}: The text was changed elsewhere since this editor loaded it.`,
    )
  }
}

export function isEditorSaveConflictError(error: unknown): boolean {
  return error instanceof Error && error.message.includes(EDITOR_SAVE_CONFLICT_MARKER)
}

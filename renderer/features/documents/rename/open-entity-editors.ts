import { addUnderKey } from '@pages/foundation/saves/save-entries'
import { type DocumentOwner, documentKey } from '@shared/documents/document-owner'

/** What a rename needs of an editor that shows the document on its primary branch. */
export type OpenEntityEditor = {
  readonly isActive: () => boolean
  /** Writes the title into the text and stores it. Resolves to the stored record. */
  readonly renameAndPersist: (title: string) => Promise<unknown>
}

const editors = new Map<string, Set<OpenEntityEditor>>()

/** The editors of the page by the document that they show. */
export const openEntityEditorRegistry = {
  /** Returns a function that unregisters the editor. */
  add: (owner: DocumentOwner, editor: OpenEntityEditor) =>
    addUnderKey(editors, documentKey(owner), editor),
  of: (owner: DocumentOwner): readonly OpenEntityEditor[] => [
    ...(editors.get(documentKey(owner)) ?? []),
  ],
}

type Renamed = { readonly handled: false } | { readonly handled: true; readonly entity: unknown }

/**
 * An open document is renamed by its editor, whose text holds the title: the name is stored once, and
 * no editor writes the old one back.
 */
export async function renameThroughOpenEditors(
  owner: DocumentOwner,
  title: string,
): Promise<Renamed> {
  const open = openEntityEditorRegistry.of(owner)
  const writing = open.find(editor => editor.isActive()) ?? open[0]
  if (!writing) return { handled: false }
  return { handled: true, entity: await writing.renameAndPersist(title) }
}

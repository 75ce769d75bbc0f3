import { shownMentionLabel } from '@pages/editor/mentions/mention-displays'
import { exportDocument } from '@pages/features/publication/export-document'
import type { DocumentExportFormat } from '@pages/features/publication/export-formats'
import { readConceptMetadata } from '@pages/features/publication/model/concept-metadata'
import { waitForEditorSave } from '@pages/foundation/saves/wait-for-saves'
import { relabelMentions } from '@shared/content/entity-mentions'
import type { DocumentScreen } from './use-document-screen'

/** Exports what the editor shows, also when that could not be stored: it may be the way to rescue it. */
export async function exportOpenDocument(
  format: DocumentExportFormat,
  { handle, opened, owner, record }: DocumentScreen,
) {
  const editor = handle.current?.getEditor()
  if (!editor) return null
  const content = relabelMentions(editor.state.doc.toJSON(), mention =>
    shownMentionLabel(editor, mention),
  )
  await waitForEditorSave(opened.saveKey)
  if (owner.type === 'segment')
    return exportDocument(format, { title: record.name || 'Segment', content })
  // The save has changed its word count and time, and perhaps its name.
  const concept = await window.api.getConceptById(owner.id)
  return exportDocument(format, {
    title: (concept ?? record).name || 'Concept',
    content,
    metadata: concept ? await readConceptMetadata(concept) : undefined,
  })
}

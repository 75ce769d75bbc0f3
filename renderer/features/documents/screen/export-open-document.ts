import { shownMentionLabel } from '@pages/editor/mentions/mention-displays'
import { toReadableDocument } from '@pages/editor/reader/readable-document'
import { exportDocument } from '@pages/features/publication/export-document'
import type { DocumentExportFormat } from '@pages/features/publication/export-formats'
import { readConceptMetadata } from '@pages/features/publication/model/concept-metadata'
import { waitForEditorSave } from '@pages/foundation/saves/wait-for-saves'
import { relabelMentions } from '@shared/content/entity-mentions'
import type { RichContentNode } from '@shared/content/rich-content'
import type { DocumentScreen } from './use-document-screen'

/** Exports the text in the editor, even if it could not be saved: this may be the way to rescue it. */
export async function exportOpenDocument(
  format: DocumentExportFormat,
  { handle, opened, owner, record }: DocumentScreen,
) {
  const editor = handle.current?.getEditor()
  const { unsupportedContent, nonPrimaryBranchId: branchId } = opened
  if (!editor && !unsupportedContent) return null
  const content = editor
    ? relabelMentions(editor.state.doc.toJSON(), mention => shownMentionLabel(editor, mention))
    : toReadableDocument(unsupportedContent as RichContentNode)
  await waitForEditorSave(opened.saveKey)
  if (owner.type === 'segment')
    return exportDocument(format, { title: record.name || 'Segment', content })
  // The save has changed its word count and time, and perhaps its name.
  const concept = await window.api.getConceptById(owner.id, ...(branchId ? [branchId] : []))
  return exportDocument(format, {
    title: (concept ?? record).name || 'Concept',
    content,
    metadata: concept ? await readConceptMetadata(concept) : undefined,
  })
}

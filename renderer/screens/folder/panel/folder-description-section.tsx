/*
 * Shows a folder's name, tags and description for editing. The name is written directly when its
 * input saves, while the description goes from the editor through the autosave, which shares the
 * save key and the editor handle with it. Both end in the same folder update, each sending only
 * its own field.
 */
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { isValidStoredDocument } from '@pages/editor/saves/stored-document'
import { BlockEditor } from '@pages/features/documents/block-editor'
import { toEditorDocument } from '@pages/features/documents/branches/to-editor-document'
import { useDocumentAutosave } from '@pages/features/documents/saves/use-document-autosave'
import { useUpdateFolder } from '@pages/features/folders/use-update-folder'
import { TagManager } from '@pages/features/tags/tag-manager'
import type { FolderRecord } from '@pages/foundation/data/folders/use-folder'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { folderSaveKey } from '@pages/foundation/saves/save-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import { InlineEditInput } from '@pages/workspace/names/inline-edit-input'
import type { RichContentNode } from '@shared/content/rich-content'
import { useMemo, useRef } from 'react'

/** The folder's name, and what the writer wants to remember about it. */
export function FolderDescriptionSection({ folder }: { readonly folder: FolderRecord }) {
  const { t } = useTranslation()
  const { id, name, project_id: projectId } = folder
  const { mutateAsync: update } = useUpdateFolder()
  const handle = useRef<EditorHandle>(null)
  const saveKey = folderSaveKey(id)
  // Yields either content or unsupportedContent, not both, and is spread into the editor's props.
  // The memo keeps the object the same until the description changes.
  const shown = useMemo(() => {
    const content = toEditorDocument(folder.description)
    return isValidStoredDocument(content)
      ? { content: content as RichContentNode | null }
      : { unsupportedContent: content }
  }, [folder.description])
  // Wraps a description in the shape that the autosave works with. Without an argument it answers
  // from the current folder prop and makes no request.
  const latest = async (description: unknown = folder.description) => ({
    description,
    content_hash: null,
  })
  const autosave = useDocumentAutosave({
    saveKey,
    handle,
    getStored: () => null,
    fetchStored: latest,
    // The update is awaited first, so a failed one rejects here and isn't returned as the stored
    // state.
    store: async ({ document: description }) => {
      await update({ id, description })
      return latest(description)
    },
  })
  return (
    <div className="folder-description">
      <InlineEditInput
        wraps
        className="folder-name"
        aria-label={t('editableTitle.ariaLabel', { entityType: 'folder' })}
        value={name ?? ''}
        onSave={name => attempt(() => update({ id, name }))}
      />
      <TagManager projectId={projectId} entityType="folder" entityId={id} className="mt-1" />
      <BlockEditor
        ref={handle}
        saveKey={saveKey}
        {...shown}
        projectId={projectId}
        currentEntity={{ type: 'folder', id }}
        placeholder={t('editor.placeholders.start')}
        showDocumentOutline={false}
        onUpdate={autosave.queueEditorSave}
        onBlurContent={autosave.saveOnBlur}
      />
    </div>
  )
}

import { BlockEditor } from '@pages/editor/host/block-editor'
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { EditableTitle } from '@pages/editor/title/editable-title'
import { getEditorSaveSnapshot } from '@pages/foundation/saves/save-registry'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useUpdateFolder } from '@pages/sidebar/data/use-update-folder'
import type { RichContentNode } from '@shared/content/rich-content'
import { useRef, useState } from 'react'
import { toEditorDocument } from '../../document/branches/to-editor-document'
import { useDocumentAutosave } from '../../document/saves/use-document-autosave'
import type { FolderRecord } from '../use-folder'

/** The folder's name, and what the writer wants to remember about it. */
export function FolderDescriptionSection({ folder }: { readonly folder: FolderRecord }) {
  const { t } = useTranslation()
  const { id, name, project_id: projectId } = folder
  const { mutate: update, mutateAsync: store } = useUpdateFolder()
  const handle = useRef<EditorHandle>(null)
  const saveKey = `folder:${id}`
  // The editor holds the newest text; what comes back from the store is older. What could not be stored
  // before this part of the panel was closed is still there.
  const [content] = useState(
    () =>
      getEditorSaveSnapshot(saveKey) ??
      (toEditorDocument(folder.description) as RichContentNode | null),
  )
  const latest = async (description: unknown = folder.description) => ({
    description,
    content_hash: null,
  })
  const autosave = useDocumentAutosave({
    saveKey,
    handle,
    getStored: () => null,
    fetchStored: latest,
    store: async ({ document: description }) => {
      await store({ id, description })
      return latest(description)
    },
  })
  return (
    <div className="folder-description">
      <EditableTitle
        title={name ?? ''}
        onTitleChange={name => update({ id, name })}
        entityType="folder"
      />
      <BlockEditor
        ref={handle}
        content={content}
        projectId={projectId}
        currentEntity={{ type: 'folder', id }}
        placeholder={t('editor.placeholders.start')}
        showDocumentOutline={false}
        onUpdate={autosave.queueEditorSave}
        onBlurContent={autosave.flush}
      />
    </div>
  )
}

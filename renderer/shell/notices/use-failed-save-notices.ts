import { conceptsById, conceptsQueryOptions } from '@pages/foundation/data/concepts/concepts'
import { projectFilesQueryOptions } from '@pages/foundation/data/files/project-files'
import { useMentionNames } from '@pages/foundation/data/mentions/current-names'
import { parseEditorSaveKey, parseFolderSaveKey } from '@pages/foundation/saves/save-keys'
import { getEditorSaveSnapshot, retryEditorSave } from '@pages/foundation/saves/save-registry'
import { useFailedEditorSaves } from '@pages/foundation/saves/use-editor-saves'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { deriveNoteLabel } from '@shared/content/note-label'
import { STORAGE_FAILURE_MESSAGES } from '@shared/storage/storage-failures'
import { useQueries } from '@tanstack/react-query'
import type { WorkspaceNotice } from './notice'
import { useBackupSettingsAction } from './use-backup-notices'
import { useOpenDocument } from './use-open-document'

/** One notice for each text that is only on this page. It stays until the text is stored. */
export function useFailedSaveNotices(): readonly WorkspaceNotice[] {
  const { t } = useTranslation()
  const openDocument = useOpenDocument()
  const openBackups = useBackupSettingsAction(t('common.shared.backups'), 'backups')
  const openProjectId = useOpenProjectId()
  const names = useMentionNames(openProjectId)
  const failed = useFailedEditorSaves().map(save => ({
    ...save,
    target: parseEditorSaveKey(save.key),
    folderId: parseFolderSaveKey(save.key),
  }))
  const nameOf = useFileNames(
    failed.flatMap(({ target }) => target?.projectId ?? openProjectId ?? []),
  )
  const conceptNameOf = useConceptNames(
    failed.flatMap(({ target }) => (target?.type === 'concept' ? target.projectId : [])),
  )

  const subjectOf = ({ key, target, folderId }: (typeof failed)[number]) => {
    if (folderId !== undefined) return nameOf('folders', folderId) || t('common.description')
    if (!target) return deriveNoteLabel(getEditorSaveSnapshot(key), names, t('common.note'), 40)
    const name =
      target.type === 'segment' ? nameOf('segments', target.id) : conceptNameOf(target.id)
    return name || t('common.shared.untitled')
  }

  return failed.map(save => {
    const { key, target, failure } = save
    const retry = { label: t('notices.failedSave.retry'), onSelect: () => retryEditorSave(key) }
    const open = target && { label: t('common.open'), onSelect: () => void openDocument(target) }
    const reason = failure ? `${STORAGE_FAILURE_MESSAGES[failure]}\n\n` : ''
    return {
      id: `failed-save:${key}`,
      tone: 'error',
      title: t('notices.failedSave.title', { name: subjectOf(save) }),
      description: reason + t('notices.failedSave.description'),
      actions: [retry, ...(open ? [open] : []), ...(failure === 'corrupt' ? [openBackups] : [])],
      dismissible: false,
    }
  })
}

function useFileNames(projectIds: readonly number[]) {
  return useQueries({
    queries: [...new Set(projectIds)].map(projectFilesQueryOptions),
    combine: results => (kind: 'segments' | 'folders', id: number) =>
      results
        .flatMap<{ readonly id: number; readonly name: string | null }>(
          ({ data }) => data?.[kind] ?? [],
        )
        .find(item => item.id === id)
        ?.name?.trim(),
  })
}

function useConceptNames(projectIds: readonly number[]) {
  return useQueries({
    queries: [...new Set(projectIds)].map(conceptsQueryOptions),
    combine: results => (id: number) =>
      results.map(({ data }) => conceptsById(data).get(id)?.concepts.name?.trim()).find(Boolean),
  })
}

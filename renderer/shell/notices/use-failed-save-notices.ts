import { projectFilesQueryOptions } from '@pages/foundation/data/files/project-files'
import { isFolderSaveKey, parseEditorSaveKey } from '@pages/foundation/saves/save-keys'
import { getEditorSaveSnapshot, retryEditorSave } from '@pages/foundation/saves/save-registry'
import { useFailedEditorSaveKeys } from '@pages/foundation/saves/use-editor-saves'
import { useTranslation } from '@pages/foundation/texts/translate'
import { deriveNoteLabel } from '@shared/content/note-label'
import { useQueries } from '@tanstack/react-query'
import type { WorkspaceNotice } from './notice'
import { useOpenDocument } from './use-open-document'

/** One notice for each text that is only on this page. It stays until the text is stored. */
export function useFailedSaveNotices(): readonly WorkspaceNotice[] {
  const { t } = useTranslation()
  const openDocument = useOpenDocument()
  const failed = useFailedEditorSaveKeys().map(key => ({ key, target: parseEditorSaveKey(key) }))
  const nameOfSegment = useSegmentNames(failed.flatMap(({ target }) => target?.projectId ?? []))

  return failed.map(({ key, target }) => {
    const name = target
      ? (target.type === 'segment' && nameOfSegment(target.id)?.trim()) ||
        t('common.shared.untitled')
      : isFolderSaveKey(key)
        ? t('common.description')
        : deriveNoteLabel(getEditorSaveSnapshot(key), t('common.note'), 40)
    const retry = { label: t('notices.failedSave.retry'), onSelect: () => retryEditorSave(key) }
    const open = target && { label: t('common.open'), onSelect: () => void openDocument(target) }
    return {
      id: `failed-save:${key}`,
      tone: 'error',
      title: t('notices.failedSave.title', { name }),
      description: t('notices.failedSave.description'),
      actions: open ? [retry, open] : [retry],
      dismissible: false,
    }
  })
}

function useSegmentNames(projectIds: readonly number[]) {
  return useQueries({
    queries: [...new Set(projectIds)].map(projectFilesQueryOptions),
    combine: results => (id: number) =>
      results.flatMap(({ data }) => data?.segments ?? []).find(segment => segment.id === id)?.name,
  })
}

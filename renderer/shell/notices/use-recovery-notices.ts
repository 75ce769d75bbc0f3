/*
 * Lists the recovered editor texts of the open project and turns them into warnings, one for each
 * document. The query depends on the open project id, so switching projects changes the list. For
 * anything but a note, the warning carries a button that opens the document.
 */
import { documentKeys } from '@pages/foundation/data/documents/document-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useQuery } from '@tanstack/react-query'
import type { WorkspaceNotice } from './notice'
import { useOpenDocument } from './use-open-document'

/** Texts that an earlier launch could not store; their pages offer them again. */
export function useRecoveryNotices(): readonly WorkspaceNotice[] {
  const { t } = useTranslation()
  const openDocument = useOpenDocument()
  const projectId = useOpenProjectId()
  const { data: copies = [] } = useQuery({
    queryKey: documentKeys.projectEditorRecoveries(projectId),
    // The assertion holds because enabled keeps the query from running while no project is open.
    queryFn: () => window.api.listProjectEditorRecoveries(projectId!),
    enabled: projectId !== null,
  })
  // Keeps a copy only if no earlier one belongs to the same document. For copies of note 4, note 4
  // and note 7, findIndex gives 0, 0 and 2, so positions 0 and 2 stay.
  const isFirstOfDocument = (copy: (typeof copies)[number], at: number) =>
    at ===
    copies.findIndex(
      other => other.entityType === copy.entityType && other.entityId === copy.entityId,
    )

  return copies.filter(isFirstOfDocument).map(({ id, entityType, entityId, name }) => {
    const common = {
      id: `recovery:${id}`,
      tone: 'warning',
      title: t('notices.recovery.title', { name: name.trim() || t('common.shared.untitled') }),
      dismissible: false,
    } as const
    if (entityType === 'note') {
      return { ...common, description: t('notices.recovery.noteDescription'), actions: [] }
    }
    const open = () => void openDocument({ projectId, type: entityType, id: entityId })
    return {
      ...common,
      description: t('notices.recovery.description'),
      actions: [{ label: t('common.open'), onSelect: open }],
    }
  })
}

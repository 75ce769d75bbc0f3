/*
 * Decides from backup settings and status whether the writer should be warned about their copies.
 * Three independent hooks cover readable copies, copies left as they were, and backups kept only
 * on this computer. They return at most one notice each, and an empty list while the data they
 * need has not arrived. Choices not to be reminded are kept outside the notices, so they outlast
 * the list in which they were made.
 */
import {
  useBackupCopySettings,
  useCarriedAnotherWay,
} from '@pages/foundation/data/backups/backup-copies'
import {
  useReadableBackupRequest,
  useReadableBackupStatus,
} from '@pages/foundation/data/backups/readable-backups'
import { reachesOtherComputers, useSyncStatus } from '@pages/foundation/data/sync/sync-status'
import { useSetupRecord } from '@pages/foundation/data/workspace/setup-record'
import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { useTranslation } from '@pages/foundation/texts/translate'
import { openProjectUuidAtom, useOpenProjectId } from '@pages/workspace/open-project'
import { useAtom, useAtomValue } from 'jotai'
import type { WorkspaceNotice } from './notice'
import { useBackupSettingsAction } from './use-backup-notices'

/** Books by uuid. Earlier releases kept a row id and the workspace's folder. */
const declinedReadableCopiesAtom = storedAtom<readonly string[]>('declinedReadableCopies', [])

/** Readable copies that fail, or that the project does not have yet. */
export function useReadableBackupNotices(): readonly WorkspaceNotice[] {
  const { t } = useTranslation()
  const { data: status } = useReadableBackupStatus(useOpenProjectId())
  const book = useAtomValue(openProjectUuidAtom)
  const workspace = useSetupRecord().data?.projectPath
  const [declined, setDeclined] = useAtom(declinedReadableCopiesAtom)
  const openSettings = useBackupSettingsAction(
    t('notices.readableBackup.settings'),
    'readable-backups',
  )
  const setUp = useBackupSettingsAction(t('notices.readableBackupSetup.setUp'), 'readable-backups')
  // Without a status it is unknown whether copies exist, so neither notice is raised.
  if (!status) return []
  const { projectId, enabled, destinationPath, lastError: reason } = status
  // A failure is told before the setup offer is considered. The reason is part of the id, so a
  // different error counts as a new notice even after the first was dismissed.
  if (enabled && reason) {
    return [
      {
        id: `readable-backup:${projectId}:${reason}`,
        tone: 'warning',
        title: t('notices.readableBackup.title'),
        description: t('notices.readableBackup.description', { reason }),
        actions: [openSettings],
        dismissible: true,
      },
    ]
  }
  // Either form of key silences the offer: the uuid, or row id and folder. Project 3 in the folder
  // /books gives 3:/books. The template turns a missing book into text, which does no harm because
  // the next line returns for it.
  const isDeclined = [book, `${projectId}:${workspace}`].some(each => declined.includes(`${each}`))
  // The offer needs a known book and workspace. Copies that are switched on but have no
  // destination still count as not set up.
  if (!book || !workspace || (enabled && destinationPath) || isDeclined) return []
  return [
    {
      id: `readable-backup-setup:${projectId}`,
      tone: 'warning',
      title: t('notices.readableBackupSetup.title'),
      description: t('notices.readableBackupSetup.description'),
      actions: [
        setUp,
        {
          label: t('notices.readableBackupSetup.dontRemind'),
          // Only the uuid is added, so new entries use the current form while older ones stay in
          // the list.
          onSelect: () => setDeclined([...declined, book]),
        },
      ],
      dismissible: false,
    },
  ]
}

/** Readable copies with other words than the workspace: they were left as they are. */
export function useLeftCopiesNotices(): readonly WorkspaceNotice[] {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  const { data: status } = useReadableBackupStatus(projectId)
  // Hooks must run on every render, so 0 fills in while no project is open.
  const { mutate } = useReadableBackupRequest(projectId ?? 0)
  const { leftCopies = [] } = status ?? {}
  const [file] = leftCopies
  // The first file is named in the text as an example, and the count covers them all. An empty
  // list leaves it undefined and ends here.
  if (!file) return []
  return [
    {
      id: `left-copies:${leftCopies.join()}`,
      tone: 'warning',
      title: t('notices.leftCopies.title'),
      description: t('notices.leftCopies.description', { count: leftCopies.length, file }),
      actions: [],
      dismissible: true,
      // Dismissing also sends a request to forget these copies, beyond hiding the notice.
      onDismiss: () => mutate('forget-left-copies'),
    },
  ]
}

/** Backups that would be lost together with this computer. */
export function useOffComputerBackupNotices(): readonly WorkspaceNotice[] {
  const { t } = useTranslation()
  const { data: copies } = useBackupCopySettings()
  const { isCarried, markCarried } = useCarriedAnotherWay(copies?.folder)
  const chooseFolder = useBackupSettingsAction(t('notices.offComputerBackup.chooseFolder'))
  const isShared = useSyncStatus(reachesOtherComputers)
  if (!copies?.folder || copies.problem || isCarried) return []
  const isElsewhere = copies.cloudProvider || copies.isOnOtherDrive || isShared
  // One of the three ways off this computer is enough, but only while copies are enabled. With
  // copies switched off, a cloud folder alone does not silence the warning.
  if (copies.enabled && isElsewhere) return []
  return [
    {
      id: 'off-computer-backup',
      tone: 'warning',
      title: t('notices.offComputerBackup.title'),
      description: t('notices.offComputerBackup.description'),
      actions: [
        chooseFolder,
        { label: t('notices.offComputerBackup.dontRemind'), onSelect: markCarried },
      ],
      dismissible: false,
    },
  ]
}

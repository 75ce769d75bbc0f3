import { useSetupRecord } from '@pages/foundation/data/workspace/setup-record'
import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { settingsPath } from '@pages/workspace/settings/settings-sections'
import { detectCloudSyncProvider } from '@shared/storage/cloud-sync-folder'
import { useAtom } from 'jotai'
import type { WorkspaceNotice } from './notice'

/** Cloud folders that the writer was warned about and chose to keep. */
const acceptedCloudFoldersAtom = storedAtom<readonly string[]>('acceptedCloudFolders', [])

export function useCloudFolderNotices(): readonly WorkspaceNotice[] {
  const { t } = useTranslation()
  const goTo = useGoTo()
  const { data: setup } = useSetupRecord()
  const [accepted, setAccepted] = useAtom(acceptedCloudFoldersAtom)
  const folder = setup?.projectPath
  const provider = folder ? detectCloudSyncProvider(folder) : null
  if (!folder || !provider || accepted.includes(folder)) return []
  return [
    {
      id: 'cloud-sync-folder',
      tone: 'warning',
      title: t('notices.cloudFolder.title', {
        provider: t(`cloudSyncFolder.providers.${provider}`),
      }),
      description: t('notices.cloudFolder.description'),
      actions: [
        {
          label: t('notices.cloudFolder.settings'),
          onSelect: () => void goTo(settingsPath('backups-sync')),
        },
        {
          label: t('notices.cloudFolder.accept'),
          onSelect: () => setAccepted([...accepted, folder]),
        },
      ],
      dismissible: false,
    },
  ]
}

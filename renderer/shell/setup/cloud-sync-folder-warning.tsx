/*
 * Shows a note when a folder path is recognised as lying in a cloud-synced folder, naming the
 * provider in the user's language.
 */
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import { detectCloudSyncProvider } from '@shared/storage/cloud-sync-folder'

interface CloudSyncFolderWarningProps {
  folderPath: string
  className?: string
}

export function CloudSyncFolderWarning({ folderPath, className }: CloudSyncFolderWarningProps) {
  const { t } = useTranslation()
  // The provider id also completes a translation key, so each id that detection can return needs a
  // text under cloudSyncFolder.providers.
  const provider = detectCloudSyncProvider(folderPath)
  if (!provider) return null
  return (
    <p role="note" className={mergeClassNames('mt-1 flex gap-2 text-xs text-pretty', className)}>
      <Glyph name="alert" className="mt-px flex-none" />
      {t('cloudSyncFolder.warning', { provider: t(`cloudSyncFolder.providers.${provider}`) })}
    </p>
  )
}

/*
 * Fetches the text statistics content of one folder and hands it to the panel. Until the content
 * arrives, a status row shows either a loading text or a failure with a retry button. The word
 * count comes from the caller and is only passed on.
 */
import { folderKeys } from '@pages/foundation/data/folders/folder-keys'
import { Button } from '@pages/foundation/kit/button'
import { TextStatsPanel } from '@pages/foundation/kit/sections/text-stats-panel'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useQuery } from '@tanstack/react-query'

/** What all segments below a folder come to. Their text is read when this is opened. */
export function FolderTextStats({
  folderId,
  wordCount,
}: {
  readonly folderId: number
  readonly wordCount: number
}) {
  const { t } = useTranslation()
  const { data, isError, refetch } = useQuery({
    queryKey: folderKeys.folderTextStats(folderId),
    queryFn: () => window.api.getFolderTextStatsContent(folderId),
  })
  // Data is tested before the error, so a refetch that fails later leaves the loaded panel in
  // place.
  if (data !== undefined) return <TextStatsPanel content={data} wordCount={wordCount} />
  return (
    <div role="status" className="flex items-center justify-between gap-2 p-3">
      {t(isError ? 'wordUsage.statsLoadFailed' : 'common.loading')}
      {isError && (
        <Button variant="secondary" size="xs" onClick={() => refetch()}>
          {t('common.retry')}
        </Button>
      )}
    </div>
  )
}

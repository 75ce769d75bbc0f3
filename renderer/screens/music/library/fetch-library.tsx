/*
 * Shows the button that fetches the music catalog, with a note above it after a failure. The
 * mutation supplies the progress and its own error, and the library supplies the error it holds.
 */
import RefreshIcon from '@hugeicons/core-free-icons/RefreshIcon'
import { useFetchMusicCatalog, useMusicLibrary } from '@pages/foundation/data/music/music-library'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'

/** The catalog is fetched only when the writer asks for it. */
export function FetchLibrary() {
  const { t } = useTranslation()
  // Either error shows the same note. It is hidden while a fetch is running, so a retry does not
  // look failed already.
  const { catalogError } = useMusicLibrary()
  const { mutate: fetchCatalog, isPending, isError } = useFetchMusicCatalog()
  return (
    <div className="grid gap-1">
      {(isError || catalogError) && !isPending && (
        <p role="status" className="px-2 text-xs text-muted-foreground">
          {t('music.fetchLibraryFailed')}
        </p>
      )}
      <Button variant="ghost" size="sm" disabled={isPending} onClick={() => fetchCatalog()}>
        <LineIcon icon={RefreshIcon} size={14} />
        {t(isPending ? 'music.working' : 'music.fetchLibrary')}
      </Button>
    </div>
  )
}

/*
 * Chooses what the music library shows: a loading text, a load failure, an invitation to fill an
 * empty library, or the two tabs for browsing and uploading. The chosen filter and the import
 * starter live at this level, above the screens that use them. Both the empty screen and the
 * upload tab start imports through the same function.
 */
import MusicNote03Icon from '@hugeicons/core-free-icons/MusicNote03Icon'
import Upload01Icon from '@hugeicons/core-free-icons/Upload01Icon'
import { useMusicLibrary } from '@pages/foundation/data/music/music-library'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@pages/foundation/kit/tabs'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { FetchLibrary } from './fetch-library'
import { MusicLibraryView } from './music-library-view'
import { MusicUploadTab, UploadButton, useStartImport } from './music-upload-tab'

const CENTRED = 'grid flex-1 place-content-center justify-items-center gap-3 text-center'

export function MusicLibraryPanel({ projectId }: { projectId: number }) {
  const { t } = useTranslation()
  const { songs, collections, isLoading, queries } = useMusicLibrary()
  // Kept above the tabs, so the chosen list doesn't depend on the library view staying mounted.
  // The value "all" is an id that the view knows without any loaded list.
  const [filter, setFilter] = useState('all')
  // Held here: the import that fills an empty library removes the button that started it.
  const startImport = useStartImport()

  if (isLoading)
    return <p className={`${CENTRED} text-muted-foreground`}>{t('music.loadingCollections')}</p>
  // One failed query is enough to replace the whole panel, even if the others have data.
  if (queries.some(query => query.isError))
    return (
      <InlineLoadFailure
        queries={queries}
        text={t('music.libraryLoadFailed')}
        className={CENTRED}
      />
    )
  // Loading and failure are ruled out above, so this really means an empty library. Collections
  // without any songs still lead to the tabs, where they can be downloaded.
  if (songs.length === 0 && collections.length === 0) {
    return (
      <div className={CENTRED}>
        <h2 className="font-serif text-lg">{t('music.emptyLibraryTitle')}</h2>
        <div className="flex gap-2">
          <UploadButton mode="files" onImport={startImport} />
          <UploadButton mode="folder" onImport={startImport} />
        </div>
        <FetchLibrary />
      </div>
    )
  }
  return (
    <Tabs defaultValue="home" className="min-h-64 flex-1 gap-2">
      <TabsList className="w-fit">
        <TabsTrigger value="home" className="flex items-center gap-1.5">
          <LineIcon icon={MusicNote03Icon} />
          {t('common.shared.home')}
        </TabsTrigger>
        <TabsTrigger value="upload" className="flex items-center gap-1.5">
          <LineIcon icon={Upload01Icon} />
          {t('common.shared.upload')}
        </TabsTrigger>
      </TabsList>
      <TabsContent value="home">
        <MusicLibraryView {...{ projectId, filter }} onFilterChange={setFilter} />
      </TabsContent>
      <TabsContent value="upload">
        <MusicUploadTab onImport={startImport} />
      </TabsContent>
    </Tabs>
  )
}

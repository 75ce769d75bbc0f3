/*
 * Brings music into the library from a file chooser, a folder chooser or a drop. The buttons and
 * the drop area only report what was asked for through onImport; the function made by
 * useStartImport runs the import and shows a toast with the outcome. Its owner passes it down, so
 * several buttons and screens can share one starter.
 */
import FolderOpenIcon from '@hugeicons/core-free-icons/FolderOpenIcon'
import MusicNote03Icon from '@hugeicons/core-free-icons/MusicNote03Icon'
import Upload01Icon from '@hugeicons/core-free-icons/Upload01Icon'
import { useIsMusicBusy, useMusicImport } from '@pages/foundation/data/music/music-library'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { MusicImportResult } from '@shared/music/music-records'
import { useState } from 'react'

/**
 * The two words ask for a chooser; an array carries files that were already dropped.
 */
type ImportInput = 'files' | 'folder' | readonly File[]
type WithImport = { readonly onImport: (input: ImportInput) => void }

export function useStartImport() {
  const { t } = useTranslation()
  const isBusy = useIsMusicBusy()
  const { mutate } = useMusicImport()
  // Any added track counts as success, even if others were skipped: 4 added and 2 skipped reports
  // 4. With none added, 3 skipped means nothing new was found, and 0 skipped means nothing was
  // picked.
  const report = ({ added, skipped }: MusicImportResult) => {
    if (added > 0) toast.success(t('music.tracksAdded', { count: added }))
    else toast.warning(t(skipped > 0 ? 'music.noNewAudio' : 'music.noFilesSelected'))
  }
  return (input: ImportInput) => {
    // The length check is meant for arrays: a drop of selected text has no files and stops here,
    // while "files" and "folder" are non-empty strings and pass. The busy check covers drops,
    // which no disabled button holds back.
    if (!isBusy && input.length > 0) mutate(input, { onSuccess: report })
  }
}

export function UploadButton({ mode, onImport }: WithImport & { mode: 'files' | 'folder' }) {
  const { t } = useTranslation()
  const isFolder = mode === 'folder'
  return (
    <Button
      variant={isFolder ? 'secondary' : 'default'}
      disabled={useIsMusicBusy()}
      onClick={() => onImport(mode)}
    >
      <LineIcon icon={isFolder ? FolderOpenIcon : Upload01Icon} />
      {t(isFolder ? 'common.shared.chooseFolder' : 'common.shared.chooseFiles')}
    </Button>
  )
}

export function MusicUploadTab({ onImport }: WithImport) {
  const { t } = useTranslation()
  const [isDraggedOver, setIsDraggedOver] = useState(false)
  return (
    <div className="flex h-full flex-col items-center gap-2 overflow-y-auto rounded-md border border-border p-4 text-center">
      <fieldset
        aria-label={t('music.dragMusicHere')}
        className={mergeClassNames(
          'grid w-full flex-1 place-content-center justify-items-center gap-2 rounded-md border border-dashed border-border p-4',
          isDraggedOver && 'border-primary bg-(--wash)',
        )}
        onDragOver={event => {
          // Without this the browser would not allow a drop on the area.
          event.preventDefault()
          setIsDraggedOver(true)
        }}
        onDragLeave={() => setIsDraggedOver(false)}
        onDrop={event => {
          // Keeps the browser from handling the dropped file itself, for example by opening it.
          event.preventDefault()
          setIsDraggedOver(false)
          // Copies the FileList into a real array, the form ImportInput expects, while the event's
          // data can still be read.
          onImport([...event.dataTransfer.files])
        }}
      >
        <LineIcon icon={MusicNote03Icon} size={32} className="text-muted-foreground" />
        <h2 className="font-serif text-lg">{t('music.dragMusicHere')}</h2>
        <p className="text-muted-foreground">{t('music.supportedFormats')}</p>
        <UploadButton mode="files" onImport={onImport} />
      </fieldset>
      <p className="flex w-full items-center gap-3 text-muted-foreground before:h-px before:flex-1 before:bg-border after:h-px after:flex-1 after:bg-border">
        {t('music.or')}
      </p>
      <UploadButton mode="folder" onImport={onImport} />
      <p className="text-xs text-muted-foreground">{t('music.addMusicFolder')}</p>
    </div>
  )
}

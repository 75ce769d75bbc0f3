/*
 * Gives the buttons that act on one list of music: download or remove for a collection, rename and
 * delete for a playlist. Removal goes through a confirmation dialog whose open state is kept in
 * the component. The shared busy flag disables the download and delete buttons, while each change
 * reports its outcome through the promise of its mutation.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import Download01Icon from '@hugeicons/core-free-icons/Download01Icon'
import Loading03Icon from '@hugeicons/core-free-icons/Loading03Icon'
import PencilEdit01Icon from '@hugeicons/core-free-icons/PencilEdit01Icon'
import { useChangeCollection, useIsMusicBusy } from '@pages/foundation/data/music/music-library'
import { useRemovePlaylist, useRenamePlaylist } from '@pages/foundation/data/music/music-playlists'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { MusicCollection, MusicPlaylist } from '@shared/music/music-records'
import { useState } from 'react'
import { PlaylistNameDialog } from './playlist-name-dialog'

/** Downloads without a question; asks before it removes a download. */
export function CollectionDownloadButton({ collection }: { collection: MusicCollection }) {
  const { t } = useTranslation()
  // This hook is not told which collection is meant, so the button can be disabled by other work.
  // The spinner therefore depends on `change` instead.
  const isBusy = useIsMusicBusy()
  const [isAsking, setIsAsking] = useState(false)
  const change = useChangeCollection()
  const { installed, title: name } = collection
  // Serves both directions: a click runs it directly for a download, the dialog runs it for a
  // removal. `installed` is the value from the render in which it was started, so the message fits
  // what was asked for. Both outcomes are handled, so a failed change does not leave a rejected
  // promise behind.
  const run = () =>
    change.mutateAsync(collection).then(
      () => {
        // Closes the dialog only on success; after a failure it stays open for another try. For a
        // download it was never open, and this changes nothing.
        setIsAsking(false)
        toast.success(t(installed ? 'music.collectionRemoved' : 'music.collectionReady', { name }))
      },
      () => toast.error(t('music.couldNotUpdateCollection')),
    )
  const label = installed
    ? t('music.removeDownload')
    : t('music.downloadSongs', { count: collection.tracks.length })
  // `change.variables` is the collection as it was handed over, so the spinner appears for a
  // download but not for a removal. While busy, the dialog ignores requests to close, and only
  // `run` can close it. The button stays focusable when disabled, so keyboard focus is not lost
  // during the work.
  return (
    <>
      <Button
        variant="ghost"
        size="iconSm"
        tooltip={label}
        aria-label={isBusy ? t('music.working') : label}
        disabled={isBusy}
        focusableWhenDisabled
        onClick={installed ? () => setIsAsking(true) : run}
      >
        {change.isPending && !change.variables.installed ? (
          <LineIcon icon={Loading03Icon} className="animate-spin" />
        ) : (
          <LineIcon icon={installed ? Delete02Icon : Download01Icon} />
        )}
      </Button>
      <DeleteConfirmDialog
        open={isAsking}
        onOpenChange={open => isBusy || setIsAsking(open)}
        title={t('music.removeDownloadQuestion', { name })}
        description={t('music.canDownloadAgain')}
        confirmText={t('music.removeDownload')}
        loading={isBusy}
        loadingText={t('music.working')}
        onConfirm={run}
      />
    </>
  )
}

/**
 * `onDeleted` is called only after the removal has succeeded.
 */
type PlaylistButtonsProps = { readonly playlist: MusicPlaylist; readonly onDeleted: () => void }

export function PlaylistButtons({ playlist: { id, name }, onDeleted }: PlaylistButtonsProps) {
  const { t } = useTranslation()
  const isBusy = useIsMusicBusy()
  const [isAsking, setIsAsking] = useState(false)
  // Bound to the playlist's id here, so the name dialog can call `mutateAsync` with what it saves.
  // The removal below gets the id only when it is confirmed.
  const rename = useRenamePlaylist(id)
  const remove = useRemovePlaylist()
  // The empty handler absorbs a failed removal, so that the rejection does not go unhandled and
  // `onDeleted` is skipped. Unlike the collection's dialog, this one may be closed while the work
  // is running.
  return (
    <>
      <PlaylistNameDialog mode="rename" name={name} onSave={rename.mutateAsync}>
        <Button variant="ghost" size="iconSm" tooltip={t('music.renamePlaylist')}>
          <LineIcon icon={PencilEdit01Icon} />
        </Button>
      </PlaylistNameDialog>
      <Button
        variant="ghost"
        size="iconSm"
        tooltip={t('music.deletePlaylist')}
        disabled={isBusy}
        focusableWhenDisabled
        onClick={() => setIsAsking(true)}
      >
        <LineIcon icon={Delete02Icon} />
      </Button>
      <DeleteConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title={t('music.deletePlaylistQuestion', { name })}
        description={t('music.songsStayInLibrary')}
        confirmText={t('music.deletePlaylist')}
        loading={isBusy}
        onConfirm={() => remove.mutateAsync(id).then(onDeleted, () => {})}
      />
    </>
  )
}

/*
 * Asks for a playlist name, both for a new playlist and for renaming one. The trigger opens the
 * dialog and fills the field; submitting passes the trimmed name to onSave, and the dialog closes
 * once that promise resolves. The mode changes the wording alone, so the caller decides what
 * saving does.
 */
import { useIsMusicBusy } from '@pages/foundation/data/music/music-library'
import { Button } from '@pages/foundation/kit/button'
import { Input } from '@pages/foundation/kit/fields/input'
import {
  Dialog,
  DialogContent,
  DialogFooter,
  DialogHeader,
  DialogTitle,
  DialogTrigger,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { MAX_PLAYLIST_NAME_LENGTH } from '@shared/music/music-records'
import { type ReactElement, useState } from 'react'

type PlaylistNameDialogProps = {
  readonly mode: 'create' | 'rename'
  /** What the field holds at each opening. */
  readonly name: string
  /** The dialog stays open when this rejects. */
  readonly onSave: (name: string) => Promise<unknown>
  /** The button that opens it. */
  readonly children: ReactElement
}

export function PlaylistNameDialog({ mode, name, onSave, children }: PlaylistNameDialogProps) {
  const { t } = useTranslation()
  const isBusy = useIsMusicBusy()
  const [isOpen, setIsOpen] = useState(false)
  const [text, setText] = useState('')
  const isNew = mode === 'create'
  return (
    <Dialog
      open={isOpen}
      onOpenChange={open => {
        // Refills the field at each opening, which drops text left from a cancelled edit and picks
        // up a name changed since.
        if (open) setText(name)
        setIsOpen(open)
      }}
    >
      <DialogTrigger render={children} />
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t(isNew ? 'music.newPlaylist' : 'music.renamePlaylist')}</DialogTitle>
        </DialogHeader>
        <form
          onSubmit={event => {
            // Stops the browser from submitting the form itself, which would reload the page.
            event.preventDefault()
            // "  Rain " is saved as "Rain". The empty rejection handler keeps the dialog open with
            // the typed text and avoids an unhandled rejection; telling the user about the failure
            // is left to onSave.
            onSave(text.trim()).then(
              () => setIsOpen(false),
              () => {},
            )
          }}
        >
          <Input
            aria-label={t('music.playlistName')}
            placeholder={t('music.playlistName')}
            maxLength={MAX_PLAYLIST_NAME_LENGTH}
            value={text}
            onChange={event => setText(event.target.value)}
          />
          <DialogFooter>
            <Button type="submit" disabled={isBusy || !text.trim()}>
              {t(isNew ? 'common.shared.create' : 'common.save')}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}

/*
 * Lets the user move and zoom a chosen photo, then stores it with its frame. The frame is a draft
 * in local state that `PhotoViewport` and the slider both change, so each shows what the other
 * did. Cancelling drops the draft, and nothing reaches the profile before `save`.
 */
import ZoomInAreaIcon from '@hugeicons/core-free-icons/ZoomInAreaIcon'
import ZoomOutAreaIcon from '@hugeicons/core-free-icons/ZoomOutAreaIcon'
import { useUpdateWorkspaceProfile } from '@pages/foundation/data/workspace/workspace-profile'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Slider } from '@pages/foundation/kit/fields/slider'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { type AvatarFrame, MAX_ZOOM, MIN_ZOOM } from './avatar-frame'
import { PhotoViewport } from './photo-viewport'

type ProfilePhotoDialogProps = {
  readonly image: { readonly id: number; readonly url: string }
  readonly currentFrame: AvatarFrame
  /**
   * Called on cancel, on dismissal and after a successful save. The owner must then stop rendering
   * the dialog, which has no closed state of its own.
   */
  readonly onClose: () => void
}

/** Mounted while it is open, so each opening starts from `currentFrame`. */
export function ProfilePhotoDialog(props: ProfilePhotoDialogProps) {
  const { image, currentFrame, onClose } = props
  const { t } = useTranslation()
  // `setFrame` goes to the viewport as it is: it accepts the functions of the latest frame sent
  // from there, and its stable identity keeps the wheel listener attached.
  const [frame, setFrame] = useState(currentFrame)
  const { mutate: update, isPending } = useUpdateWorkspaceProfile()
  // The id and the frame go out in one update, so the profile does not get the new photo with the
  // old position. The dialog closes on success only; after a failure it stays with the draft
  // intact, and saving can be tried again.
  const save = () =>
    update(
      {
        avatarImageId: image.id,
        avatarPositionX: frame.x,
        avatarPositionY: frame.y,
        avatarZoom: frame.zoom,
      },
      { onSuccess: onClose },
    )
  // The slider changes `zoom` alone. `x` and `y` are shares of the overflow, so they stay valid at
  // any zoom: a square photo with `x` at 50 has left -50 at zoom 2 and -100 at zoom 3, and its
  // centre stays in the middle.
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('profile.photo.title')}</DialogTitle>
          <DialogDescription>{t('profile.photo.description')}</DialogDescription>
        </DialogHeader>
        <PhotoViewport imageUrl={image.url} frame={frame} onChange={setFrame} />
        <div className="mx-auto mt-4 flex w-72 items-center gap-2 text-muted-foreground">
          <LineIcon icon={ZoomOutAreaIcon} className="flex-none" />
          <Slider
            min={MIN_ZOOM}
            max={MAX_ZOOM}
            step={0.01}
            value={frame.zoom}
            disabled={isPending}
            getAriaLabel={() => t('common.zoom')}
            onValueChange={zoom => setFrame({ ...frame, zoom: Number(zoom) })}
          />
          <LineIcon icon={ZoomInAreaIcon} className="flex-none" />
        </div>
        <DialogFooter>
          <Button variant="outline" disabled={isPending} onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button disabled={isPending} onClick={save}>
            {t('profile.photo.save')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

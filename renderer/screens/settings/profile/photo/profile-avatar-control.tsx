/*
 * Shows the avatar as a button and changes it in two stages. The image selector yields an id,
 * which is looked up among the workspace images and kept as `chosen`; that mounts the dialog in
 * which the photo is framed and saved. Choosing alone stores nothing. Removal skips both stages
 * and clears the image id directly.
 */
import PencilEdit01Icon from '@hugeicons/core-free-icons/PencilEdit01Icon'
import { ImageSelectorDialog } from '@pages/features/images/image-selector-dialog'
import {
  useUpdateWorkspaceProfile,
  useWorkspaceImages,
  type WorkspaceProfile,
} from '@pages/foundation/data/workspace/workspace-profile'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useRef, useState } from 'react'
import { DEFAULT_FRAME, storedFrame } from './avatar-frame'
import { ProfileAvatarImage } from './profile-avatar-image'
import { ProfilePhotoDialog } from './profile-photo-dialog'

type Props = { readonly name: string; readonly profile: WorkspaceProfile | undefined }

export function ProfileAvatarControl({ name, profile }: Props) {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  const button = useRef<HTMLButtonElement>(null)
  const [isPicking, setIsPicking] = useState(false)
  // Set from the choice until the framing dialog closes, and the dialog is mounted just as long.
  // An id that is not found, or a list that has not loaded yet, leaves it undefined, so no dialog
  // opens.
  const [chosen, setChosen] = useState<{ id: number; url: string }>()
  const images = useWorkspaceImages(isPicking).data
  const update = useUpdateWorkspaceProfile()
  // Without a photo, be it unset or not loaded yet, the avatar shows initials, the label speaks of
  // choosing instead of changing, and there is no remove button.
  const photo = profile?.avatarImage
  // This frame describes the stored photo only. Choosing that same photo again opens the dialog
  // with it, while any other photo starts from `DEFAULT_FRAME`, centred at zoom 1, since a
  // position picked for one image means nothing for another.
  const frame = storedFrame(profile)
  return (
    <div className="group relative w-fit">
      <ImageSelectorDialog
        ofAllProjects
        projectId={projectId}
        open={isPicking}
        onOpenChange={setIsPicking}
        selectedImageId={photo?.id}
        onImageChange={id => setChosen(images?.find(image => image.id === id))}
      >
        <button
          ref={button}
          type="button"
          aria-label={t(`profile.avatar.${photo ? 'changeAria' : 'chooseAria'}`)}
          className="group/photo relative block rounded-full ring-4 ring-background"
        >
          <ProfileAvatarImage
            {...{ name, frame }}
            imageUrl={photo?.url}
            className="size-24 text-2xl"
          />
          <span className="absolute inset-0 grid place-items-center rounded-full bg-black/55 text-white opacity-0 transition-opacity group-hover/photo:opacity-100 group-focus-visible/photo:opacity-100">
            <LineIcon icon={PencilEdit01Icon} />
          </span>
        </button>
      </ImageSelectorDialog>
      {photo && (
        <div className="absolute end-0 top-0 flex rounded-full bg-background opacity-0 group-focus-within:opacity-100 group-hover:opacity-100">
          <Button
            variant="outline"
            size="iconXs"
            className="rounded-full"
            tooltip={t('profile.avatar.remove')}
            disabled={update.isPending}
            onClick={() => {
              // this button is removed with the photo
              button.current?.focus()
              // Position and zoom are not sent along. They do no harm to a later photo, because
              // the dialog saves its own values together with the new id.
              update.mutate({ avatarImageId: null })
            }}
          >
            <Glyph name="cross" />
          </Button>
        </div>
      )}
      {chosen && (
        <ProfilePhotoDialog
          image={chosen}
          currentFrame={chosen.id === photo?.id ? frame : DEFAULT_FRAME}
          onClose={() => setChosen(undefined)}
        />
      )}
    </div>
  )
}

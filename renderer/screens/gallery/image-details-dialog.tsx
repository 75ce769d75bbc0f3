/*
 * Shows one image large beside its name, dimensions, file size, tags, places of use and two
 * actions. The parts keep no copy of the image: they read the `image` handed down, so a new name
 * shows once the caller passes a newer record. Renaming and downloading run through `attempt` with
 * a translated failure text, while deleting goes through a second dialog that asks first.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import Download01Icon from '@hugeicons/core-free-icons/Download01Icon'
import { DeleteImageDialog } from '@pages/features/images/delete-image-dialog'
import { TagManager } from '@pages/features/tags/tag-manager'
import {
  type ProjectImage,
  useDownloadImage,
  useUpdateImage,
} from '@pages/foundation/data/images/project-images'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Captioned } from '@pages/foundation/kit/captioned'
import { Dialog, DialogContent, DialogTitle } from '@pages/foundation/kit/popups/dialog'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { InlineEditInput } from '@pages/workspace/names/inline-edit-input'
import { useRef, useState } from 'react'
import { formatImageFileSize } from './image-file-size'
import { ImageUsageList } from './image-usage-list'

type OfImage = { readonly image: ProjectImage }

/**
 * Mounting opens it: `open` is fixed, and a change of the dialog's open state only calls
 * `onClose`, so the caller has to stop rendering it.
 */
export function ImageDetailsDialog({ image, onClose }: OfImage & { readonly onClose: () => void }) {
  const { t } = useTranslation()
  // A dimension that is null or 0 gives the "unknown" text for the pair; 1920 and 1080 give `1920
  // × 1080`.
  const { id, project_id, width, height } = image
  // Serves as both `ref` and `initialFocus`, so the focus starts on the popup itself and not on a
  // control within, such as the editable name.
  const popup = useRef<HTMLDivElement>(null)
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent
        ref={popup}
        initialFocus={popup}
        className="flex max-w-5xl gap-6 max-sm:flex-col"
      >
        <div className="h-[min(70vh,40rem)] min-w-0 flex-1 rounded-md bg-muted max-sm:h-[40vh] max-sm:flex-none">
          <img src={image.url} alt={image.name} className="size-full object-scale-down" />
        </div>
        <div className="flex w-64 flex-none flex-col gap-4 max-sm:w-full">
          <DialogTitle className="sr-only">{image.name}</DialogTitle>
          <ImageName image={image} />
          <div className="grid grid-cols-2 tabular-nums">
            <Captioned caption={t('common.shared.dimensions')}>
              {width && height ? `${width} × ${height}` : t('gallery.imageDialog.unknown')}
            </Captioned>
            <Captioned caption={t('gallery.imageDialog.fileSize')}>
              {formatImageFileSize(image.file_size)}
            </Captioned>
          </div>
          <TagManager projectId={project_id} entityType="image" entityId={id} />
          <ImageUsageList projectId={project_id} imageId={id} />
          <div className="mt-auto flex gap-2">
            <DownloadButton image={image} />
            <DeleteButton image={image} />
          </div>
        </div>
      </DialogContent>
    </Dialog>
  )
}

function ImageName({ image }: OfImage) {
  const { t } = useTranslation()
  const { mutateAsync: update } = useUpdateImage()
  // The toast waits for the update. A rejection skips it and travels on to `attempt`, so success
  // and failure are never both announced.
  const rename = async (name: string) => {
    await update({ id: image.id, name })
    toast.success(t('gallery.imageDialog.nameUpdated'))
  }
  return (
    <InlineEditInput
      aria-label={t('gallery.imageDialog.name')}
      className="me-6 -ms-1 truncate rounded-sm px-1 font-serif text-lg font-medium hover:bg-(--wash)"
      value={image.name}
      onSave={name => attempt(() => rename(name), t('gallery.imageDialog.failedUpdateName'))}
    />
  )
}

function DownloadButton({ image }: OfImage) {
  const { t } = useTranslation()
  // `isPending` disables the button while a download runs, so a second click can't start another.
  const { mutateAsync, isPending } = useDownloadImage()
  // Three outcomes: a truthy result is announced, a falsy one ends without a message, and a
  // rejection goes to `attempt` with the failure text.
  const download = async () => {
    if (await mutateAsync(image.id)) toast.success(t('gallery.imageDialog.downloaded'))
  }
  return (
    <Button
      variant="outline"
      disabled={isPending}
      onClick={() => attempt(download, t('gallery.imageDialog.downloadFailed'))}
    >
      <LineIcon icon={Download01Icon} />
      {t('gallery.imageDialog.download')}
    </Button>
  )
}

/** Both dialogs close when the image leaves the gallery's list. */
function DeleteButton({ image }: OfImage) {
  const { t } = useTranslation()
  // Belongs to the question alone, so cancelling it leaves the details open.
  const [isAsking, setIsAsking] = useState(false)
  return (
    <>
      <Button variant="ghost" onClick={() => setIsAsking(true)}>
        <LineIcon icon={Delete02Icon} />
        {t('common.delete')}
      </Button>
      <DeleteImageDialog image={image} open={isAsking} onOpenChange={setIsAsking} />
    </>
  )
}

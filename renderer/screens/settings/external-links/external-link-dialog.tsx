/*
 * Shows the form for an external link in a dialog, to add one or to edit the one it is given. The
 * link prop decides on the title, the initial values and which mutation runs. The dialog is open
 * for as long as it is mounted, so the parent closes it by removing it in onClose.
 */
import {
  ExternalLinkForm,
  type ExternalLinkValues,
} from '@pages/editor/menus/links/external-link-form'
import {
  type ExternalLink,
  useCreateExternalLink,
  useUpdateExternalLink,
} from '@pages/foundation/data/links/external-links'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'

type ExternalLinkDialogProps = {
  readonly projectId: number
  /** Null for a new link. */
  readonly link: ExternalLink | null
  readonly onClose: () => void
}

export function ExternalLinkDialog({ projectId, link, onClose }: ExternalLinkDialogProps) {
  const { t } = useTranslation()
  const creation = useCreateExternalLink(projectId)
  const update = useUpdateExternalLink(projectId)
  // Both hooks run on every render, as hooks must not be conditional; only the state of the one in
  // use is shown.
  const { isPending, error } = link ? update : creation
  const save = (values: ExternalLinkValues, onStored: () => void) => {
    // Runs only once the link is stored. After a failure the dialog stays open with the message
    // below the form.
    const onSuccess = () => {
      onStored()
      onClose()
    }
    if (link) return update.mutate({ id: link.id, changes: values }, { onSuccess })
    creation.mutate(values, { onSuccess })
  }
  return (
    <Dialog open isSaving={isPending} onOpenChange={onClose}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t(link ? 'externalLinks.edit' : 'externalLinks.add')}</DialogTitle>
          {link && <DialogDescription>{t('externalLinks.editDescription')}</DialogDescription>}
        </DialogHeader>
        <ExternalLinkForm
          initial={link ? { title: link.title, url: link.url, note: link.note ?? '' } : undefined}
          isSaving={isPending}
          onSubmit={save}
          onCancel={onClose}
        />
        {error && (
          <p role="alert" className="mt-2 text-destructive text-xs">
            {error.message}
          </p>
        )}
      </DialogContent>
    </Dialog>
  )
}

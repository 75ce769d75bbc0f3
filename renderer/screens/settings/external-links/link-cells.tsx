/*
 * Provides two cells of the external links table: a summary of the link, and the buttons that edit
 * or delete it. Editing is handed to the parent through onEdit, whereas deleting is done here,
 * after a confirmation. Both buttons have only an icon, so their accessible names combine the
 * action with the link's title to tell the rows apart.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import PencilEdit02Icon from '@hugeicons/core-free-icons/PencilEdit02Icon'
import {
  type ExternalLink,
  useDeleteExternalLink,
} from '@pages/foundation/data/links/external-links'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { askToConfirm } from '@pages/foundation/kit/popups/confirm'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { OutsideLink } from '../frame/outside-link'

/**
 * Title and address are cut to one line, and their title attributes give the full text on hover.
 * The note is cut after two lines, and takes no space when it is null or empty.
 */
export const LinkSummary = ({ link }: { readonly link: ExternalLink }) => (
  <div className="grid grid-cols-1 py-2">
    <span className="truncate" title={link.title}>
      {link.title}
    </span>
    <OutsideLink
      href={link.url}
      title={link.url}
      className="w-fit max-w-full truncate text-muted-foreground text-xs hover:underline"
    >
      {link.url}
    </OutsideLink>
    {link.note && (
      <span className="wrap-anywhere line-clamp-2 whitespace-normal text-xs italic">
        {link.note}
      </span>
    )}
  </div>
)

type LinkActionsProps = {
  readonly link: ExternalLink
  readonly onEdit: (link: ExternalLink) => void
}

export function LinkActions({ link, onEdit }: LinkActionsProps) {
  const { t } = useTranslation()
  // The project id comes from the link itself, so the table need not pass it. The async form
  // returns a promise, which attempt below can wait for.
  const { mutateAsync: deleteLink } = useDeleteExternalLink(link.project_id)
  const remove = async () => {
    const isConfirmed = await askToConfirm({
      title: t('common.shared.deleteExternalLink'),
      description: t('externalLinks.deleteDescription', { title: link.title }),
      confirmText: t('common.delete'),
    })
    // A declined confirmation ends here, with nothing deleted.
    if (isConfirmed) await attempt(() => deleteLink(link.id))
  }
  return (
    <span className="flex justify-end gap-1">
      <Button
        variant="ghost"
        size="iconXs"
        tooltip={t('common.edit')}
        aria-label={t('common.shared.actionOn', { action: t('common.edit'), name: link.title })}
        onClick={() => onEdit(link)}
      >
        <LineIcon icon={PencilEdit02Icon} size={14} />
      </Button>
      <Button
        variant="ghost"
        size="iconXs"
        className="hover:text-destructive"
        tooltip={t('common.shared.deleteExternalLink')}
        aria-label={t('common.shared.actionOn', {
          action: t('common.shared.deleteExternalLink'),
          name: link.title,
        })}
        onClick={remove}
      >
        <LineIcon icon={Delete02Icon} size={14} />
      </Button>
    </span>
  )
}

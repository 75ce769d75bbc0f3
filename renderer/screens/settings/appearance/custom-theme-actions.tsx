/*
 * Renders the save, export and delete buttons for a stored custom theme. Saving and exporting work
 * on a record merged from the stored theme and the current draft, whereas deletion needs only the
 * stored id. Each handler runs through `attempt` with the text for its own failure, so the async
 * functions have no catch blocks.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import Upload01Icon from '@hugeicons/core-free-icons/Upload01Icon'
import {
  useDeleteCustomTheme,
  useUpdateCustomTheme,
} from '@pages/foundation/data/preferences/custom-themes'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { askToConfirm } from '@pages/foundation/kit/popups/confirm'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { CustomTheme } from '@themes/theme/appearance'
import { createThemeFile } from '@themes/theme/theme-file'
import type { EditedTheme } from './use-theme-draft'

type CustomThemeActionsProps = {
  readonly theme: EditedTheme
  readonly stored: CustomTheme
}

/** What can be done only with a theme of the writer's own: save over it, export it, delete it. */
export function CustomThemeActions({ theme, stored }: CustomThemeActionsProps) {
  const { t } = useTranslation()
  const update = useUpdateCustomTheme()
  const deletion = useDeleteCustomTheme()
  // Only tokens and options come from the draft. The id and name stay as stored, so saving updates
  // this theme instead of making another.
  const edited = { ...stored, tokens: theme.tokens, options: theme.options }

  const save = async () => {
    // A rejection here skips the lines below, so the draft is still there for another try.
    await update.mutateAsync(edited)
    theme.discard()
    toast.success(t('workspace.theme.customTheme.saved'))
  }
  const exportFile = async () => {
    // The export includes edits that haven't been saved, and leaves the draft as it is.
    const file = createThemeFile(edited)
    // Dispatch is synchronous and hands over the same object that is stringified below, so a
    // listener that changed it would change the exported contents too.
    window.dispatchEvent(new CustomEvent('larkspine-theme-export', { detail: file }))
    const contents = JSON.stringify(file, null, 2)
    const path = await window.api.saveExportFile({ kind: 'theme', fileName: file.slug, contents })
    // Without a path there is no success message, and no error either.
    if (path) toast.success(t('workspace.theme.customTheme.exported'))
  }
  const remove = async () => {
    const isConfirmed = await askToConfirm({
      title: t('workspace.theme.customTheme.delete'),
      description: t('workspace.theme.customTheme.deleteDescription', { name: stored.name }),
      confirmText: t('common.delete'),
    })
    if (!isConfirmed) return
    await deletion.mutateAsync(stored.id)
    // The draft goes only after the deletion has succeeded; an unchanged theme has nothing to
    // discard.
    if (theme.isChanged) theme.discard()
  }
  return (
    <>
      {theme.isChanged && (
        <Button
          size="sm"
          disabled={update.isPending}
          onClick={() => attempt(save, t('workspace.theme.customTheme.errors.saveFailed'))}
        >
          {t('common.save')}
        </Button>
      )}
      <Button
        variant="ghost"
        size="iconSm"
        tooltip={t('workspace.theme.customTheme.export')}
        onClick={() => attempt(exportFile, t('workspace.theme.customTheme.errors.exportFailed'))}
      >
        <LineIcon icon={Upload01Icon} />
      </Button>
      <Button
        variant="ghost"
        size="iconSm"
        className="hover:text-destructive"
        tooltip={t('workspace.theme.customTheme.delete')}
        onClick={() => attempt(remove, t('workspace.theme.customTheme.errors.deleteFailed'))}
      >
        <LineIcon icon={Delete02Icon} />
      </Button>
    </>
  )
}

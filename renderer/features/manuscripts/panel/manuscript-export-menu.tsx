import Upload01Icon from '@hugeicons/core-free-icons/Upload01Icon'
import {
  EXPORT_FORMAT_ICONS,
  EXPORT_FORMATS,
  type ExportFormat,
} from '@pages/features/publication/export-formats'
import { ExportIcon } from '@pages/features/publication/export-icon'
import { dismissExportNotice } from '@pages/features/publication/export-notice'
import { useExport } from '@pages/features/publication/use-export'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useIncludesCover } from '../manuscript-state'

export function ManuscriptExportMenu({ manuscriptId }: { readonly manuscriptId: number }) {
  const { t } = useTranslation()
  const [includeCover] = useIncludesCover(manuscriptId)
  const { runningFormat, start } = useExport(async (format: ExportFormat) => {
    const { exportManuscript } = await import('@pages/features/publication/export-manuscript')
    return exportManuscript(format, manuscriptId, { includeCover })
  })
  const isBusy = runningFormat !== undefined
  return (
    <DropdownMenu onOpenChange={isOpen => isOpen && dismissExportNotice()}>
      <DropdownMenuTrigger
        render={
          <Button
            variant="ghost"
            size="iconXs"
            aria-busy={isBusy}
            tooltip={t('common.export')}
            tooltipPosition="bottom"
          />
        }
      >
        <ExportIcon icon={Upload01Icon} isBusy={isBusy} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="center" className="w-56">
        {EXPORT_FORMATS.map(format => (
          <DropdownMenuItem key={format} disabled={isBusy} onClick={() => start(format)}>
            <ExportIcon icon={EXPORT_FORMAT_ICONS[format]} isBusy={format === runningFormat} />
            {t(`editor.menu.exportAs${format}`)}
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

import {
  DOCUMENT_EXPORT_FORMATS,
  type DocumentExportFormat,
  EXPORT_FORMAT_ICONS,
} from '@pages/features/publication/export-formats'
import { ExportIcon } from '@pages/features/publication/export-icon'
import { useExport } from '@pages/features/publication/use-export'
import { useTranslation } from '@pages/foundation/texts/translate'
import { EditorSettingsAction, SettingsGroup } from './settings-row'

export type ExportAs = (format: DocumentExportFormat) => Promise<string | null>

export function ExportButtons({ onExport }: { readonly onExport: ExportAs }) {
  const { t } = useTranslation()
  const { runningFormat, start } = useExport(onExport, { announcesSuccess: true })
  return (
    <SettingsGroup>
      {DOCUMENT_EXPORT_FORMATS.map(format => (
        <EditorSettingsAction
          key={format}
          disabled={runningFormat !== undefined}
          onClick={() => start(format)}
        >
          <ExportIcon icon={EXPORT_FORMAT_ICONS[format]} isBusy={format === runningFormat} />
          {t(`editor.menu.exportAs${format}`)}
        </EditorSettingsAction>
      ))}
    </SettingsGroup>
  )
}

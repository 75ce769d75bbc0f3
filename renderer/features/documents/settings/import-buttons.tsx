import Download01Icon from '@hugeicons/core-free-icons/Download01Icon'
import Files01Icon from '@hugeicons/core-free-icons/Files01Icon'
import Loading03Icon from '@hugeicons/core-free-icons/Loading03Icon'
import type { SourceFormat } from '@pages/editor/import/file-to-document'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { chooseFiles } from '@pages/foundation/kit/pictures/choose-files'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { settingsPath } from '@pages/workspace/settings/settings-sections'
import { storageFailureMessage } from '@shared/storage/storage-failures'
import { useIsMutating, useMutation } from '@tanstack/react-query'
import { type ImportFile, RefusedImportError } from '../import/use-document-import'
import { EditorSettingsAction, SettingsGroup } from './settings-row'

const LARGEST_WORD_FILE = 10 * 1024 * 1024

const FORMATS = {
  docx: {
    name: 'Word',
    accept: '.docx,application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  },
  markdown: { name: 'Markdown', accept: '.md,.markdown,.txt,text/markdown,text/plain' },
} as const

type ImportButtonsProps = { readonly onImport: ImportFile | undefined }

export function ImportButtons(props: ImportButtonsProps) {
  const { t } = useTranslation()
  const goTo = useGoTo()
  return (
    <SettingsGroup>
      <ImportButton format="docx" {...props} />
      <ImportButton format="markdown" {...props} />
      <EditorSettingsAction
        tooltip={t('editor.menu.bulkImportTooltip')}
        tooltipPosition="left"
        onClick={() => goTo(settingsPath('import'))}
      >
        <LineIcon icon={Files01Icon} />
        {t('editor.menu.bulkImport')}
      </EditorSettingsAction>
    </SettingsGroup>
  )
}

function ImportButton({
  format,
  onImport,
}: ImportButtonsProps & { readonly format: SourceFormat }) {
  const { t } = useTranslation()
  const { name, accept } = FORMATS[format]
  // An import continues after the menu was closed, and is shown as running when it opens again.
  const mutationKey = ['importDocument', format]
  const isBusy = useIsMutating({ mutationKey }) > 0
  const { mutate: run } = useMutation({
    mutationKey,
    gcTime: 0,
    mutationFn: (work: () => Promise<boolean>) => work(),
    onSuccess: isImported => {
      if (isImported) toast.success(t(`topbarSettings.toasts.import${name}Success`))
    },
    onError: error => {
      console.error(`${name} import failed:`, error)
      const description =
        error instanceof RefusedImportError ? error.message : storageFailureMessage(error)
      toast.error(t(`topbarSettings.toasts.import${name}Failed`), { description })
    },
  })
  const importChosenFile = async (importFile: ImportFile) => {
    const [file] = await chooseFiles(accept)
    if (!file) return
    const isTooLarge = format === 'docx' && file.size > LARGEST_WORD_FILE
    if (isTooLarge) toast.error(t('topbarSettings.toasts.importWordFileTooLarge'))
    else run(() => importFile(file, format))
  }
  return (
    <EditorSettingsAction
      disabled={!onImport || isBusy}
      onClick={() => onImport && importChosenFile(onImport)}
    >
      <LineIcon
        icon={isBusy ? Loading03Icon : Download01Icon}
        className={isBusy ? 'motion-safe:animate-spin' : undefined}
      />
      {t(`editor.menu.importFrom${name}`)}
    </EditorSettingsAction>
  )
}

import Download01Icon from '@hugeicons/core-free-icons/Download01Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { toast } from '@pages/foundation/kit/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useRef, useState } from 'react'
import { SettingsGroup } from './settings-row'

const LARGEST_WORD_FILE = 10 * 1024 * 1024

const FORMATS = {
  Word: {
    accept: '.docx,application/vnd.openxmlformats-officedocument.wordprocessingml.document',
    label: 'editor.menu.importFromWord',
  },
  Markdown: { accept: '.md,.markdown,text/markdown', label: 'editor.menu.importFromMarkdown' },
} as const

export type ImportFormat = keyof typeof FORMATS

type ImportButtonsProps = {
  readonly disabled: boolean
  /** Puts the file into the document, and settles once it is stored. */
  readonly onImport: (file: File, format: ImportFormat) => Promise<unknown>
}

export const ImportButtons = (props: ImportButtonsProps) => {
  const { t } = useTranslation()
  return (
    <SettingsGroup title={t('common.import')}>
      <ImportButton format="Word" {...props} />
      <ImportButton format="Markdown" {...props} />
    </SettingsGroup>
  )
}

function ImportButton({
  format,
  disabled,
  onImport,
}: ImportButtonsProps & { readonly format: ImportFormat }) {
  const { t } = useTranslation()
  const chooser = useRef<HTMLInputElement>(null)
  const [isBusy, setBusy] = useState(false)

  const importFile = async (file: File) => {
    if (format === 'Word' && file.size > LARGEST_WORD_FILE) {
      toast.error(t('topbarSettings.toasts.importWordFileTooLarge'))
      return
    }
    setBusy(true)
    try {
      await onImport(file, format)
      toast.success(t(`topbarSettings.toasts.import${format}Success`))
    } catch (error) {
      console.error(`${format} import failed:`, error)
      toast.error(t(`topbarSettings.toasts.import${format}Failed`))
    } finally {
      setBusy(false)
    }
  }
  return (
    <>
      <Button
        variant="ghost"
        className="w-full justify-start px-2 font-normal"
        disabled={disabled || isBusy}
        onClick={() => chooser.current?.click()}
      >
        <LineIcon icon={Download01Icon} />
        {t(FORMATS[format].label)}
      </Button>
      <input
        ref={chooser}
        type="file"
        hidden
        accept={FORMATS[format].accept}
        onChange={({ target }) => {
          const [file] = target.files ?? []
          if (file) void importFile(file)
          // or the same file could not be chosen again
          target.value = ''
        }}
      />
    </>
  )
}

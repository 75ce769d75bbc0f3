import { useTranslation } from '@pages/foundation/texts/translate'
import { useEffect } from 'react'

/** Sends the main process the translated texts of its dialogs about unsaved text. */
export function CloseGuardCopySync() {
  const { t, language } = useTranslation()
  // biome-ignore lint/correctness/useExhaustiveDependencies: the texts change with the language
  useEffect(() => {
    const status = t('common.editorSave.error')
    const retry = t('common.retry')
    const copy = {
      message: t('editor.closeGuard.message'),
      detail: t('editor.closeGuard.detail', { status, retry }),
      keepOpen: t('editor.closeGuard.keepOpen'),
      closeWithoutSaving: t('editor.closeGuard.closeWithoutSaving'),
      stillSavingMessage: t('editor.closeGuard.stillSavingMessage'),
      stillSavingDetail: t('editor.closeGuard.stillSavingDetail'),
      closeAnyway: t('editor.closeGuard.closeAnyway'),
    }
    // By default they are in English.
    window.api.setFailedSaveDialogCopy(copy).catch(() => {})
  }, [t, language])
  return null
}

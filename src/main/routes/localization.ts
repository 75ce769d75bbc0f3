import { setFailedSaveDialogCopy } from '@main/windows/close-guard-copy'

export const localizationIpcHandlers = {
  setFailedSaveDialogCopy,
}

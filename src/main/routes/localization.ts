import { checked } from '@main/ipc/handler-table'
import { closeGuardCopySchema, setFailedSaveDialogCopy } from '@main/windows/close-guard-copy'

export const localizationIpcHandlers = {
  setFailedSaveDialogCopy: checked(
    [closeGuardCopySchema.nullable().catch(null)],
    setFailedSaveDialogCopy,
  ),
}

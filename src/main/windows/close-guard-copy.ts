import { commonTexts } from '@content/english/common'
import { editorTexts } from '@content/english/editor'
import { APP_NAME } from '@content/product'
import { z } from 'zod'

const text = (longest: number) => z.string().min(1).max(longest)

/** The texts of the two questions before a window closes over text that isn't saved. */
export const closeGuardCopySchema = z.object({
  message: text(500),
  detail: text(2000),
  keepOpen: text(200),
  closeWithoutSaving: text(200),
  stillSavingMessage: text(500),
  stillSavingDetail: text(2000),
  closeAnyway: text(200),
})

type CloseGuardCopy = z.output<typeof closeGuardCopySchema>

const names: Readonly<Record<string, string>> = {
  appName: APP_NAME,
  status: commonTexts.common.editorSave.error,
  retry: commonTexts.common.retry,
}
const english = Object.entries(editorTexts.editor.closeGuard).map(([key, template]) => [
  key,
  template.replace(/{{(\w+)}}/g, (_, name: string) => names[name] ?? ''),
])

let copy = closeGuardCopySchema.parse(Object.fromEntries(english))

export const getFailedSaveDialogCopy = (): CloseGuardCopy => copy

/** The page hands over its translation; one that isn't whole changes nothing. */
export function setFailedSaveDialogCopy(translated: CloseGuardCopy | null): boolean {
  copy = translated ?? copy
  return translated !== null
}

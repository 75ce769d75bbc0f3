/*
 * Lets the writer choose a theme file, stores it as a custom theme and selects it. The mutation
 * tracks the whole import, so `isImporting` covers reading and storing but not the time the file
 * dialog is open.
 */
import {
  useCreateCustomTheme,
  useCustomThemes,
} from '@pages/foundation/data/preferences/custom-themes'
import { chooseFiles } from '@pages/foundation/kit/pictures/choose-files'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { importThemeFile } from '@pages/foundation/themes/theme-import'
import { useMutation } from '@tanstack/react-query'
import { customThemeId } from '@themes/theme/theme-names'

export function useThemeImport(selectTheme: (themeId: string) => void) {
  const { t } = useTranslation()
  const { data: customThemes = [] } = useCustomThemes()
  const { mutateAsync: create } = useCreateCustomTheme()
  const { mutate, isPending } = useMutation({
    // Gets the custom themes known at this drawing and the function that stores a new one.
    mutationFn: (file: File) => importThemeFile(file, customThemes, create),
    onSuccess: ({ slug }) => {
      selectTheme(customThemeId(slug))
      toast.success(t('workspace.theme.customTheme.imported'))
    },
    // Text that is not JSON makes `JSON.parse` throw a SyntaxError, whose message would tell a
    // writer little. Other errors show their own message, or a general one if it is empty.
    onError: error =>
      toast.error(
        error instanceof SyntaxError
          ? t('workspace.theme.customTheme.errors.notATheme')
          : error.message || t('workspace.theme.customTheme.errors.importFailed'),
      ),
  })
  const importTheme = async () => {
    const [file] = await chooseFiles('.json,.larkspine-theme.json,application/json')
    // Nothing chosen means no file, and then nothing happens.
    if (file) mutate(file)
  }
  return { importTheme, isImporting: isPending }
}

/*
 * Shows the keys for opening and closing below the search, with the opening key taken from the
 * shortcut settings.
 */
import { Kbd, KeyboardShortcut } from '@pages/foundation/kit/menus/keyboard-shortcut'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useShortcutLabel } from '@pages/workspace/shortcuts/use-app-shortcut'

export function PaletteFooter() {
  const { t } = useTranslation()
  // An empty label leaves out the opening hint, while the closing hint stays at the end of the
  // row.
  const openKeys = useShortcutLabel('search.open')
  return (
    <footer className="search-footer">
      {openKeys && (
        <span>
          <KeyboardShortcut>{openKeys}</KeyboardShortcut>
          {t('common.open')}
        </span>
      )}
      <span className="ms-auto">
        <Kbd>Esc</Kbd>
        {t('common.close')}
      </span>
    </footer>
  )
}

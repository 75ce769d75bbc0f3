import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { globalSearchOpenAtom } from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { ShortcutTip } from '@pages/workspace/shortcuts/shortcut-tip'
import { useSetAtom } from 'jotai'

export function GlobalSearchButton() {
  const { t } = useTranslation()
  const setOpen = useSetAtom(globalSearchOpenAtom)
  return (
    <Button
      variant="icon"
      data-testid="global-search-button"
      aria-label={t('common.search')}
      tooltip={<ShortcutTip text={t('common.search')} shortcut="search.open" />}
      tooltipPosition="bottom"
      onClick={() => setOpen(true)}
    >
      <Glyph name="search" size={16} />
    </Button>
  )
}

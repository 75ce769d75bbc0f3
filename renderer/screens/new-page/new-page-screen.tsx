import { KeyboardShortcut } from '@pages/foundation/kit/menus/keyboard-shortcut'
import { useTranslation } from '@pages/foundation/texts/translate'
import { usePane } from '@pages/workspace/pane'
import { SearchMenu } from '@pages/workspace/search/search-menu'
import { useShortcutLabel } from '@pages/workspace/shortcuts/use-app-shortcut'
import { useState } from 'react'
import './new-page.css'

/** What an empty tab shows: the way to every page of the book. */
export function NewPageRouteComponent() {
  const { t } = useTranslation()
  const [query, setQuery] = useState('')
  const openKeys = useShortcutLabel('search.open')
  const { isActive } = usePane()
  return (
    <section className="new-page">
      <h1 className="mb-6 text-center font-serif text-xl font-medium">
        {t('common.shared.commandPalette')}
      </h1>
      <div className="new-page-search">
        <SearchMenu
          query={query}
          onQueryChange={setQuery}
          // beside a chapter that was just opened, it would take the words meant for that
          autoFocus={isActive}
          footer={
            <footer className="search-footer">
              <span>
                {openKeys && <KeyboardShortcut>{openKeys}</KeyboardShortcut>}
                {t('searchPage.footerHint')}
              </span>
            </footer>
          }
        />
      </div>
    </section>
  )
}

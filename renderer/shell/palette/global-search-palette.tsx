import {
  CommandMenu,
  CommandMenuDialog,
  CommandMenuEmpty,
  CommandMenuGroup,
  CommandMenuInput,
  CommandMenuList,
} from '@pages/foundation/kit/command-menu'
import { globalSearchOpenAtom } from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import {
  filterPageCommands,
  type PageCommand,
  usePageCommands,
} from '@pages/workspace/search/page-commands'
import {
  type GlobalSearchResult,
  SHORTEST_QUERY,
  useGlobalSearch,
} from '@pages/workspace/search/use-global-search'
import { useAtom } from 'jotai'
import { useState } from 'react'
import { CommandRow } from './command-row'
import { PaletteFooter } from './palette-footer'
import { ResultRow } from './result-row'
import './palette.css'

/** One field that finds everything written, and behind a ">" every command. It keeps its text while closed. */
export function GlobalSearchPalette() {
  const [query, setQuery] = useState('')
  const [isOpen, setOpen] = useAtom(globalSearchOpenAtom)
  const { t } = useTranslation()
  const goTo = useGoTo()
  const isCommandMode = query.startsWith('>')
  const filter = isCommandMode ? query.slice(1).trim().toLowerCase() : ''
  const allCommands = usePageCommands()
  const commands = isCommandMode ? filterPageCommands(allCommands, filter) : []
  const search = useGlobalSearch(isCommandMode ? '' : query)
  if (!isOpen) return null

  const openResult = ({ type, entity_id }: GlobalSearchResult) => {
    void goTo(`/${type}s/${entity_id}`)
    setOpen(false)
  }
  const run = ({ action, to }: PageCommand) => {
    if (action) action()
    else if (to) void goTo(to)
    setOpen(false)
  }
  const emptyText = () => {
    if (isCommandMode) return t('palette.noCommands', { query: filter })
    if (query.length < SHORTEST_QUERY) return query && t('palette.typeMore')
    if (search.isLoading) return ''
    return search.isError ? t('palette.failed') : t('palette.noResults', { query })
  }

  return (
    <CommandMenuDialog open onOpenChange={setOpen} className="palette">
      <CommandMenu shouldFilter={false} loop>
        <CommandMenuInput
          value={query}
          onValueChange={setQuery}
          placeholder={t('palette.placeholder')}
        />
        {search.isLoading && <span className="palette-busy" />}
        <CommandMenuList>
          <CommandMenuEmpty>{emptyText()}</CommandMenuEmpty>
          {commands.length > 0 && (
            <CommandMenuGroup heading={t('searchPage.commandCount', { count: commands.length })}>
              {commands.map(command => (
                <CommandRow key={command.id} command={command} onSelect={run} />
              ))}
            </CommandMenuGroup>
          )}
          {search.data.length > 0 && !isCommandMode && (
            <CommandMenuGroup heading={t('searchPage.resultCount', { count: search.data.length })}>
              {search.data.map(result => (
                <ResultRow
                  key={`${result.type}-${result.entity_id}`}
                  result={result}
                  query={query}
                  onSelect={openResult}
                />
              ))}
            </CommandMenuGroup>
          )}
        </CommandMenuList>
        <PaletteFooter />
      </CommandMenu>
    </CommandMenuDialog>
  )
}

import { docsPages } from '@pages/features/help/catalogue/docs-catalogue'
import type { DocsPageRecord } from '@pages/features/help/catalogue/docs-page'
import { docsSections, getDocsSection } from '@pages/features/help/catalogue/docs-sections'
import { useTranslation } from '@pages/foundation/texts/translate'
import { pageAt } from '@pages/workspace/pages/page-at'
import { isTypedIn } from '@shared/search/find-names'
import { useLocation } from '@tanstack/react-router'
import { useState } from 'react'
import { NavigationGroup, SearchedNavigation } from '../navigation/searched-navigation'
import { DocsPageTree } from './docs-page-tree'

/** Undefined on other pages, from which the list can be previewed too. */
function slugAt(path: string) {
  const found = pageAt(path)
  return found?.page.id === 'docs' ? found.parameter || 'introduction' : undefined
}

/** The pages that hold every word of a question, wherever it stands. */
const findPages = (query: string) =>
  docsPages.filter(({ title, content }) =>
    query.split(/\s+/).every(word => isTypedIn([title, content], word)),
  )

/** The introduction has no chapter, and so no heading above it. */
const groupPages = (pages: readonly DocsPageRecord[]) =>
  [undefined, ...docsSections]
    .map(chapter => ({
      chapter,
      pages: pages.filter(({ slug }) => getDocsSection(slug) === chapter),
    }))
    .filter(group => group.pages.length > 0)

/** The contents of the help, and a search over all that it says. */
export function DocsSidebar() {
  const { t } = useTranslation()
  const [query, setQuery] = useState('')
  const groups = groupPages(findPages(query))
  const current = useLocation({ select: ({ pathname }) => slugAt(pathname) })
  return (
    <SearchedNavigation
      label={t('navigation.docsTab')}
      searchLabel={t('navigation.searchDocs')}
      query={query}
      onQueryChange={setQuery}
      emptyText={groups.length === 0 && t('navigation.noDocsFound', { query })}
    >
      {groups.map(({ chapter, pages }) => (
        <NavigationGroup
          key={chapter?.slug ?? ''}
          title={chapter && `${chapter.number} · ${chapter.title}`}
        >
          <DocsPageTree pages={pages} folder={chapter?.slug ?? ''} current={current} />
        </NavigationGroup>
      ))}
    </SearchedNavigation>
  )
}

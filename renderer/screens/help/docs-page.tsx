/*
 * Looks the slug up in the catalogue and shows its article below the breadcrumb, or a notice with
 * a link to the introduction if there is none.
 */
import { docsPagesBySlug } from '@pages/features/help/catalogue/docs-catalogue'
import { docsPath } from '@pages/features/help/catalogue/docs-path'
import { useTranslation } from '@pages/foundation/texts/translate'
import { MissingPage, WayOn } from '@pages/workspace/page-frame/missing-page'
import { PageTopBar } from '@pages/workspace/page-frame/page-top-bar'
import { DocsArticle } from './docs-article'
import { docsBreadcrumb } from './docs-breadcrumb'
import './help.css'

type DocsPageProps = { readonly slug: string }

/** One page of the built-in help. */
export function DocsPage({ slug }: DocsPageProps) {
  const { t } = useTranslation()
  const page = docsPagesBySlug.get(slug)
  // The breadcrumb needs a last step even for an unknown slug.
  const title = page?.title ?? t('navigation.pageNotFound')
  // The `key` remounts the article for each slug; without it the scroll position and the outline's
  // headings would outlast the page.
  return (
    <div data-testid="docs-page" className="flex size-full flex-col bg-background">
      <PageTopBar notch items={docsBreadcrumb(slug, title, t)} />
      {page ? (
        <DocsArticle key={slug} page={page} />
      ) : (
        <MissingPage>
          <WayOn to={docsPath('introduction')}>{t('navigation.docsTab')}</WayOn>
        </MissingPage>
      )}
    </div>
  )
}

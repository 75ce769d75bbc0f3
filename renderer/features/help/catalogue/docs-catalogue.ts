import { buildDocsReadingSequence, compareDocsPages } from './docs-order'
import { type DocsPageRecord, readDocsPage } from './docs-page'

const FOLDER = '../../../../packages/content/help/pages/'

const sources = import.meta.glob<string>('../../../../packages/content/help/pages/**/*.md', {
  eager: true,
  query: '?raw',
  import: 'default',
})

/** `sources` are Markdown texts by their path below the folder of pages. */
export const buildDocsPages = (
  sources: Readonly<Record<string, string>>,
): readonly DocsPageRecord[] =>
  Object.entries(sources)
    .filter(([path]) => path.endsWith('.md'))
    .map(([path, content]) => readDocsPage(path, content))
    .sort(compareDocsPages)

/** All help pages. They load with this module, so only what shows them may import it. */
export const docsPages = buildDocsPages(
  Object.fromEntries(
    Object.entries(sources).map(([path, content]) => [path.slice(FOLDER.length), content]),
  ),
)

export const docsPagesBySlug: ReadonlyMap<string, DocsPageRecord> = new Map(
  docsPages.map(page => [page.slug, page]),
)

export const docsReadingSequence = buildDocsReadingSequence(docsPages)

import { pages } from '@pages/workspace/pages/page-table'

/** Where the program shows a help page. */
export const docsPath = (slug: string) => `${pages.docs.path}/${slug}`

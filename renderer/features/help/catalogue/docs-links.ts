/** What a link written in a help page leads to. `fragment` is empty, or the id of a heading. */
export type DocsLinkTarget = { readonly slug: string; readonly fragment: string }

const PREFIX = '/documentation/'

/** Null for a link that leads out of the help. */
export function resolveDocsLink(href: string, currentSlug: string): DocsLinkTarget | null {
  if (!href.startsWith(PREFIX) && !href.startsWith('#')) return null
  const { pathname, hash } = new URL(href, `https://help.invalid${PREFIX}${currentSlug}`)
  return {
    slug: decodeURIComponent(pathname.slice(PREFIX.length)),
    fragment: decodeURIComponent(hash.slice(1)),
  }
}

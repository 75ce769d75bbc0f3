import { collapseWhitespace } from '@shared/content/collapse-whitespace'
import { isSafePreviewTarget } from './preview-address-guard'

export type PreviewPage = {
  readonly title: string | null
  readonly description: string | null
  readonly imageUrl: string | null
  readonly siteName: string | null
  readonly faviconUrl: string | null
}

type Tag = { readonly name: string; readonly attributes: ReadonlyMap<string, string> }

/**
 * What a foreign page says of itself. The scan looks at every character a fixed number of times,
 * whatever the page holds: it runs where the program answers the writer.
 */
export function readPreviewPage(html: string, address: string): PreviewPage {
  const tags = readTags(html)
  const meta = (...names: string[]) => extractMetaContent(tags, names)
  return {
    title: meta('og:title', 'twitter:title') ?? extractTitle(html),
    description: meta('og:description', 'twitter:description', 'description'),
    imageUrl: toSafeUrl(
      meta('og:image:secure_url', 'og:image', 'twitter:image', 'twitter:image:src'),
      address,
    ),
    siteName: meta('og:site_name', 'application-name'),
    faviconUrl: toSafeUrl(extractIconHref(tags) ?? '/favicon.ico', address),
  }
}

function readTags(html: string): Tag[] {
  const tags: Tag[] = []
  const opening = /<(meta|link)\b/gi
  for (let match = opening.exec(html); match; match = opening.exec(html)) {
    const end = html.indexOf('>', opening.lastIndex)
    if (end < 0) break
    const text = html.slice(opening.lastIndex, end)
    tags.push({ name: match[1]!.toLowerCase(), attributes: parseAttributes(text) })
    opening.lastIndex = end
  }
  return tags
}

/** The value is optional in the pattern, so that a name without one is passed over in one step. */
function parseAttributes(text: string): ReadonlyMap<string, string> {
  const pattern = /([a-z_:][\w:.-]*)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'))?/gi
  const attributes = new Map<string, string>()
  for (const [, name, quoted, singleQuoted] of text.matchAll(pattern)) {
    const value = quoted ?? singleQuoted
    if (name && value !== undefined) attributes.set(name.toLowerCase(), decodeHtmlEntities(value))
  }
  return attributes
}

/** The order on the page decides, not the order of the names. */
function extractMetaContent(tags: readonly Tag[], names: readonly string[]): string | null {
  for (const { name, attributes } of tags) {
    if (name !== 'meta') continue
    const key = attributes.get('property') || attributes.get('name') || attributes.get('itemprop')
    const content = attributes.get('content')
    if (key && content && names.includes(key.toLowerCase())) return content
  }
  return null
}

function extractIconHref(tags: readonly Tag[]): string | null {
  for (const { name, attributes } of tags) {
    const relations = attributes.get('rel')?.toLowerCase().split(/\s+/) ?? []
    const isIcon = relations.includes('icon') || relations.includes('apple-touch-icon')
    const href = attributes.get('href')
    if (name === 'link' && isIcon && href) return href
  }
  return null
}

function extractTitle(html: string): string | null {
  const opening = html.search(/<title\b/i)
  const start = opening < 0 ? -1 : html.indexOf('>', opening)
  if (start < 0) return null
  const rest = html.slice(start + 1)
  const end = rest.search(/<\/title\b/i)
  return end < 0 ? null : decodeHtmlEntities(collapseWhitespace(rest.slice(0, end))) || null
}

function decodeHtmlEntities(text: string): string {
  return text
    .replaceAll('&amp;', '&')
    .replaceAll('&quot;', '"')
    .replaceAll('&#39;', "'")
    .replaceAll('&lt;', '<')
    .replaceAll('&gt;', '>')
    .trim()
}

/** The page of the program loads these pictures itself, so they face the same guard as the fetch. */
function toSafeUrl(value: string | null, base: string): string | null {
  if (!value || !URL.canParse(value, base)) return null
  const { href } = new URL(value, base)
  return isSafePreviewTarget(href) ? href : null
}

/*
 * Turns the Markdown source of a page into a record with title, introduction and sections. One
 * pass over the top-level tokens opens a section at each heading below level 1; other text goes to
 * the latest section, or to the introduction while there is none. One set of ids serves the whole
 * page and keeps them distinct.
 */
import { plainMarkdownText } from '@pages/features/markdown/plain-text'
import { firstFree } from '@shared/utils/first-free'
import { Lexer, type MarkedToken, type Tokens } from 'marked'
import { formatDocsSlugSegment } from './docs-sections'

export type DocsPageSection = {
  /** What links to the heading name after their `#`. */
  readonly id: string
  readonly title: string
  readonly level: number
  /**
   * Runs to the next heading of level 2 or deeper, so the text of subsections is not in it.
   */
  readonly content: string
}

export type DocsPageRecord = {
  readonly slug: string
  readonly title: string
  /** The whole Markdown source. */
  readonly content: string
  readonly introduction: string
  readonly sections: readonly DocsPageSection[]
}

const SLUG = /^[a-z\d]+(?:[-_][a-z\d]+)*(?:\/[a-z\d]+(?:[-_][a-z\d]+)*)*$/

/** `path` is relative to the folder of pages. */
export function readDocsPage(path: string, content: string): DocsPageRecord {
  // Makes "./workspace\tags.md" into "workspace/tags".
  const slug = path.replaceAll('\\', '/').replace(/^\.\//, '').replace(/\.md$/, '')
  if (!SLUG.test(slug)) throw new Error(`Invalid documentation path: ${path}`)
  const tokens = Lexer.lex(content) as MarkedToken[]
  // Only the first heading can be the title. A later one of level 1 stays in the text around it.
  const title = tokens.find(isHeading)
  const hasTitle = title?.depth === 1
  const sections: (DocsPageSection & { content: string })[] = []
  const ids = new Set<string>()
  let introduction = ''
  for (const token of tokens) {
    if (hasTitle && token === title) continue
    if (isHeading(token) && token.depth > 1) {
      const text = plainMarkdownText(token.tokens)
      sections.push({ id: newHeadingId(text, ids), title: text, level: token.depth, content: '' })
      continue
    }
    const section = sections.at(-1)
    if (section) section.content += token.raw
    else introduction += token.raw
  }
  return {
    slug,
    title: hasTitle
      ? plainMarkdownText(title.tokens)
      : formatDocsSlugSegment(slug.split('/').at(-1)!),
    content,
    introduction: introduction.trim(),
    sections,
  }
}

const isHeading = (token: MarkedToken): token is Tokens.Heading => token.type === 'heading'

/** Links in the pages are written by this rule: see `packages/content/help/README.md`. */
function newHeadingId(text: string, taken: Set<string>): string {
  // Hyphens stay and each run of blanks becomes one more: "Segment - Concept" gives
  // "segment---concept".
  const base =
    text
      .toLowerCase()
      .replace(/[^\p{L}\p{N}\s-]/gu, '')
      .trim()
      .replace(/\s+/g, '-') || 'section'
  const id = firstFree(
    base,
    id => taken.has(id),
    number => `${base}-${number}`,
  )
  // Must happen before the next heading is read, or a repeated heading would get the same id.
  taken.add(id)
  return id
}

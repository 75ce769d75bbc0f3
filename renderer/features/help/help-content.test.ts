/*
 * Compares the help pages with all that they lean on: links, headings, pictures, drawings, videos
 * and tab titles. The helpers return the wording of a fault, or something falsy where there is
 * none. Two of the tests gather such wordings in a list and expect it to be empty, so that one run
 * names every fault they find.
 */
import { helpTitles } from 'virtual:help-titles'
import { getSafeMarkdownHref } from '@pages/features/markdown/allow-lists'
import { Lexer, type Token, type Tokens, walkTokens } from 'marked'
import { expect, test } from 'vitest'
import workspaceOverview from '../../../packages/content/help/documentation-assets/workspace-overview.json'
import { docsPages, docsPagesBySlug } from './catalogue/docs-catalogue'
import { resolveDocsLink } from './catalogue/docs-links'
import { docsPictureUrls, getDocsVideoUrl } from './catalogue/docs-media'
import { DOCS_READING_ORDER, hasDocsContent } from './catalogue/docs-order'
import type { DocsPageRecord } from './catalogue/docs-page'
import { docsPageVideos } from './catalogue/docs-videos'

/**
 * Besides "text", the languages that a code block may name.
 */
const DRAWINGS = ['workspace-overview', 'learning-path', 'writing-flow']

/** The tokens of a page, with those of the Markdown in its drawings. */
function tokensOf(markdown: string): Token[] {
  // The lexer leaves the text of a code block unread, so links inside this drawing are reached
  // only by lexing it again.
  const tokens: Token[] = []
  walkTokens(Lexer.lex(markdown), token => {
    tokens.push(token)
    if (token.type === 'code' && token.lang === 'workspace-overview') {
      tokens.push(...tokensOf(token.text))
    }
  })
  return tokens
}

/**
 * Also falsy without a page, so a video listed for an unknown slug counts as a fault.
 */
const hasHeading = (page: DocsPageRecord | undefined, id: string) =>
  page?.sections.some(section => section.id === id)

function faultOfLink({ href }: Tokens.Link, page: DocsPageRecord): string | false {
  const target = resolveDocsLink(href, page.slug)
  // What does not resolve to a help page must be a web or mail address after filtering.
  if (!target) return !/^(https:|mailto:)/.test(getSafeMarkdownHref(href) ?? '') && 'shows as text'
  const aim = docsPagesBySlug.get(target.slug)
  if (!aim) return 'leads to no page'
  // An empty fragment means the page as a whole and needs no heading.
  return target.fragment !== '' && !hasHeading(aim, target.fragment) && 'leads to no heading'
}

function faultOf(token: Token, page: DocsPageRecord): string | false {
  if (token.type === 'link') return faultOfLink(token as Tokens.Link, page)
  // The address must be written just as the map has it, from "/documentation-assets/" on.
  if (token.type === 'image') return !docsPictureUrls.has(token.href) && 'is missing'
  if (token.type === 'html') return 'is shown as written'
  if (token.type !== 'code') return false
  // The default covers code that has no `lang` at all, such as an indented block.
  const { lang = 'text' } = token as Tokens.Code
  return !['text', ...DRAWINGS].includes(lang) && 'is no drawing of ours'
}

test('every link, heading and drawing that a help page names is there', () => {
  const faults = docsPages.flatMap(page =>
    tokensOf(page.content).flatMap(token => {
      const fault = faultOf(token, page)
      return fault ? `${page.slug}: ${token.raw.trim()} ${fault}` : []
    }),
  )
  const videos = Object.entries(docsPageVideos).flatMap(([slug, video]) =>
    hasHeading(docsPagesBySlug.get(slug), video!.section) ? [] : `${slug}: #${video!.section}`,
  )
  expect([...faults, ...videos]).toEqual([])
})

test('tabs name help pages as the pages name themselves', () => {
  const titles = Object.fromEntries(docsPages.map(({ slug, title }) => [slug, title]))
  // Fails for a title too many as well as for one that is absent or differs.
  expect(helpTitles).toEqual(titles)
})

test('every page of the guide has its text, and every video its film and poster', () => {
  const emptyPages = docsPages.filter(page => !hasDocsContent(page)).map(({ slug }) => slug)
  const missingPages = DOCS_READING_ORDER.filter(slug => !docsPagesBySlug.has(slug))
  const missingFiles = Object.values(docsPageVideos).flatMap(video =>
    (['mp4', 'webp'] as const).flatMap(extension => {
      // The call throws for a missing file; catching that lets the remaining files be checked too.
      try {
        getDocsVideoUrl(video!.id, extension)
        return []
      } catch (error) {
        return String(error)
      }
    }),
  )
  // A region without width or height counts as unseen. The message counts from one.
  const unseenAreas = workspaceOverview.regions.flatMap(({ width, height }, at) =>
    width > 0 && height > 0 ? [] : `area ${at + 1} is not in the picture of the window`,
  )
  expect([...emptyPages, ...missingPages, ...missingFiles, ...unseenAreas]).toEqual([])
})

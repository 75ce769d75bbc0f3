/*
 * Checks how Markdown files become help pages, in which order they are read, and how links between
 * them are resolved. The first tests share one page, built from a text full of edge cases, while
 * the later ones build their own small sets.
 */
import { expect, it } from 'vitest'
import { buildDocsPages } from './docs-catalogue'
import { resolveDocsLink } from './docs-links'
import { buildDocsReadingSequence } from './docs-order'

const [page] = buildDocsPages({
  'workspace/quick-tips.md': [
    'Before',
    '# Tips & *tricks*',
    'After',
    '## Left - right',
    'Text',
    '# Not a title',
    '#### X',
    '## X 2',
    '## X',
    '## ✨',
    '```',
    '## not a heading',
    '```',
  ].join('\n\n'),
})

it('reads title, introduction and sections', () => {
  expect(page).toMatchObject({ slug: 'workspace/quick-tips', title: 'Tips & tricks' })
  expect(page?.introduction.split(/\n+/)).toEqual(['Before', 'After'])
  // The spaces and the hyphen of 'Left - right' give three hyphens. The last 'X' finds 'x' and
  // 'x-2' taken and becomes 'x-3', a heading of only an emoji falls back to 'section', and the
  // fenced heading gives no section.
  expect(page?.sections.map(({ id, level }) => [id, level])).toEqual([
    ['left---right', 2],
    ['x', 4],
    ['x-2', 2],
    ['x-3', 2],
    ['section', 2],
  ])
  // Only the first level 1 heading is the title; a later one stays in the text of its section.
  expect(page?.sections[0]?.content).toContain('# Not a title')
})

it('names a page without a title after its file', () => {
  const [untitled] = buildDocsPages({ 'focus-mode.md': '## First' })
  expect(untitled).toMatchObject({ title: 'Focus Mode', introduction: '' })
})

// These have, in turn, a capital letter, a space, a leading hyphen and a double hyphen.
it.each(['Workspace/tags.md', 'workspace/my page.md', 'workspace/-tags.md', 'tags--old.md'])(
  'refuses the path %s',
  path =>
    expect(() => buildDocsPages({ [path]: '' })).toThrow(`Invalid documentation path: ${path}`),
)

it('leads from the guided pages to the others by number, and past empty ones', () => {
  const slugs = [
    'workspace/online',
    'worldbuilding/maps/markers',
    'worldbuilding/maps/creating-a-map',
    'worldbuilding/concepts/overview',
    'writing/editor/zoom',
    'writing/segments/letters',
    'writing/segments/overview',
    'getting-started/keyboard-shortcuts',
    'introduction',
  ]
  const pages = buildDocsPages({
    ...Object.fromEntries(slugs.map(slug => [`${slug}.md`, 'Text'])),
    'workspace/tags.md': '# Tags\n\n## Empty',
  })
  // 'workspace/tags' has a title and a heading but no text, so it is missing here although it is a
  // page.
  expect(buildDocsReadingSequence(pages).map(({ slug }) => slug)).toEqual([
    'introduction',
    'worldbuilding/concepts/overview',
    'writing/segments/overview',
    'getting-started/keyboard-shortcuts',
    'worldbuilding/maps/creating-a-map',
    'worldbuilding/maps/markers',
    // a folder has its number by the first of its pages, also by a guided one
    'writing/segments/letters',
    'writing/editor/zoom',
    'workspace/online',
  ])
})

// A bare fragment stays on the current page, '..' is resolved as in any URL, and percent escapes
// are decoded, so '%C3%A9' becomes 'é'.
it.each([
  ['#caf%C3%A9', { slug: 'writing/editor/setup', fragment: 'café' }],
  ['/documentation/writing/../workspace/tags', { slug: 'workspace/tags', fragment: '' }],
  ['/documentation/workspace/tags#new', { slug: 'workspace/tags', fragment: 'new' }],
  ['/settings', null],
  ['https://host/documentation/x', null],
])('resolves %s', (href, target) => {
  expect(resolveDocsLink(href, 'writing/editor/setup')).toEqual(target)
})

// @vitest-environment happy-dom
import { markContents } from '@shared/content/markdown/marked-contents'
import { parseRichContent } from '@shared/content/schema/rich-content-schema'
import { doc, node, paragraph, title } from '@shared/content/testing/documents'
import { APPLICATION_DOCUMENT_STYLE } from '@shared/manuscript/publication-layout'
import type { ManuscriptContentRow, ManuscriptDetail } from '@shared/manuscript/records'
import { MANUSCRIPT_SECTION_KINDS } from '@shared/manuscript/vocabulary'
import { expect, it } from 'vitest'
import { buildManuscriptEpubSections } from '../epub/epub-sections'
import { buildManuscriptExportModel } from './export-model'
import { buildManuscriptMarkdown } from './manuscript-markdown'

/**
 * The id is the place in the list of kinds. Front matter differs from the other sections in its
 * start rule and in having no footer.
 */
const sections = MANUSCRIPT_SECTION_KINDS.map((kind, id) => ({
  id,
  kind,
  startRule: kind === 'front_matter' ? 'continuous' : 'recto',
  runningVisibility: { showHeader: false, showFooter: kind !== 'front_matter' },
}))

/**
 * The words repeat the name, so that a test can tell from a block's text which entry it came from.
 */
const begins = (name: string) => doc(title(name), paragraph(`${name} begins.`))

/** Each entry as its section, its kind and its name. */
function modelOf(lines: readonly string[], documentOf = begins) {
  const entries = lines.map((line, index) => {
    // Fields are split at spaces, so a name is a single word. A line without one, such as "body
    // space", gets an empty name.
    const [section, kind, name = ''] = line.split(' ')
    // The first word only has to begin the kind: "front" finds `front_matter`.
    const { id: sectionId, kind: sectionKind } = sections.find(each =>
      each.kind.startsWith(section!),
    )!
    const place = { id: index + 1, sectionId, sectionKind, title: name }
    if (kind === 'title') return { ...place, type: 'title' }
    // For a space the third word is the variant and not a name: "body space page_break" breaks the
    // page, "body space" is a `quarter_1` gap.
    if (kind === 'space')
      return { ...place, type: 'empty_page_separator', emptySpaceVariant: name || 'quarter_1' }
    const publicationRole = kind === 'contents' ? 'toc' : null
    // This is all that sets a scene apart from a chapter: both are segments, but the title of a
    // scene is hidden.
    const showTitle = kind === 'scene' ? 0 : 1
    return { ...place, type: 'segment', segmentId: index, showTitle, publicationRole }
  })
  // One row for each line, also for titles and spaces, so that the index used as `segmentId` here
  // is the one given to the segments above.
  const rows = entries.map(({ title: name }, segmentId) => ({
    segmentId,
    name,
    description: JSON.stringify(documentOf(name)),
  }))
  // The model takes this as the wish to begin chapters on a new page.
  const format = { config: { emptySpaceAfterSegments: true } }
  return buildManuscriptExportModel(
    { name: 'Tides', entries, sections, format } as unknown as ManuscriptDetail,
    rows as unknown as ManuscriptContentRow[],
    { ...APPLICATION_DOCUMENT_STYLE, paragraphIndent: 'book' },
  )
}

/**
 * Several tests read this one model, so none of them may change it. It has scenes in a row, scenes
 * parted by a gap, a chapter with no break written before it and one with a break.
 */
const book = modelOf([
  'front title Tides',
  'front space page_break',
  'front scene dedication',
  'front contents Contents',
  'body title One',
  'body scene a',
  'body scene b',
  'body space',
  'body scene c',
  'body chapter Two',
  'body space page_break',
  'body chapter Three',
  'back scene d',
])

it('begins a chapter with each title that is shown, in the contents, on the pages and in the e-book', () => {
  const contents = book.parts.flatMap(({ entry }) => (entry.type === 'toc' ? entry.entries : []))
  expect(contents.map(({ title }) => title)).toEqual(['One', 'Two', 'Three'])
  // A bar is a page break, a dash an entry without a title, which is a scene or a gap.
  const pages = book.parts
    .map(({ entry }) =>
      entry.type === 'separator' && entry.pageBreak ? '|' : (entry.title ?? '-'),
    )
    .join(' ')
  // The bar before "Two" has no line in `book`: it comes from the setting for new pages. Before
  // "Three" there is a written break, and no second one is added.
  expect(pages).toBe('Tides | - Contents One - - - - | Two | Three -')
  const { sections, navigation } = buildManuscriptEpubSections(book)
  // The second and the last are the dedication and scene d, which show no title of their own and
  // go by "Tides". Scenes a, b and c have no section because they belong to "One".
  expect(sections.map(({ title }) => title)).toEqual([
    'Tides',
    'Tides',
    'Contents',
    'One',
    'Two',
    'Three',
    'Tides',
  ])
  expect(navigation.map(({ label }) => label)).toEqual(['One', 'Two', 'Three'])
  // an e-book has the space between two scenes, too
  expect(sections[3]!.content.querySelectorAll('p')).toHaveLength(4)
})

it('runs a scene on from the one before as if they were one text', () => {
  // Only b qualifies: a follows a title, c follows a gap, and the dedication and d do not run on
  // from a scene in their own section.
  const indented = book.document.content?.filter(({ attrs }) => attrs?.indentFirstLine)
  expect(indented?.map(({ content }) => content?.[0]?.text)).toEqual(['b begins.'])
})

it('keeps the blank line at the end of a scene, and none at the end of a chapter', () => {
  const withBlankEnd = (name: string) => doc(title(name), paragraph(name), paragraph())
  const lines = [
    'body chapter One',
    'body scene a',
    'body chapter Two',
    'body scene b',
    'back scene c',
  ]
  const { document } = modelOf(lines, withBlankEnd)
  // Any block whose first child has no text gives an empty string, not only a blank paragraph.
  const words = document.content?.map(({ content }) => content?.[0]?.text ?? '')
  // The blank line after the paragraph "One" stays because scene a runs on from it. Scenes b and c
  // each end without theirs, b at the end of its section and c at the end of the book.
  expect(words).toEqual(['One', 'One', '', 'a', '', 'Two', 'Two', '', 'b', 'c'])
})

it.for(['horizontalRule', 'decoration'])(
  'has no blank line between the %s at the end of a scene and the next one',
  type => {
    const withBreak = (name: string) => doc(title(name), paragraph(name), node(type), paragraph())
    const { document } = modelOf(['body chapter One', 'body scene a'], withBreak)
    const types = document.content?.map(({ type }) => type)
    // The title is cut off first. Both scenes then end with the break itself: the blank paragraph
    // after it is gone between the scenes and at the end.
    expect(types?.slice(1)).toEqual(['paragraph', type, 'paragraph', type])
  },
)

it('reads a chapter from a newer version as its words, as the chapter alone is', () => {
  // A node type that the schema doesn't know, wrapped around a paragraph that has to survive.
  const hologram = (name: string) =>
    doc(
      title(name),
      { type: 'hologram', content: [paragraph(`${name} glows.`)] },
      paragraph('End.'),
    )
  const { document } = modelOf(['body chapter One', 'body chapter Two'], hologram)
  expect(parseRichContent(document).textContent).toBe('OneOne glows.End.TwoTwo glows.End.')
})

it('marks the table of contents in Markdown, without the words of the writer above it', () => {
  const markdown = buildManuscriptMarkdown(book)
  // The `s` flag lets the match run over line breaks, and the lazy `.*?` stops at the first end
  // mark. The heading "Contents" and the words "Contents begins." have to stay outside the marks.
  expect(markdown.match(/<!-- contents -->.*?<!-- end of contents -->/s)?.[0]).toBe(
    markContents('One\n\nTwo\n\nThree'),
  )
})

/*
 * Checks the excerpts of documents, and with them the ornaments of dividers and the choice and
 * position of preview pictures. The documents are plain objects built in place, without mocks or
 * state to reset, and the expectations give exact texts and lists.
 */
import { paragraph } from '@shared/content/testing/documents'
import { titleDocument } from '@shared/content/title'
import { describe, expect, it } from 'vitest'
import { collectPreviewImages, toObjectPosition } from '../previews/preview-images'
import { collectDividerMarks } from './divider-marks'
import { toExcerpt } from './excerpt'

/**
 * A text of the given length with its one space at index spaceAt: words(200, 120) is 120 letters,
 * the space and 79 letters.
 */
const words = (length: number, spaceAt: number) =>
  `${'a'.repeat(spaceAt)} ${'b'.repeat(length - spaceAt - 1)}`

describe('an excerpt', () => {
  // The limit here is 180, so a space counts as a place to cut only beyond 90. The one at 120
  // does; the one at 80 doesn't, and the second word is broken after 99 of its letters. A text of
  // exactly 180 stays whole.
  it.each([
    ['ends between two words', words(200, 120), `${'a'.repeat(120)}...`],
    ['breaks a word rather than lose half of it', words(200, 80), `${words(180, 80)}...`],
    ['is the whole text when that is short enough', words(180, 90), words(180, 90)],
    ['is one line', ' The lamp\n\n went  out. ', 'The lamp went out.'],
  ])('%s', (_, text, excerpt) => expect(toExcerpt(text, 'asWritten')).toBe(excerpt))

  it('of a long text needs only its first blocks, however many of them are blank', () => {
    const texts = [' '.repeat(30), 'The lamp', 'went out.', 'Nobody', 'came.', 'The end.']
    const document = { type: 'doc', content: texts.map(line => paragraph(line)) }
    // Throws when its content is read, so the test fails if the search for the opening goes as far
    // as this block.
    const unread = {
      type: 'paragraph',
      get content(): never {
        throw new Error('looked')
      },
    }
    // With a limit of 17, the blank block adds 0, the next two add 8 and 9, which only reaches the
    // limit, and "Nobody" passes it at 23. The search ends at the fourth block, before the unread
    // one.
    const long = { ...document, content: [...document.content.slice(0, 4), unread] }
    expect(toExcerpt(long, 'asWritten', 17)).toBe('The lamp went...')
  })

  it('calls mentions by the names they have now, and by those of their day until these are known', () => {
    const attrs = { entityType: 'concept', entityId: 5, labelSnapshot: 'Mara', aliasId: 2 }
    const mention = { type: 'entityMention', attrs }
    const { content = [] } = titleDocument('High Tide')
    const document = {
      type: 'doc',
      content: [
        ...content,
        { type: 'paragraph', content: [mention, { type: 'text', text: ' ran.' }] },
      ],
    }
    expect(toExcerpt(document, 'asWritten')).toBe('High Tide Mara ran.')
    // The mention also carries alias 2, which has a name here, yet the concept's own name is
    // expected.
    const names = { concept: { 5: 'Amara' }, segment: {}, alias: { 2: 'The Queen' } }
    expect(toExcerpt(document, names)).toBe('High Tide Amara ran.')
  })
})

it('finds each ornament of a document’s dividers once, older ones too', () => {
  const divider = (attrs: object) => ({ type: 'horizontalRule', attrs })
  const quote = { type: 'blockquote', content: [divider({ dividerMark: 'RoseIcon' })] }
  // The older 'orbit' has to resolve to DotIcon, or RoseIcon would come first in the result; the
  // last divider is then a repeat.
  const content = [divider({ dividerStyle: 'orbit' }), quote, divider({ dividerMark: 'DotIcon' })]
  expect(collectDividerMarks({ type: 'doc', content })).toEqual(['DotIcon', 'RoseIcon'])
})

// Numbers beyond the range are held at 0 and 100, 0.5 is read as a fraction of the whole, and a
// missing value or a word gives the middle.
it.each([
  [undefined, '50%'],
  ['120', '100%'],
  ['-5', '0%'],
  ['0.5', '50%'],
  ['35', '35%'],
  ['left', '50%'],
])('a picture placed at %j shows %s', (stored, shown) => {
  expect(toObjectPosition(stored)).toBe(shown)
})

describe('the pictures of a concept', () => {
  const position = { picture_position_x: null, picture_position_y: null }
  const picture = (url: string) => ({ url, thumbnail_url: '', ...position })
  const concept = {
    name: 'Mara',
    ...position,
    banner_position_x: null,
    banner_position_y: null,
    image: picture('a'),
    banner_image: picture('banner'),
  }
  // Each case names only what differs from a concept that has both an image and a banner.
  const sources = (value: object) =>
    collectPreviewImages({ ...concept, concept_images: [], ...value }).map(({ src }) => src)

  it('come once each, and its banner only without them', () => {
    // The order of concept_images holds: 'a' is also the concept's image, yet it stays behind 'b'
    // and isn't repeated.
    expect(sources({ concept_images: [picture('b'), picture('a')] })).toEqual(['b', 'a'])
    expect(sources({ image: null })).toEqual(['banner'])
    expect(sources({ image: null, banner_image: null })).toEqual([])
  })
})

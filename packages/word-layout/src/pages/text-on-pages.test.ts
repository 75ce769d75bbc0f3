import { describe, expect, it } from 'vitest'
import { estimatePageNumbersWith } from '../estimate-page-numbers'
import { openWordPackage } from '../package/document-parts'
import {
  bookmark,
  boxesOn,
  field,
  fill,
  guessesOf,
  layOut,
  linesPerPage,
  p,
  run,
  section,
} from '../testing/word-document'

const KEEP = '<w:keepNext/>'
const pageBreak = '<w:r><w:br w:type="page"/></w:r>'

describe('paragraphs', () => {
  // Each case gives a title, a body and the lines expected on each page. Eleven lines become 9 and
  // 2, as a single last line may not stand alone. A heading after seven lines leaves room for two
  // more: three lines can't split into two and one, so heading and text move on together, while
  // ten lines can leave two behind. Spacing of 400 is 20 points, one line: 8 lines, one space and
  // 1 line just fill a page, which they would overflow if both spaces counted.
  it.each([
    ['fill pages', p(fill(25)), [10, 10, 5]],
    ['leave no orphan', p(fill(9)) + p(fill(4)), [9, 4]],
    ['leave no widow', p(fill(11)), [9, 2]],
    ['may, without widow control', p(fill(11), '<w:widowControl w:val="0"/>'), [10, 1]],
    ['keep their lines together', p(fill(5)) + p(fill(6), '<w:keepLines/>'), [5, 6]],
    ['give that up where no page is enough', p(fill(12), '<w:keepLines/>'), [10, 2]],
    ['keep a heading with all of three lines', p(fill(7)) + p('Ebb', KEEP) + p(fill(3)), [7, 4]],
    ['keep it with two of many', p(fill(7)) + p('Ebb', KEEP) + p(fill(10)), [10, 8]],
    ['break pages', p(run('a') + pageBreak) + p('b') + p('c', '<w:pageBreakBefore/>'), [1, 1, 1]],
    [
      'count the larger of two spaces',
      p(fill(8), '<w:spacing w:after="400"/>') + p('a', '<w:spacing w:before="400"/>'),
      [9],
    ],
    [
      'drop contextual spacing',
      p('a', '<w:contextualSpacing/><w:spacing w:after="400"/>').repeat(10),
      [10],
    ],
    ['split a word longer than a line', p('x'.repeat(45)), [3]],
    [
      'break after a hyphen, but not before a digit',
      p('a aaaaaaaaaaaaaa-bbbbbb bbbbbbbbbbbb') + p('a aaaaaaaaaaaaaa-111111 b'),
      [5],
    ],
    ['join across a deleted mark', p('a', '<w:rPr><w:del/></w:rPr>') + p('b'), [1]],
    ['hide hidden text', p(run('x'.repeat(99), '<w:vanish/>')), [1]],
  ])('%s', (_, body, lines) => expect(linesPerPage(layOut(body))).toEqual(lines))

  // A pitch of 800 is 40 points, so each line takes the room of two and five fill the page.
  it('snap to the line grid', () => {
    const body = p('a', '<w:spacing w:line="240" w:lineRule="auto"/>').repeat(6)
    expect(
      linesPerPage(
        layOut(body, { section: section('<w:docGrid w:type="lines" w:linePitch="800"/>') }),
      ),
    ).toEqual([5, 1])
  })

  it('start below a tall header, unless the margin is negative', () => {
    const parts = {
      header: p(fill(4)),
      section: section('<w:headerReference w:type="default" r:id="header"/>'),
    }
    // The header reaches down to 100, past the margin of 50, and pushes the text there. With a
    // negative margin the text stays at 50.
    expect(boxesOn(layOut(p('a'), parts), 1)[0]?.y).toBe(100)
    expect(
      boxesOn(
        layOut(p('a'), { ...parts, section: parts.section.replace('w:top="', 'w:top="-') }),
        1,
      )[0]?.y,
    ).toBe(50)
  })
})

describe('sections', () => {
  const columns = '<w:cols w:num="2" w:space="0"/>'

  // The twelve lines take pages 4 and 5. The next section wants an odd page, so page 6 stays blank
  // and counts with the first section, which makes three pages, and the second begins on 7.
  it('number their pages, and start on the side they ask for', () => {
    const first = p(
      bookmark('one') + fill(12),
      section('<w:pgNumType w:fmt="lowerRoman" w:start="4"/>'),
    )
    const result = layOut(first + p(bookmark('two') + run('a')), {
      section: section('<w:type w:val="oddPage"/>'),
    })
    expect(Object.fromEntries(result.bookmarks)).toEqual({ one: 'iv', two: '7' })
    expect(result.sectionPageCounts).toEqual([3, 1])
  })

  it('fill one column after the other', () => {
    const result = layOut(p('a').repeat(23), { section: section(columns) })
    // Two columns of ten lines make twenty per page. The eleventh box, at index 10, is the first
    // of the second column.
    expect(linesPerPage(result)).toEqual([20, 3])
    expect(boxesOn(result, 1)[10]).toMatchObject({ x: 150, y: 50, width: 100 })
  })

  // Seven lines are shared out as four and three. The next section starts below the longer column,
  // at 50 + 4 × 20 = 130.
  it('even columns out before a continuous section', () => {
    const body = p('a').repeat(6) + p('a', section(columns)) + p('b')
    const result = layOut(body, { section: section('<w:type w:val="continuous"/>') })
    expect(boxesOn(result, 1).map(({ y }) => y)).toEqual([50, 70, 90, 110, 50, 70, 90, 130])
  })
})

describe('page fields', () => {
  // Seventeen letters and a space leave room for two characters, so "one" and "two" both wrap.
  // That makes ten lines before the heading, which lands on page 2, and the number then stays the
  // same.
  it('push a heading on when their numbers make a line wrap', () => {
    const contents = p(run('x'.repeat(17)) + run(' ') + field('PAGEREF "ebb" \\h \\* CardText'))
    const result = layOut(contents + p(fill(8)) + p(bookmark('ebb') + run('Ebb')))
    expect([result.bookmarks.get('ebb'), result.settled, guessesOf(result)]).toEqual([
      '2',
      true,
      [],
    ])
  })

  // "first" makes the line wrap, which moves the bookmark; "second" lets it move back
  const flipping =
    p(run(`${'x'.repeat(14)} `) + field('pageref ebb \\* ordtext')) +
    p(fill(8)) +
    p(bookmark('ebb') + run('Ebb'))
  // The text before the field is 150 wide in a line of 200. A word of 90 therefore wraps and one
  // of 10 fits, which keeps the bookmark moving between the pages.
  const measureWidth = (text: string) => ({ first: 90, second: 10 })[text] ?? 10 * text.length

  it('say so when they never settle', () => {
    const result = layOut(flipping, {}, { measureWidth })
    expect(guessesOf(result)).toEqual([
      'page numbers that move when the pages are laid out with them',
    ])
    expect(layOut(flipping, {}, { measureWidth, guess: false }).settled).toBe(false)
  })
})

describe('what cannot be followed', () => {
  const body = p(fill(12)) + p(run('a', '<w:em w:val="star"/>')) + p(fill(12))
  const reason = "emphasis marks of a kind that isn't known"

  it('is noted on its page, or stops the layout there', () => {
    expect(layOut(body).pages.map(page => page.guesses)).toEqual([undefined, [reason], undefined])
    expect(layOut(body, {}, { guess: false })).toMatchObject({ stoppedAt: reason, pageCount: 2 })
  })

  // A top margin of 5500 is 275 points, below the end of the text area at 250; a left margin of
  // 9000 is 450, right of its edge. The long text would fill fifty pages if the layout didn't
  // stop.
  it.each([
    ['margins that meet', section().replace('w:top="1000"', 'w:top="5500"')],
    ['a column of no width', section().replace('w:left="1000"', 'w:left="9000"')],
  ])('ends at once for %s', (_, last) => {
    expect(layOut(p(fill(500)), { section: last })).toMatchObject({
      stoppedAt: 'a page with no room for text',
      pageCount: 1,
    })
  })

  // Each line is 450 points tall where a page has 200, so none ever fits and each has to be placed
  // regardless.
  it('gives a line taller than any page a page of its own', () => {
    expect(
      linesPerPage(layOut(p(fill(3), '<w:spacing w:line="9000" w:lineRule="exact"/>'))),
    ).toEqual([1, 1, 1])
  })

  it('throws for a damaged file', () => {
    expect(() => layOut('<w:p>')).toThrow(/end tag/i)
    expect(() => openWordPackage(new Uint8Array(99))).toThrow()
    expect(() => estimatePageNumbersWith({ guess: true })({ parts: new Map() })).toThrow(
      'no document',
    )
  })
})

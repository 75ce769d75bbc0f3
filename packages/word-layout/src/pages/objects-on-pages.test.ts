/*
 * Checks where tables, notes, drawings and equations come to stand on pages, by laying out small
 * WordprocessingML bodies and comparing box positions, heights and reasons. The expected numbers
 * follow from one grid: text runs from 50 to 250 points both across and down, a plain line is 20
 * points high and a character 10 wide. A page thus holds ten lines of up to twenty characters.
 * Helpers in each group build the markup, so a case states just what differs.
 */
import { describe, expect, it } from 'vitest'
import {
  bookmark,
  boxesOn,
  fill,
  guessesOf,
  layOut,
  linesPerPage,
  p,
  run,
  section,
} from '../testing/word-document'

const cell = (content: string, properties = '') =>
  `<w:tc><w:tcPr>${properties}</w:tcPr>${content}</w:tc>`
const row = (cells: string, properties = '') =>
  `<w:tr><w:trPr>${properties}</w:trPr>${cells}</w:tr>`
/**
 * The default width of 5000 fiftieths of a percent is the full column, and without side margins a
 * cell's text has all of its cell's width.
 */
const table = (rows: string, properties = '<w:tblW w:w="5000" w:type="pct"/>') =>
  `<w:tbl><w:tblPr>${properties}<w:tblCellMar><w:left w:w="0"/><w:right w:w="0"/></w:tblCellMar></w:tblPr>${rows}</w:tbl>`

/**
 * `boxesOn` counts pages from 1, hence the added one.
 */
const heightsOf = (result: ReturnType<typeof layOut>) =>
  result.pages.map((_, index) => boxesOn(result, index + 1).map(({ height }) => height))

describe('tables', () => {
  // The merged cell holds twelve lines, 240 points. The first row is as high as `b`, 20, so the
  // second must take the other 220: 180 on the first page and 40 on the next.
  const merged =
    row(cell(p('a').repeat(12), '<w:vMerge w:val="restart"/>') + cell(p('b'))) +
    row(cell(p(), '<w:vMerge/>') + cell(p('c')))

  // Each case lists the box heights page by page. In the first, six lines leave 80 points, so four
  // of the row's seven lines stay and three make the 60 on the next page. The header case fits 20
  // + 100, but a second row of 100 would reach 220, so it moves and the header comes again above
  // it. The exact height of 200 twips is 10 points, whatever the text needs. Columns of equal
  // width would break the seventeen characters of the wordy cell into two lines and give 40.
  it.each([
    [
      'split a row between lines',
      p(fill(6)) + table(row(cell(p(fill(7))))),
      [[20, 20, 20, 20, 20, 20, 80], [60]],
    ],
    [
      'move one that cannot split',
      p(fill(2)) + table(row(cell(p(fill(9))), '<w:cantSplit/>')),
      [[20, 20], [180]],
    ],
    [
      'split it all the same where no page is enough',
      table(row(cell(p(fill(13))), '<w:cantSplit/>')),
      [[200], [60]],
    ],
    [
      'repeat header rows',
      table(
        row(cell(p('h')), '<w:tblHeader/>') + row(cell(p(fill(5))), '<w:cantSplit/>').repeat(2),
      ),
      [
        [20, 100],
        [20, 100],
      ],
    ],
    [
      'keep an exact height',
      table(row(cell(p(fill(3))), '<w:trHeight w:val="200" w:hRule="exact"/>')),
      [[10]],
    ],
    ['let a merged cell run on across pages', table(merged), [[20, 180], [40]]],
    [
      'give wordy columns more room',
      table(row(cell(p('aa')) + cell(p('bbbbbbbb bbbbbbbb')))),
      [[20]],
    ],
    ['hold a table in a cell', table(row(cell(table(row(cell(p(fill(2))))) + p('a')))), [[60]]],
  ])('%s', (_, body, heights) => expect(heightsOf(layOut(body))).toEqual(heights))

  it('find a bookmark on the page of its line', () => {
    // Eleven lines come before the bookmark in the same cell, so its line is the twelfth and falls
    // on the second page although the row begins on the first.
    const result = layOut(table(row(cell(p(fill(11)) + p(bookmark('late') + run('a'))))))
    expect(result.bookmarks.get('late')).toBe('2')
  })
})

describe('notes', () => {
  const refer = (kind = 'footnote', id = 1) => `<w:r><w:${kind}Reference w:id="${id}"/></w:r>`
  // Both separators are an empty paragraph, one line of 20 points. Notes get ids from 1 in the
  // order given, which is what `refer` points to by default.
  const notes = (...texts: string[]) =>
    `<w:note w:type="separator">${p()}</w:note><w:note w:type="continuationSeparator">${p()}</w:note>${texts.map((text, index) => `<w:note w:id="${index + 1}">${text}</w:note>`).join('')}`
  const noteLines = ({ pages }: ReturnType<typeof layOut>) =>
    pages.map(page => page.footnotes.map(({ content }) => content.length))

  it('take their room at the foot of the page', () => {
    // Two note lines and their separator take 60 of the 200 points, which leaves seven of the ten
    // text lines. The notes end at the page's bottom, 250, so they start at 210.
    const result = layOut(p(refer()) + p(fill(9)), { footnotes: notes(p(fill(2))) })
    expect(linesPerPage(result)).toEqual([7, 3])
    expect(result.pages[0]?.footnotes).toMatchObject([
      { noteNumber: '1', content: [{ y: 210 }, { y: 230 }] },
    ])
  })

  it('stand beneath the text where the section asks for it', () => {
    // The text line ends at 70 and the separator at 90, where the note begins instead of at the
    // foot.
    const last = section('<w:footnotePr><w:pos w:val="beneathText"/></w:footnotePr>')
    expect(
      layOut(p(refer()), { footnotes: notes(p('a')), section: last }).pages[0]?.footnotes[0]
        ?.content[0]?.y,
    ).toBe(90)
  })

  // The columns are the lines before the reference, the lines of the note, and the expected text
  // and note lines per page. With seven lines before it, the reference leaves 40 points: a
  // separator and one note line, too little of a start for a note of three. With five before it,
  // 80 points remain for three note lines; a full page then holds nine beneath its separator, and
  // four are left.
  it.each([
    ['take their line along when their start does not fit', 7, 3, [7, 1], [[], [3]]],
    ['run on over the next pages', 5, 16, [6, 0, 0], [[3], [9], [4]]],
  ])('%s', (_, before, length, text, lines) => {
    const result = layOut(p(fill(before)) + p(refer()), { footnotes: notes(p(fill(length))) })
    expect([linesPerPage(result), noteLines(result)]).toEqual([text, lines])
  })

  it('run on into a section whose columns break them into other lines', () => {
    // Section properties in a paragraph end the section with it, so the first two paragraphs stand
    // in columns 100 points wide and `b` in the full width.
    const columns = section('<w:cols w:num="2" w:space="0"/>')
    const result = layOut(p(refer()) + p('a', columns) + p('b'), {
      footnotes: notes(p(fill(16))),
    })
    // of 32 short lines 16 are left over, which make 8 in the wider column
    expect(noteLines(result)).toEqual([[16], [8]])
  })

  it('take room from a column that was filled already', () => {
    // The left column takes ten lines before the reference turns up as the twelfth line, in the
    // right column. The notes need room under both, so the left one must be filled again with
    // fewer lines.
    const body = p('a').repeat(11) + p(refer())
    const result = layOut(body, {
      footnotes: notes(p('a') + p('b')),
      section: section('<w:cols w:num="2" w:space="0"/>'),
    })
    expect(boxesOn(result, 1).filter(({ x }) => x === 50)).toHaveLength(8)
  })

  it('say when a line of theirs is taller than a page', () => {
    // 9000 twips are 450 points, more than the 200 of a page, so no page could ever take the line.
    const result = layOut(p(refer()), {
      footnotes: notes(p('a', '<w:spacing w:line="9000" w:lineRule="exact"/>')),
    })
    expect(guessesOf(result)).toEqual(['a footnote line taller than a page'])
  })

  it('follow the text as endnotes', () => {
    // The text line, the separator and the eight lines of the first note fill the page exactly,
    // which sends the second note to the next.
    const result = layOut(p(refer('endnote') + refer('endnote', 2)), {
      endnotes: notes(p(fill(8)), p(fill(3))),
    })
    expect(result.pages.map(page => page.endnotes.map(({ noteNumber }) => noteNumber))).toEqual([
      ['i'],
      ['ii'],
    ])
  })
})

describe('drawings', () => {
  const emu = (points: number) => points * 12_700
  const position = (axis: string, from: string, at: number | string) =>
    `<wp:position${axis} relativeFrom="${from}">${typeof at === 'number' ? `<wp:posOffset>${emu(at)}</wp:posOffset>` : `<wp:align>${at}</wp:align>`}</wp:position${axis}>`
  // A number for `x` or `y` becomes an offset in points, a string an alignment. The height of 40
  // points covers two lines.
  const picture = ({
    wrap = 'Square',
    x = 0 as number | string,
    across = 'column',
    y = 0,
    down = 'paragraph',
    width = 100,
  } = {}) =>
    `<w:r><w:drawing><wp:anchor>${position('H', across, x)}${position('V', down, y)}<wp:extent cx="${emu(width)}" cy="${emu(40)}"/><wp:wrap${wrap}/></wp:anchor></w:drawing></w:r>`
  // Eight words; a full line holds four of them, as nineteen characters need 190 of 200 points.
  const text = run('aaaa '.repeat(8))
  // An exact line of 800 twips makes the drop cap 40 points high, so it stands beside two lines.
  const frame =
    '<w:framePr w:dropCap="drop" w:wrap="around"/><w:spacing w:line="800" w:lineRule="exact"/>'
  const vml =
    '<w:r><w:pict><v:rect stroked="f" style="position:absolute;width:91pt;height:40pt"><w10:wrap type="square"/></v:rect></w:pict></w:r>'
  const floating = '<w:tblW w:w="2000"/><w:tblpPr w:vertAnchor="text"/>'

  // Places are `x,y` of the line boxes on the first page. A picture 100 wide leaves room for two
  // words a line, so two lines start at 150 and the last four words return to 50. Centred, it
  // leaves 50 points on each side, one word each. At 190 wide the gap is 10, under the least span
  // of 18, so the lines start below it at 90. The VML shape is 91 wide, and its distance from text
  // adds the 9 that bring the lines to 150.
  it.each([
    ['narrow the lines beside them', p(picture() + text), ['150,50', '150,70', '50,90']],
    [
      'let lines stand on both sides',
      p(picture({ x: 'center' }) + text),
      ['50,50', '200,50', '50,70', '200,70', '50,90'],
    ],
    [
      'push lines below where the gap is too narrow',
      p(picture({ width: 190 }) + text),
      ['50,90', '50,110'],
    ],
    ['keep text above and below', p(picture({ wrap: 'TopAndBottom' }) + text), ['50,90', '50,110']],
    ['take no room behind the text', p(picture({ wrap: 'None' }) + text), ['50,50', '50,70']],
    [
      'move text that was placed before them',
      p(text) + p(picture({ down: 'margin' }) + run('a')),
      ['150,50', '150,70', '50,90', '50,110'],
    ],
    ['may be a drop cap', p('W', frame) + p(text + text), ['60,50', '60,70', '50,90', '50,110']],
    ['may be VML', p(vml + text), ['150,50', '150,70', '50,90']],
    [
      'may be a table',
      table(row(cell(p('a') + p('b'))), floating) + p(text),
      ['150,50', '150,70', '50,90'],
    ],
  ])('%s', (_, body, places) => {
    const result = layOut(body)
    // The empty list of guesses is part of the check: a place reached by guessing would not do.
    expect([boxesOn(result, 1).map(({ x, y }) => `${x},${y}`), guessesOf(result)]).toEqual([
      places,
      [],
    ])
  })

  it('take their paragraph along where they would hang over the bottom', () => {
    // Nine lines leave 20 points, enough for the anchoring line but not for the picture of 40 that
    // hangs from it.
    expect(linesPerPage(layOut(p(fill(9)) + p(picture() + run('a'))))).toEqual([9, 1])
  })

  it('settle when the text around one pushes its own anchor off the page', () => {
    // Without the picture its anchor is the tenth line and fits; with it, just eight lines fit and
    // the anchor leaves the page. The layout has to settle on one answer: the anchor's paragraph
    // goes to the second page and stands below its picture, at 90.
    const result = layOut(
      p(fill(9)) + p(picture({ down: 'margin', wrap: 'TopAndBottom' }) + run('a')),
    )
    expect([linesPerPage(result), boxesOn(result, 2)[0]?.y, guessesOf(result)]).toEqual([
      [9, 1],
      90,
      [],
    ])
  })

  it('run on over pages as a long floating table', () => {
    // Thirteen rows of 20 points put ten on the first page and three on the second. The paragraph
    // after the table starts beside those three, hence x 150 at the top.
    const result = layOut(
      table(row(cell(p('a'))).repeat(13), floating) + p(bookmark('after') + run('b')),
    )
    expect([result.bookmarks.get('after'), boxesOn(result, 2).at(-1)]).toMatchObject([
      '2',
      { x: 150, y: 50 },
    ])
  })

  it('give their reason where they cannot be placed', () => {
    // `line` is known as a reference down the page but not across, so placing returns a reason.
    expect(guessesOf(layOut(p(picture({ across: 'line' }))))).toEqual([
      "a drawing placed against what isn't followed yet",
    ])
  })
})

describe('equations', () => {
  const math = (text: string) => `<m:r><m:t>${text}</m:t></m:r>`
  const fraction = (top: string, bottom = math('2')) =>
    `<m:f><m:num>${top}</m:num><m:den>${bottom}</m:den></m:f>`
  const display = (content: string) =>
    p(`<m:oMathPara><m:oMath>${content}</m:oMath></m:oMathPara>`, '<w:spacing w:line="240"/>')
  // Measures the first line box; no box counts as 0, which the lower bounds below would catch.
  const heightOf = (content: string) => boxesOn(layOut(display(content)), 1)[0]?.height ?? 0

  it('make their line as tall as they are', () => {
    const sum = `<m:nary><m:naryPr><m:chr m:val="∑"/></m:naryPr><m:sub>${math('i=1')}</m:sub><m:sup>${math('n')}</m:sup><m:e>${math('x')}</m:e></m:nary>`
    const root = `<m:rad><m:deg/><m:e><m:d><m:e>${fraction(math('a'))}</m:e></m:d></m:e></m:rad>`
    // The bounds are relative, so they hold the order of the sizes without fixing exact heights.
    const [letter, half, bigSum, bigRoot] = [math('x'), fraction(math('a')), sum, root].map(
      heightOf,
    ) as [number, number, number, number]
    expect(letter).toBeGreaterThanOrEqual(10)
    expect(half).toBeGreaterThan(1.5 * letter)
    expect(Math.min(bigSum, bigRoot)).toBeGreaterThan(half)
    expect(Math.max(bigSum, bigRoot)).toBeLessThan(4 * letter)
  })

  // Each construct must yield exactly one reason, so a second or a missing one fails as well.
  it.each([
    ['', 'an empty equation on a line of its own'],
    ['<m:r><m:rPr><m:nor/></m:rPr><m:t>a</m:t></m:r>', 'an equation with normal text (`m:nor`)'],
    [
      '<m:r><w:rPr><w:u/></w:rPr><m:t>a</m:t></m:r>',
      'an equation whose text has formatting of its own',
    ],
    ['<m:phant/>', 'an equation with a construct not yet followed'],
  ])('give a reason for %j', (content, reason) =>
    expect(guessesOf(layOut(display(content)))).toEqual([reason]),
  )
})

/*
 * Checks the reading of small documents written as XML strings, mostly through readParagraphs.
 * textOf turns a paragraph into one string in which an item other than text stands as its type in
 * angle brackets, so an expectation shows content and order at once. Table bands, field
 * instructions and number formats are tested directly on their functions. Where something isn't
 * supported, the exact text of the reason is expected, so a change of wording has to be made here
 * too.
 */
import { describe, expect, it } from 'vitest'
import type { LayoutParagraph } from '../model'
import { writeFieldResult } from '../numbers/field-format'
import { bookmark, field, p, read, readParagraphs, run, section } from '../testing/word-document'
import { readField } from './fields'
import { tableStyleConditions } from './table-style'

const textOf = ({ items }: LayoutParagraph) =>
  items.map(item => (item.type === 'text' ? item.text : `<${item.type}>`)).join('')

describe('styles', () => {
  // The two styles are based on each other, so following `w:basedOn` without an end condition
  // would go on forever. Mine gets its size from H: a `w:sz` of 24 is 12 points, and a
  // `w:leftChars` of 200 is two characters, hence the indent of 24.
  const styles = `<w:style w:styleId="H"><w:name w:val="Heading 3"/><w:basedOn w:val="Mine"/><w:rPr><w:sz w:val="24"/></w:rPr></w:style>
    <w:style w:styleId="Mine"><w:basedOn w:val="H"/><w:pPr><w:ind w:leftChars="200"/></w:pPr></w:style>`

  it('are inherited, also in a loop, but only its own name makes a heading', () => {
    const [heading, based] = readParagraphs(
      p('a', '<w:pStyle w:val="H"/>') + p('b', '<w:pStyle w:val="Mine"/>'),
      { styles },
    )
    expect([heading?.heading, based?.heading, based?.format.indentLeft]).toEqual([
      { level: 3 },
      undefined,
      24,
    ])
  })

  it('band the rows of a table below two header rows', () => {
    // Row 2 is the first one below the headers and starts with band1Horz. Both header rows come
    // out as band2Horz.
    const conditions = (row: number) =>
      tableStyleConditions(
        { row, cell: 1, rows: 5, cells: 3, headerRows: 2 },
        { rowBands: true },
        { rows: 1 },
      )
    expect([0, 1, 2, 3].flatMap(conditions)).toEqual([
      'band2Horz',
      'band2Horz',
      'band1Horz',
      'band2Horz',
    ])
  })
})

describe('paragraph marks', () => {
  const hidden = '<w:rPr><w:vanish/></w:rPr>'

  it('join what a deleted one parts, keeping bookmarks and the later spacing', () => {
    const last = p('b', '<w:spacing w:line="480" w:after="100"/>')
    // The middle paragraph is marked as left out at first. The deleted mark before it then puts
    // its bookmark in its place and joins the last paragraph. One marker is that bookmark, the
    // other is where the line spacing of the last paragraph takes over: 480 twips are 24 points,
    // and 24 / 12 is 2.
    const [joined, ...others] = readParagraphs(
      p('a', '<w:rPr><w:del/></w:rPr>') + p(bookmark('kept'), hidden) + last,
    )
    expect([textOf(joined!), others]).toEqual(['a<marker><marker>b', []])
    expect(joined?.format).toMatchObject({
      spaceAfter: 5,
      lineSpacingFrom: [{ marker: 'joined spacing', lineSpacing: { multiple: 2 } }],
    })
  })

  it('leave an empty hidden paragraph out', () => {
    // No earlier paragraph reaches across this one, yet its bookmark isn't lost: it comes out at
    // the start of the next paragraph.
    expect(readParagraphs(p(bookmark('kept'), hidden) + p('b')).map(textOf)).toEqual(['<marker>b'])
  })
})

describe('lists', () => {
  // Level 0 is written as `%1.` and level 1 as `%1.%2`, so an item of level 1 shows both numbers.
  const level = (index: number, more = '') =>
    `<w:lvl w:ilvl="${index}"><w:start w:val="1"/><w:lvlText w:val="%1.${index ? '%2' : ''}"/>${more}</w:lvl>`
  const instance = (id: number, abstract: number, more = '') =>
    `<w:num w:numId="${id}"><w:abstractNumId w:val="${abstract}"/>${more}</w:num>`
  // Lists 1 and 2 share a definition, but list 2 starts at 5. In list 3 the second level doesn't
  // restart, and list 4 links to a style that isn't there.
  const numbering = `<w:abstractNum w:abstractNumId="1">${level(0)}${level(1, '<w:numFmt w:val="lowerLetter"/>')}</w:abstractNum>
    <w:abstractNum w:abstractNumId="2">${level(0)}${level(1, '<w:lvlRestart w:val="0"/>')}</w:abstractNum>
    <w:abstractNum w:abstractNumId="3"><w:numStyleLink w:val="Gone"/></w:abstractNum>
    ${instance(1, 1)}${instance(2, 1, '<w:lvlOverride w:ilvl="0"><w:startOverride w:val="5"/></w:lvlOverride>')}${instance(3, 2)}${instance(4, 3)}`
  /** Each item is a list id and a level. */
  const listed = (items: string) =>
    readParagraphs(
      items
        .split(' ')
        .map(([id, index]) =>
          p('', `<w:numPr><w:ilvl w:val="${index}"/><w:numId w:val="${id}"/></w:numPr>`),
        )
        .join(''),
      { numbering },
    )

  // In the first row, lists 1 and 2 use one counter: 1, then 5 from the override, 6, and 7 back in
  // list 1. In the second, the letters start again after each new item of level 0. In the third, a
  // `w:lvlRestart` of 0 prevents that, so 1.1 is followed by 2.2. An item is taken apart by
  // character, so ids and levels must have one digit.
  it.each([
    ['10 20 20 10', '1. 5. 6. 7.'],
    ['10 11 11 10 11', '1. 1.a 1.b 2. 2.a'],
    ['30 31 30 31', '1. 1.1 2. 2.2'],
  ])('count %s as %s', (items, numbers) => {
    expect(
      listed(items)
        .map(({ listNumber }) => listNumber?.text)
        .join(' '),
    ).toBe(numbers)
  })

  it('give a reason for a missing list style', () => {
    expect(listed('40')[0]?.unsupported).toBe("a list defined by a list style that isn't found")
  })
})

describe('fields', () => {
  // Undefined means that readField puts nothing in place of the stored result. A string among the
  // results is a reason, and is compared as it stands.
  it.each([
    ['PAGEREF "_TocEntry4" \\h', {}, ['pageReference']],
    ['pageref x \\p', {}, ['marker', 'pageReference']],
    ['PAGEREF x \\p', { inHeader: true }, undefined],
    ['NUMPAGES', { inHeader: true }, ['pageCount']],
    ['PAGE', { inHeader: true }, undefined],
    ['PAGE \\# 0.0', {}, ['a page field with a switch not yet followed', 'marker', 'pageNumber']],
    ['SECTION', {}, ['sectionNumber']],
    ['PAGES', {}, undefined],
  ])('reads %s in %j', (instruction, where, types) => {
    const items = readField(instruction, {}, { ...where, newMarkerName: kind => kind })
    expect(items?.map(item => (typeof item === 'string' ? item : item.type))).toEqual(types)
  })

  it('replace the stored result of page fields only, also across paragraphs', () => {
    const mark = (type: string) => `<w:r><w:fldChar w:fldCharType="${type}"/></w:r>`
    const open = (instruction: string) =>
      `${mark('begin')}<w:r><w:instrText>${instruction}</w:instrText></w:r>${mark('separate')}`
    // The TOC field stays open into the second paragraph, where the lone end mark closes it. Its
    // stored text Ebb is kept, while the 9 gives way to the page reference.
    const body =
      p(open('TOC') + run('Ebb') + open('PAGEREF x') + run('9') + mark('end')) +
      p(field('DATE') + mark('end') + run('!'))
    expect(readParagraphs(body).map(textOf)).toEqual(['Ebb<pageReference>', '?!'])
  })

  // Past z the letter is repeated: 53 is 2 × 26 + 1, which gives a three times. 112 takes th
  // although it ends in 2.
  it.each([
    ['alphabetic', 53, 'aaa'],
    ['ROMAN', 1994, 'MCMXCIV'],
    ['arabicdash', 4, '- 4 -'],
    ['ordinal', 112, '112th'],
    ['ordtext', 1020, 'one thousand twentieth'],
    ['dollartext', 43, 'forty-three and 00/100'],
  ])('write %s', (number, value, text) => expect(writeFieldResult({ number }, value)).toBe(text))
})

describe('grids', () => {
  const uneven = '<w:cols><w:col w:w="1000"/><w:col w:w="2000"/></w:cols>'
  // A line pitch of 360 twips is 18 points. The pitch of 200 / 19 fits 19 whole characters into a
  // width of 200. For columns of unequal width, a `characterRoom` is expected instead of a pitch.
  it.each([
    ['w:type="default" w:linePitch="360"', '', undefined],
    [
      'w:type="linesAndChars" w:linePitch="360" w:charSpace="1024"',
      '',
      { linePitch: 18, characterSpace: 0.25 },
    ],
    [
      'w:type="snapToChars" w:linePitch="360" w:charSpace="2048"',
      '',
      { linePitch: 18, characterPitch: 200 / 19 },
    ],
    ['w:type="snapToChars" w:linePitch="360"', uneven, { linePitch: 18, characterRoom: 10 }],
    [
      'w:type="snapToChars" w:linePitch="360" w:charSpace="-99999"',
      '',
      'a document grid of characters with no room for one',
    ],
  ])('reads %s', (attributes, columns, expected) => {
    // The outcome is a grid, a reason or, for the default type, neither of them.
    const [first] = read(p(), { section: section(`<w:docGrid ${attributes}/>${columns}`) }).sections
    expect(first?.grid ?? first?.unsupported).toEqual(expected)
  })
})

it.each([
  ['left:1pt;margin-left:2pt', 'a VML drawing placed by its left or top and its margins'],
  ['rotation:30', 'a turned VML drawing that text flows around'],
  ['margin-top:2em', 'a VML drawing with a length in a unit not yet followed'],
])('gives a reason for a VML shape with %s', (style, reason) => {
  // The square wrap makes text flow around the shape, which the reason for the turned drawing
  // depends on.
  const shape = `<v:rect style="position:absolute;width:9pt;height:9pt;${style}"><w10:wrap type="square"/></v:rect>`
  expect(readParagraphs(p(`<w:r><w:pict>${shape}</w:pict></w:r>`))[0]?.unsupported).toBe(reason)
})

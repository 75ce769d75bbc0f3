// @vitest-environment happy-dom
import { markContents } from '@shared/content/markdown/marked-contents'
import { richContentToMarkdown } from '@shared/content/markdown/rich-content-to-markdown'
import { richContentToPlainText } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import { parseRichContent } from '@shared/content/schema/rich-content-schema'
import { doc, node, paragraph, text, title, withAttrs } from '@shared/content/testing/documents'
import { strToU8, zipSync } from 'fflate'
import { describe, expect, it } from 'vitest'
import { isValidStoredDocument } from '../saves/stored-document'
import { readFile } from './file-to-document'
import { htmlToDocument } from './html-to-document'
import {
  importDocumentFile,
  readReplacement,
  selectImportableFiles,
  splitImportedDocument,
} from './import-document'
import { keptSpaces } from './kept-spaces'

/**
 * The default name has underscores and an ending in capitals, so the cases that expect "my old
 * draft" also check that underscores become blanks and that .MD counts as Markdown. True imports a
 * story text, where front matter goes into a note of its own.
 */
const importMarkdown = (text: string, name = 'my_old_draft.MD') =>
  importDocumentFile(new File([text], name), true)

/**
 * 124 characters after the trim, enough to count as running text. In the naming cases below, a
 * short line above it becomes the title, while the same words in bold do not.
 */
const prose = 'It rained and it rained. '.repeat(5).trim()

/**
 * Looks at the top level alone, so a list counts as one block whatever it holds, and a node
 * without content gives an empty list.
 */
const blocksOf = ({ content = [] }: RichContentNode) => content.map(({ type }) => type)

/**
 * Facts on top, the text under Description, then the relationships. What is passed in decides the
 * fate of the last section: with "No relationships" only "Tide." is left, while a remark added
 * behind a relationship keeps the whole section.
 */
const exportedConcept = (relationships: string) =>
  `Type: Sea\n\nWords: 1\n\n## Description\n\n# The Ebb\n\nTide.\n\n## Relationships\n\n* ${relationships}`

/**
 * This section is expected to vanish when a readable copy is put back, even where it stands
 * between the title and the text instead of at the end.
 */
const LINKS = '## References\n- Links to concept: Moon\n- Referenced by note: Ask (2 times)'

// The columns are the case, the file, the name of the present text, the words expected with |
// between blocks, and the title to report because it differs. In the first row "The  Ebb" has two
// blanks and still matches the heading "The Ebb", so the heading is dropped and no other title is
// reported.
it.each([
  ['an exported text', '# The Ebb\n\nTide.', 'The  Ebb', 'Tide.', undefined],
  [
    'one that was renamed here meanwhile',
    '# The Ebb\n\n# Noon\n\nTide.',
    'The Flood',
    'Noon|Tide.',
    'The Ebb',
  ],
  [
    'one that went out in a manuscript',
    '## The Ebb\n\n# Morning\n\nTide.',
    'The Flood',
    'Morning|Tide.',
    'The Ebb',
  ],
  [
    'one with the title page of its manuscript',
    '# Tides\n\n## The Ebb\n\n# Morning\n\nTide.',
    'The Ebb',
    'Morning|Tide.',
    'Tides',
  ],
  [
    'one that has got a subtitle',
    '# The Ebb\n\n## Low water\n\n# Morning\n\nTide.',
    'The Ebb',
    'Low water|Morning|Tide.',
    undefined,
  ],
  [
    'a text in sections',
    '## Noon\n\nTide.\n\n## Eve\n\n## Night',
    'The Ebb',
    'Noon|Tide.|Eve|Night',
    undefined,
  ],
  ['one without its title', '# Morning\n\nTide.', 'The Ebb', 'Morning|Tide.', undefined],
  ['a title that is only bold', '**THE EBB**\n\nTide.', 'The Ebb', 'Tide.', undefined],
  [
    'a scene break above a text without a name',
    '<p align="center">* * *</p>\n\nTide.',
    '',
    '* * *|Tide.',
    undefined,
  ],
  ['a first line in bold', '**Low water.**\n\nTide.', 'The Ebb', 'Low water.|Tide.', undefined],
  ['an exported concept', exportedConcept('No relationships'), 'The Ebb', 'Tide.', undefined],
  ['its readable copy', `# The Ebb\n\n${LINKS}\n\nTide.`, 'The Ebb', 'Tide.', undefined],
  [
    'one with a remark at its end',
    exportedConcept('pulls Moon (Outgoing | Force)\n* Fine!'),
    'The Ebb',
    'Tide.|Relationships|pulls Moon (Outgoing | Force)|Fine!',
    undefined,
  ],
  [
    'a note with front matter',
    '---\ntitle: Mara\naliases: [May]\nage: 41\n---\nTide.',
    'The Ebb',
    'aliases: May|age: 41|Tide.',
    'Mara',
  ],
])('puts %s in the place of a text below its title', async (_, file, name, words, otherTitle) => {
  // The present text has "Morning" as a level 1 heading. The row without a title begins with that
  // same heading, which has to stay in the text and must not be reported as another title.
  const morning = withAttrs({ level: 1 }, node('heading', 'Morning'))
  const present = doc(title(name), morning, paragraph('High water.'))
  const read = await readFile(new Blob([file]), 'markdown', { isStory: true })
  const replacement = readReplacement(read, present, true)
  // The note goes first because facts from front matter land there: the last row gives "aliases:
  // May|age: 41" from the note and "Tide." from the document, while its title is reported as
  // otherTitle.
  const texts = [replacement.note, replacement.document].map(each =>
    richContentToPlainText(each, 'asWritten', { blockSeparator: '|' }),
  )
  // Without the filter, an empty note would put a | before the words of the rows that have no
  // front matter.
  expect(texts.filter(Boolean).join('|')).toBe(words)
  expect(replacement.otherTitle).toBe(otherTitle)
})

it('keeps the heading of a file that comes into a new text', async () => {
  const file = await readFile(new Blob(['# The Flood\n\nTide.']), 'markdown', { isStory: true })
  // The present text holds nothing but its title and an empty paragraph. A heading that differs
  // from that title then stays as a block, whereas the case above with "The Flood" takes it out
  // and reports it.
  const { document } = readReplacement(file, doc(title('New Segment'), paragraph()), true)
  expect(blocksOf(document)).toEqual(['heading', 'paragraph'])
})

it('puts a file before those whose names go on from its own', () => {
  const chosen = ['Storm 10.md', 'Storm 2.docx', 'Sea.png', 'Storm.txt', 'Ebb-Tide.md', 'Ebb.md']
  const files = selectImportableFiles(chosen.map(path => ({ path })))
  // The ending must not take part in the order. Compared as whole paths, "Ebb-Tide.md" would
  // precede "Ebb.md", since a hyphen sorts before a full stop. Numbers count by value, so 2 comes
  // before 10, and the picture is left out.
  const expected = ['Ebb.md', 'Ebb-Tide.md', 'Storm.txt', 'Storm 2.docx', 'Storm 10.md']
  expect(files.map(({ path }) => path)).toEqual(expected)
})

describe('an imported file', () => {
  // The columns are the text, the name, the blocks that are left and the word count. A heading
  // that became the name is neither a block nor counted: "The Harbour" leaves 2 words. With
  // "Looks" and "History" side by side at one level, none is the title, so both stay and the count
  // is 3. A lone level 2 heading becomes the name only where it matches that of the file. A text
  // without words still has one empty paragraph.
  it.each([
    ['# The *Harbour*\n\nIt rained.', 'The Harbour', ['paragraph'], 2],
    ['It rained.\n\nIt stopped.', 'my old draft', ['paragraph', 'paragraph'], 4],
    ['# Looks\n\nRed.\n\n# History', 'my old draft', ['heading', 'paragraph', 'heading'], 3],
    ['## Looks\n\nRed.', 'my old draft', ['heading', 'paragraph'], 2],
    ['## My old draft!\n\nRed.', 'My old draft!', ['paragraph'], 1],
    ['**MY OLD DRAFT**\n\n\n\nRed.\n\nOld.', 'MY OLD DRAFT', ['paragraph', 'paragraph'], 2],
    ['My old draft\n\nwas red.', 'my old draft', ['paragraph', 'paragraph'], 5],
    ['---\ntitle: Tom\n---\n# Tom\n\nRed.', 'Tom', ['paragraph'], 1],
    ['---\ntitle: Tom\n---\n# Looks\n\nRed.', 'Tom', ['heading', 'paragraph'], 2],
    ['# Tom\n\n## References\n\nLinks to concept: Ann\n\nRed.', 'Tom', ['paragraph'], 1],
    ['# Tom\n\n## References\n\nLinks to follow.', 'Tom', ['heading', 'paragraph'], 4],
    ['# 第三章\u3000灯台', '第三章\u3000灯台', ['paragraph'], 0],
    ['', 'my old draft', ['paragraph'], 0],
    ['It rained. '.repeat(20), 'my old draft', ['paragraph'], 40],
    ['- [x] oil\n- [ ] wick', 'my old draft', ['taskList'], 2],
  ])('%j is named %s', async (text, name, blocks, wordCount) => {
    const imported = await importMarkdown(text)
    // With no levels to part at, the first piece is the whole text, and it brings the word count.
    const [whole] = splitImportedDocument(imported, [])
    expect(whole).toMatchObject({ name, wordCount, sourceFormat: 'markdown' })
    expect(blocksOf(imported.description)).toEqual(blocks)
    // The types of the top blocks say nothing about what is inside them, so the result also has to
    // pass the check for documents that the editor can open.
    expect(isValidStoredDocument(imported.description)).toBe(true)
  })

  // A file named by a date keeps that name, and a title such as "Sunday" becomes the first block,
  // once even if front matter and heading both have it. If the title repeats the date, it is not
  // set again. With a word beside the date, as in "2015-02-01 Bay", the title "The Bay" wins. A
  // short bold or centred line becomes the name above long prose, but not above "Fog.".
  it.each([
    ['2015-02-01.md', '# Sunday\n\nRain.', '2015-02-01: Sunday|Rain.'],
    ['2015-02-01.md', '---\ntitle: Sunday\n---\nRain.', '2015-02-01: Sunday|Rain.'],
    ['2015-02-01 2.md', '---\ntitle: Sunday\n---\n# Sunday\n\nRain.', '2015-02-01 2: Sunday|Rain.'],
    ['2015-02-01.md', '---\ntitle: 2015-02-01\n---\nRain.', '2015-02-01: Rain.'],
    ['2015-02-01 Bay.md', '---\ntitle: The Bay\n---\nRain.', 'The Bay: Rain.'],
    ['2015-02-01 2.md', '# 2015-02-01\n\nFog.', '2015-02-01: Fog.'],
    ['01.02.2015 Sea.md', '# 01.02.2015: Sea\n\nRain.', '01.02.2015: Sea: Rain.'],
    ['1887-1890.md', 'Rain.', '1887-1890: Rain.'],
    ['T-shirt_of_Ann.md', 'Rain.', 'T-shirt of Ann: Rain.'],
    ['03 Three draft5.md', `**Three: The hat**\n\n${prose}`, `Three: The hat: ${prose}`],
    ['3.md', `<p align="center">Three</p>\n\n${prose}`, `Three: ${prose}`],
    ['3.md', `**${prose}**\n\n${prose}`, `3: ${prose}|${prose}`],
    ['3.md', '**Rain.**\n\nFog.', '3: Rain.|Fog.'],
  ])('%s keeps its name, or has that of its title: %j', async (file, text, read) => {
    const { name, description } = await importMarkdown(text, file)
    // A colon parts the name from the text and | parts blocks. So "2015-02-01: Sunday|Rain." means
    // a name that is the date alone, while "Three: The hat: " has a colon within the name.
    expect(
      `${name}: ${richContentToPlainText(description, 'asWritten', { blockSeparator: '|' })}`,
    ).toBe(read)
  })

  // Nothing between two bars stands for a block without text, such as the picture in "let a||The
  // end." or a wider gap: two blank lines between "Two." and "Three." give an empty block, those
  // around the heading "B" do not. Signs that only look like Markdown or HTML, such as "[^1]" or
  // "<a long pause>", have to stay as words. The rows with a Buffer are not valid UTF-8. Those in
  // UTF-16 are full of zero bytes, and readFile would refuse them as no text if they were decoded
  // wrongly.
  it.each([
    ['She typed <title> here.\n\nThe end.', 'She typed <title> here.|The end.'],
    ['He <i>sat</i>. <a long pause> a<b and c>d', 'He sat. <a long pause> a<b and c>d'],
    ['<center stage>\n\n<div align="left"><table for two></div>', '<center stage>|<table for two>'],
    ['<details open><summary>Sea</summary>Salt</details>', 'SeaSalt'],
    ['<Name>\ncomes later\n\n<!-- not for readers -->\n\nH<sub>2</sub>O', '<Name> comes later|H2O'],
    ['An open <!-- remark\n\n<!-- too\n\nThe end.', 'An open <!-- remark|<!-- too|The end.'],
    ['```\nlet a\n```\n\n![](a.png)\n\nThe end.', 'let a||The end.'],
    ['Then[^1].\n\n[^1]: Tuesday\n\n[Mara]: Wait', 'Then[^1].|[^1]: Tuesday|[Mara]: Wait'],
    ['One.\n\n#\n\nTwo.\n\n*\n\nThree.', 'One.|#|Two.|*|Three.'],
    ['One.\n\n=====\n\nC++ and ==a==.\n\n+++++', 'One.|=====|C++ and a.|+++++'],
    [
      'One.\n\n~~~ A week later ~~~\n\n*Two*.\n\n~~~ Much later\n\nThree.\n\n~~~\n\n~~~ js\nlet a\n~~~',
      'One.|~~~ A week later ~~~|Two.|~~~ Much later|Three.|~~~|let a',
    ],
    ['* a\n\n```{=html}\n<!-- -->\n```\n\n* b', 'a|b'],
    ['One.\n\n~~~\n\n*Two*.\n\n~~~\n\nThree.', 'One.|~~~|Two.|~~~|Three.'],
    [
      'One.\n\nTwo.\n\n\nThree.\n\nFour.\n\nFive.\n\n\n# B\n\n\nSix.',
      'One.|Two.||Three.|Four.|Five.|B|Six.',
    ],
    ['He &regards; `&notes;` &amp; &copy; &semi;', 'He &regards; &notes; & © ;'],
    ['See [this][a].\n\n[a]: https://a.test/', 'See this.'],
    [
      '**ENNIS**\ta lamp-\n\tlighter\n\n<p>\tHe <b>sang</b>\t<i>low</i></p>',
      'ENNIS\ta lamp- lighter|He sang\tlow',
    ],
    ['[Ennis\tLow](https://a.b "The\tlamplighter") sang.', 'Ennis\tLow sang.'],
    ['<div>\nDear <Name>, <b>no</b>.\n</div>', 'Dear <Name>, no.'],
    [
      'The [Old [Bay](b.html)]{.smallcaps key="a b"}, ![](a.png){width="5%"} [here]{x} {.no}',
      'The Old Bay,||[here]{x} {.no}',
    ],
    [
      '<figure>\n<img src="a.png" />\n<figcaption aria-hidden="true">The quay</figcaption>\n</figure>',
      '|The quay',
    ],
    ['<table><caption>Tides</caption><colgroup><col></colgroup><tr><td>a</table>', 'Tides|a'],
    ['| a |\n|:-:|\n| b | c \\| d | e |\n| f |\n\ng', 'abc | def|g'],
    ['One.\n\n+ + +\n\nTwo.', 'One.|+ + +|Two.'],
    [Buffer.from('Café «Nord»', 'latin1'), 'Café «Nord»'],
    [Buffer.from('\xd2Caf\x8e\xd3\r\rIt\xd5s', 'latin1'), '“Café”|It’s'],
    [Buffer.from('Café «Nord»', 'utf16le'), 'Café «Nord»'],
    [Buffer.from('\ufeffCafé “Nord”', 'utf16le'), 'Café “Nord”'],
  ])('%j keeps its words', async (text, lines) => {
    const { description } = await importDocumentFile(new File([text], 'draft.md'), true)
    // textContent puts nothing between the parts of a block. The table therefore reads "abc |
    // def": the cells a, b, "c | d", e and f, all kept although the header has a single column.
    const blocks = parseRichContent(description).content.content
    expect(blocks.map(({ textContent }) => textContent).join('|')).toBe(lines)
  })

  // Unmarked signs stand right beside marked text. "C++ and D++", "a == b", the bold "++" and the
  // last "==" have to come back as words, without opening or closing a mark.
  it('keeps the marks that our own Markdown has signs for', async () => {
    const marked = paragraph(
      text('so', 'underline'),
      '+ and ',
      text('un', 'highlight'),
      text('der', 'highlight', 'italic'),
      'lined, C++ and D++, a == b, ',
      text('++', 'bold'),
      '==',
    )
    // The heading becomes the name and leaves the text, so the marked paragraph is the first block
    // when it is read back below.
    const markdown = richContentToMarkdown(node('doc', marked))
    const { description } = await importMarkdown(`# Title\n\n${markdown}`)
    const [line] = parseRichContent(description).toJSON().content
    // Each piece of text is listed with its marks in order. "der" goes in as highlight, italic and
    // comes back as italic, highlight, because ProseMirror sorts marks by their rank in the
    // schema.
    const read = line.content.map(({ text, marks = [] }: RichContentNode) => [
      text,
      ...marks.map(({ type }) => type),
    ])
    expect(read).toEqual([
      ['so', 'underline'],
      ['+ and '],
      ['un', 'highlight'],
      ['der', 'italic', 'highlight'],
      ['lined, C++ and D++, a == b, '],
      ['++', 'bold'],
      ['=='],
    ])
  })

  // A number that does not follow from the one before begins a new list: 3, 7, 8 gives lists from
  // 3 and 7, and 10, 11, 3, 2 gives three lists. The same number repeated, as in 1, 1, 1, stays
  // one list.
  it.each([
    ['3. Mai. Regen.\n\n7. Mai. Sonne.\n8. Mai.', [3, 7]],
    ['10. ten\n11. eleven\n\n3. three\n2. two', [10, 3, 2]],
    ['1. tea\n1. rum\n1. ale', [1]],
  ])('keeps the numbers that are written before lines, such as dates: %j', async (text, starts) => {
    const { description } = await importMarkdown(`It.\n\n${text}`)
    // The first block is the line "It.", so only lists are left after the slice, each with its
    // first number.
    expect(description.content!.slice(1).map(({ attrs }) => attrs?.start)).toEqual(starts)
  })

  // The second item has a blank behind its box and the third has nothing. Both must remain items
  // with their own state, although "oil" is the only word in the list.
  it('keeps the boxes of a list in which an item is empty', async () => {
    const { description } = await importMarkdown('It.\n\n- [x] oil\n- [x] \n- [ ]')
    const [, list] = description.content!
    expect(list!.content!.map(({ attrs }) => attrs?.checked)).toEqual([true, true, false])
    expect(richContentToPlainText(list, 'asWritten').trim()).toBe('oil')
  })

  // An item in a task list needs a state, which "tall" and "dark" do not have. The list is
  // therefore parted in three, in the order of its items, with the two boxes in the middle.
  it('keeps the boxes of a list in which other items have none', async () => {
    const { description } = await importMarkdown('It.\n\n* tall\n* [x] hat\n* [ ] coat\n* dark')
    expect(blocksOf(description)).toEqual(['paragraph', 'bulletList', 'taskList', 'bulletList'])
    const boxes = description.content![2]!.content!.map(({ attrs }) => attrs?.checked)
    expect(boxes).toEqual([true, false])
  })

  it('aligns the columns of a table as our own Markdown does', async () => {
    // The rule gives no side, centre and right. The line break within a cell is written as <br>,
    // since a row of a Markdown table has to stay on one line.
    const rule = '| a | b | c |\n| --- | :---: | ---: |\n| d | e<br>f | g |'
    const { description } = await importMarkdown(`It.\n\n${rule}`)
    // The first match belongs to the paragraph "It." and is cut off, which leaves two rows of
    // three cells. The pattern stops at a comma, so it needs another attribute behind textAlign in
    // the JSON.
    expect(
      JSON.stringify(description)
        .match(/"textAlign":[^,]*/g)
        ?.slice(1),
    ).toEqual(
      ['null', '"center"', '"right"', 'null', '"center"', '"right"'].map(
        side => `"textAlign":${side}`,
      ),
    )
    expect(richContentToMarkdown(description)).toContain(rule)
    // The side of a cell is kept on its paragraphs. A cell that holds just a picture has none, and
    // must not be given one for the sake of its side.
    const picture = htmlToDocument('<table><tr><td align="right"><img src="a"></td></tr></table>')
    expect(JSON.stringify(picture)).not.toContain('paragraph')
  })

  // The ending says Markdown, so the file gets as far as being decoded. The zero characters in the
  // text then make readFile throw, before the Markdown parser is loaded.
  it('is refused when it is no text, whatever its name says', async () => {
    await expect(importMarkdown('PK\u0003\u0004\0\0')).rejects.toThrow('no text')
  })

  // The 20,000 signs open one quotation inside another until the parser overflows the call stack,
  // and readFile turns that error into its own message. The last row is a sound archive without a
  // Word document in it, so being able to unpack a file is not enough to accept it.
  it.each([
    ['nested too deeply', `${'>'.repeat(20_000)} deep`, 'a.md', 'nested too deeply'],
    ['an older Word file', '\xd0\xcf\x11\xe0', 'a.docx', 'save it as .docx'],
    ['another kind of archive', zipSync({ 'a.txt': strToU8('a') }), 'a.docx', 'save it as .docx'],
  ])('says in plain words why it is refused: %s', async (_what, bytes, name, reason) => {
    await expect(importDocumentFile(new File([bytes], name), true)).rejects.toThrow(reason)
  })

  // With nothing before the ending, a fixed name steps in. The E followed by a combining accent
  // has to come out as one composed letter, so that names which look the same also compare as the
  // same.
  it('has a name even when the file has none, and is refused when it is of another kind', async () => {
    expect((await importMarkdown('', '.md')).name).toBe('Imported document')
    expect((await importMarkdown('It rained.', 'Ebb.TXT')).name).toBe('Ebb')
    expect((await importMarkdown('', 'E\u0301lise.md')).name).toBe('Élise')
    await expect(importMarkdown('', 'a.pdf')).rejects.toThrow('Unsupported file type for a.pdf')
  })

  // The columns are the text, the levels to part at, and the name and word count of each piece.
  // Words before the first heading form a piece under the name of the book. If only one piece
  // would result, the text stays whole under its own name with the heading counted: "One a b"
  // makes 3. Contents vanish only where they are marked as ours, so the unmarked list "Names"
  // stays a chapter. A chapter without text counts 0, but a heading without words begins no piece.
  it.each([
    ['at its headings', '# Book\n\n## One\n\na\n\n## Two\n\nb c', [2], ['One 1', 'Two 2']],
    ['with what stands before them', '# Book\n\na\n\n## Two\n\nb', [2], ['Book 1', 'Two 1']],
    ['not at levels it has not', '# Book\n\na\n\n## Two\n\nb', [3], ['Book 3']],
    ['never into one', '## One\n\na b', [2], ['my old draft 3']],
    [
      'with a title from the front matter',
      '---\ntitle: Book\n---\n# One\n\na\n\n# Two\n\nb',
      [1],
      ['One 1', 'Two 1'],
    ],
    [
      'without the contents of our own files',
      `# Book\n\n${markContents('## Contents\n\nOne\n\nTwo')}\n\n## One\n\na\n\n## Bay\n\n## Two\n\nb`,
      [2],
      ['One 1', 'Bay 0', 'Two 1'],
    ],
    [
      'with a chapter that is a list of names',
      '## Names\n\nOne\n\nTwo\n\n## One\n\na\n\n## Two\n\nb',
      [2],
      ['Names 2', 'One 1', 'Two 1'],
    ],
    [
      'with parts that are only a title',
      '# I\n\n## One\n\na\n\n# II\n\n## Two\n\na b\n\n##\n\n## Three\n\nb',
      [1, 2],
      ['I 0', 'One 1', 'II 0', 'Two 2', 'Three 1'],
    ],
  ])('parts %s', async (_how, text, levels, parts) => {
    const pieces = splitImportedDocument(await importMarkdown(text), levels)
    expect(pieces.map(({ name, wordCount }) => `${name} ${wordCount}`)).toEqual(parts)
  })
})

it('gives each chapter of a Word file the notes that it refers to, whatever else is raised', () => {
  // Only a link with data-note is a reference. The plain raised [4] and [1] in the text below look
  // the same to a reader but must not draw a note into their chapter.
  const reference = (number: number) =>
    `<sup><a href="#footnote-${number}" data-note>[${number}]</a></sup>`
  // The five notes stand in one list at the very end, as part of the last chapter. Their
  // references are spread over a paragraph, a heading and a quotation, so a search through
  // paragraphs alone would miss some.
  const html = `<h1>One</h1><p>a<sup>[4]</sup>${reference(1)} b${reference(2)}</p>
    <h1>Two</h1><p>no reference<sup>[1]</sup></p>
    <h1>Three${reference(3)}${reference(4)}</h1><blockquote><p>c${reference(5)}</p></blockquote>
    <ol>${['first', 'second', 'third', 'fourth', 'fifth'].map(note => `<li>${note}</li>`).join('')}</ol>`
  const book = {
    name: 'Book',
    description: htmlToDocument(html),
    sourceFormat: 'docx' as const,
  }
  const pieces = splitImportedDocument(book, [1])
  expect(pieces.map(({ name }) => name)).toEqual(['One', 'Two', 'Three'])
  const lists = pieces.map(({ description }) => {
    // The second chapter has no reference and must have no list at all, hence the undefined below.
    // The start of a list is compared too: the third chapter has to go on from 3, or its notes
    // would no longer fit the numbers in its text.
    const list = description.content?.find(({ type }) => type === 'orderedList')
    return (
      list &&
      `${list.attrs?.start}: ${richContentToPlainText(list, 'asWritten', { blockSeparator: ', ' })}`
    )
  })
  expect(lists).toEqual(['1: first, second', undefined, '3: third, fourth, fifth'])
  // The targets of these links do not exist in the pieces, so no trace of the addresses may be
  // left, even though the numbers stay.
  expect(JSON.stringify(pieces)).not.toContain('#footnote')
})

it('keeps the gaps within the lines of a Word file, as in verse', () => {
  // There are runs of blanks at the start, between sentences, around bold text and before the line
  // break, and a single one at the end.
  const html = '<p>  He waits.  She <b>sleeps.</b>    No  <br />bell. </p>'
  const read = (text: string) => richContentToPlainText(htmlToDocument(text), 'asWritten')
  // Only runs of two or more blanks are marked as kept. The single blank behind "bell." is left to
  // the usual rules of HTML and disappears at the end of the paragraph.
  expect(read(html.replace(/ {2,}/g, keptSpaces))).toBe('  He waits.  She sleeps.    No  \nbell.')
  // Without that mark the same source shrinks as in a browser: each run becomes one blank, and the
  // one at the start is gone.
  expect(read(html)).toBe('He waits. She sleeps. No \nbell.')
})

// In the second row both chapters have a note 1, so the number alone cannot tell whose it is. The
// place of the list, right below its chapter, has to decide.
it.each([
  ['on', 2],
  ['anew', 1],
])('leaves notes that stand behind their chapters there, counted %s', async (_how, number) => {
  const book = `# One\n\na<sup>[1]</sup>\n\n1. first\n\n# Two\n\nb<sup>[${number}]</sup>\n\n${number}. second`
  const pieces = splitImportedDocument(await importMarkdown(book), [1])
  expect(
    pieces.map(({ description }) =>
      richContentToPlainText(description, 'asWritten', { blockSeparator: '|' }),
    ),
  ).toEqual(['a[1]|first', `b[${number}]|second`])
})

it('gives each chapter of a Markdown file its own footnotes', async () => {
  // The definitions stand together under the last chapter and out of step with the chapters: "sea"
  // comes after 2 but belongs to the first. Labels are matched as written, whether they are
  // numbers or words.
  const book =
    '# One\n\na[^1] b[^sea]\n\n# Two\n\nc[^2]\n\n[^1]: first\n[^2]: second\n[^sea]: a bay'
  const pieces = splitImportedDocument(await importMarkdown(book), [1])
  expect(
    pieces.map(({ description }) =>
      richContentToPlainText(description, 'asWritten', { blockSeparator: '|' }),
    ),
  ).toEqual(['a[^1] b[^sea]|[^1]: first|[^sea]: a bay', 'c[^2]|[^2]: second'])
})

it('leaves footnotes with the chapter that they stand in, when each chapter counts from 1', async () => {
  // Both chapters define the label 1. Collecting the notes by label over the whole book would mix
  // them up or lose one.
  const book = '# One\n\na[^1]\n\n[^1]: first\n\n# Two\n\nb[^1]\n\n[^1]: second'
  const pieces = splitImportedDocument(await importMarkdown(book), [1])
  expect(
    pieces.map(({ description }) =>
      richContentToPlainText(description, 'asWritten', { blockSeparator: '|' }),
    ),
  ).toEqual(['a[^1]|[^1]: first', 'b[^1]|[^1]: second'])
})

it('keeps footnotes of several lines and paragraphs whole, and in their chapters', async () => {
  // Lines set in by four blanks or a tab belong to the note above, even after a blank line. The
  // whole note is expected as one block, its paragraphs and list items turned into lines, so that
  // it moves to its chapter in one piece.
  const notes =
    '[^1]: first\n    line\n\n    Then *this*.\n\n    1. tea\n    2. rum\n\n[^2]: second\n\n\tAnd that.\n'
  const book = `# One\n\na[^1]\n\n# Two\n\nb[^2]\n\n# Three\n\nc\n\n${notes}`
  // The line ends become those of Windows, so the search for set-in lines and blank lines has to
  // work with them as well.
  const pieces = splitImportedDocument(await importMarkdown(book.replaceAll('\n', '\r\n')), [1])
  expect(
    pieces.map(({ description }) =>
      richContentToPlainText(description, 'asWritten', { blockSeparator: '|' }),
    ),
  ).toEqual([
    'a[^1]|[^1]: first line\nThen this.\n1. tea\n2. rum',
    'b[^2]|[^2]: second\nAnd that.',
    'c',
  ])
})

// A picture is a block here, so it breaks a note into several: "[^1]:", the picture and "A bay.".
// Only the first of them carries the label, and the others have to follow it into the chapter.
it.each([
  ['[^1]: ![](a.png) A bay.', ['[^1]:', 'a.png', 'A bay.']],
  ['[^1]: A bay\n\n    ![](a.png)', ['[^1]: A bay', 'a.png']],
])('keeps a footnote with a picture whole, and in its chapter: %j', async (note, kept) => {
  const book = '# One\n\na[^1]\n\n# Two\n\nb[^2]\n\n# Three\n\nc\n\n'
  // Each note is tried before and after the other one. A picture note that comes first must not
  // swallow its neighbour, and one that comes last must not leave its tail in chapter three.
  for (const notes of [`${note}\n\n[^2]: The sea.`, `[^2]: The sea.\n\n${note}`]) {
    const pieces = splitImportedDocument(await importMarkdown(book + notes), [1])
    // A picture has no text and is shown by its src. Other blocks have no such attribute and are
    // shown by their words.
    const blocks = pieces.map(({ description: { content = [] } }) =>
      content.map(block => block.attrs?.src ?? richContentToPlainText(block, 'asWritten').trim()),
    )
    expect(blocks).toEqual([['a[^1]', ...kept], ['b[^2]', '[^2]: The sea.'], ['c']])
  }
})

it.each([
  [
    'a title',
    'title: "The Bay"\ntags:\n  - sea\n',
    '## One\n\na\n\n## Two\n\nb',
    'The Bay',
    '',
    'One|a|Two|b',
  ],
  [
    'a title over chapters',
    'title: The Bay\n',
    '# One\n\na\n\n# Two\n\nb',
    'The Bay',
    '',
    'One|a|Two|b',
  ],
  ['no title', 'author: Ada\n', 'It rained.', 'my old draft', 'author: Ada', 'It rained.'],
  [
    'the facts of a person',
    'age: 41\nDate of birth: 3 March 1742\nsiblings:\n  - Tom\n  - "Ann, the elder"\nstatus: dead, but nobody told Anna\nstats:\n  rooms: 4\n  beds: 7\n# only for me\n',
    '# Rook\n\nIt rained.',
    'Rook',
    'age: 41|Date of birth: 3 March 1742|siblings: Tom, Ann, the elder|status: dead, but nobody told Anna|stats: rooms: 4, beds: 7|only for me',
    'It rained.',
  ],
  [
    'the plan of a chapter, with blank lines in it',
    'title: "The Bay"\nsynopsis: >\n  Mara\n\n  waits.\n\npov: Mara\nstatus:\ndraft: second\n',
    'It rained.',
    'The Bay',
    'synopsis: Mara waits.|pov: Mara|draft: second',
    'It rained.',
  ],
  [
    'the dates of a diary',
    'created: 2015-02-01\n\n',
    '# Rain\n\na',
    'Rain',
    'created: 2015-02-01',
    'a',
  ],
])('reads front matter with %s: a note of a chapter, and text about the world', async (...row) => {
  // The first cell only names the case. The others are the lines of front matter, the text below
  // them, the expected name, the words of the note and those of the text.
  const [, lines, book, name, head, text] = row
  const file = new File([`---\n${lines}---\n\n${book}`], 'my_old_draft.md')
  // One file is read both ways. A chapter keeps the facts in a note beside its text, while a page
  // about the world has them at the top of the text itself.
  const [chapter, page] = [
    await importDocumentFile(file, true),
    await importDocumentFile(file, false),
  ]
  const wordsOf = (document: unknown) =>
    richContentToPlainText(document, 'asWritten', { blockSeparator: '|' })
  // The title goes into the name and is not repeated among the facts, and a key without a value,
  // such as "status:", leaves nothing. A list becomes one line, as in "siblings: Tom, Ann, the
  // elder", and a remark behind # is kept as words.
  expect([chapter.name, wordsOf(chapter.note), wordsOf(chapter.description)]).toEqual([
    name,
    head,
    text,
  ])
  expect([page.name, wordsOf(page.description)]).toEqual([name, head ? `${head}|${text}` : text])
  // Parting must not lose the facts: the note goes with the first piece, also where the text has
  // no heading to part at.
  const [first] = splitImportedDocument(chapter, [1])
  expect(wordsOf(first!.note)).toBe(head)
})

// Three ways to write the same lists. A comma within quotes, or on a line of its own behind a
// dash, does not part "Rook, the elder" in two, and the # before a tag is not part of it.
it.each([
  ['aliases: [Rook, "Rook, the elder"]\ntags: [sea, "#inn"]'],
  ['aliases:\n  - Rook\n  - Rook, the elder\ntags:\n- sea\n- inn'],
  ["aliases: [Rook, 'Rook, the elder']\ntags: [sea, 'inn']"],
])('reads other names and tags from %j', async lines => {
  const file = new File([`---\n${lines}\n---\nIt rained.`], 'rook.md')
  const { aliases, tags } = await importDocumentFile(file, false)
  expect({ aliases, tags }).toEqual({ aliases: ['Rook', 'Rook, the elder'], tags: ['sea', 'inn'] })
})

// Within single quotes a doubled one stands for one, and within double quotes a backslash does
// that work. The last title has no quotes around it, so the one at its end belongs to the words
// and must stay.
it.each([
  ["'The Fox''s \"Tail\"'", `The Fox's "Tail"`],
  [String.raw`"The Fox's \"Tail\""`, `The Fox's "Tail"`],
  [`The Fox's 'Tail'`, `The Fox's 'Tail'`],
])('reads the title %s', async (title, name) => {
  expect((await importMarkdown(`---\ntitle: ${title}\n---\nIt.`)).name).toBe(name)
})

it.each(['---\n\ntitle: no\n\n---\n', '---\n- Wait!\n- No.\n---\n', '---\nMara: Wait!\n---\n'])(
  'keeps all words between lines that are no front matter: %j',
  async source => {
    const { description, name, note } = await importMarkdown(`${source}\nIt rained.`)
    const [text, head] = [description, note].map(each =>
      richContentToPlainText(each, 'asWritten', { blockSeparator: ' ' }),
    )
    // A word may land in the name, the note or the text; it only must not vanish. The three are
    // joined because the test does not care which of them holds it.
    const words = `${name} ${head} ${text}`
    for (const word of source.match(/\w+/g)!) expect(words).toContain(word)
  },
)

/**
 * The cut below falls on index 74, the blank behind "village", so line and end joined by one blank
 * give this sentence again. Other words here would move the cut into the middle of one.
 */
const long =
  'It rained until the river rose above the bridge, and nobody in the village slept but the old ferryman.'
/** The same, wrapped at a width. */
const [line, end] = [long.slice(0, 74), long.slice(75)]
/**
 * 65 characters without a blank. Two such lines below each other are expected to stay two
 * paragraphs, even at nearly the same length, 65 and 66.
 */
const rain = '雨一直下，河水漫过了堤岸。'.repeat(5)
/**
 * 22 lines of 74 characters, the first longer by " indeed" and so 81. One line that sticks out
 * must not keep the rest from being read as a single wrapped paragraph.
 */
const wrapped = Array.from({ length: 22 }, (_, at) => `${line}${at ? '' : ' indeed'}`)

// What a line break or an indent means depends on the rest of the file. "It" above "rained." in a
// quotation becomes one line where the other lines are wrapped at a width, but a quoted song keeps
// its break beside a long paragraph in one line. In the same way four blanks begin a paragraph, a
// verse or code, and a dash begins a speech or a list item. An empty string among the expected
// blocks stands for a scene break or a gap.
it.each([
  ['paragraphs with an indent', `\t${long}\n\t“No.”\n\n    ${long}`, [long, '“No.”', '', long]],
  [
    'paragraphs with an indent, in lines',
    `    ${line}\n${end}\n    “No.”\n    ${line}\n${end}`,
    [long, '“No.”', long],
  ],
  [
    'a long one of those',
    `    ${wrapped.join('\n')}\n    ${line}\n${end}`,
    [wrapped.join(' '), long],
  ],
  [
    'such paragraphs around scene breaks that blanks put in the middle',
    `    ${line}\n${end}\n\n${' '.repeat(9)}#${' '.repeat(9)}\n\n    “No.”\n    ${line}\n${end}`,
    [long, '#', '“No.”', long],
  ],
  [
    'such scene breaks between other paragraphs',
    `It rained.\n\n${' '.repeat(22)}* * *\n\n“No.”\n\n${' '.repeat(30)}#\n\nIt stopped.`,
    ['It rained.', '', '“No.”', '#', 'It stopped.'],
  ],
  ['lines of verse', 'He sang:  \n    Yo-ho-ho,  \nand rum.', ['He sang:\nYo-ho-ho,\nand rum.']],
  ['verse', 'He sang:\n\n    Yo-ho-ho,\n      and rum.', ['He sang:', 'Yo-ho-ho,\n  and rum.']],
  ['a list', `* ${long}\n\n    ${long}`, [`${long}\n\n${long}`]],
  [
    'speeches behind dashes, right below each other',
    `${long} ${long}\n- Non.\n- Si, dit-elle.\nIl sortit.\n${long}`,
    [`${long} ${long}`, '- Non.', '- Si, dit-elle.', 'Il sortit.', long],
  ],
  [
    'such speeches between lines wrapped at a width',
    `${wrapped.join('\n')}\n\n- Non.\n- Si, dit-elle,\net il sortit.\n\n- Bon.`,
    [wrapped.join(' '), '- Non.', '- Si, dit-elle, et il sortit.', '- Bon.'],
  ],
  [
    'speeches that begin with a number, and a gap between two scenes',
    '- 12.\n\n- 1914. Loin.\n\n\n- # 3.\n\n- [ ] lire\n\n-\u00a0Bon.',
    ['- 12.', '- 1914. Loin.', '', '- # 3.', 'lire', '-\u00a0Bon.'],
  ],
  [
    'what stands below such speeches',
    '- Non.\n\n    Pause.\n\n- Si.\n\n    ```\n    #\n    ```\n- Bon.\n    - Bon ?',
    ['- Non.', 'Pause.', '- Si.', '#', '- Bon.', '- Bon ?'],
  ],
  [
    'such speeches in a quotation',
    `She wrote:\n\n> - Non.\n> - 12.\n>\n> Il sortit.\n\n${long}`,
    ['She wrote:', '- Non.\n\n- 12.\n\nIl sortit.', long],
  ],
  [
    'code in a quotation, and speeches there above indented paragraphs',
    `> \`\`\`\n> - 12.\n> - a\n> \`\`\`\n> - Non.\n> - Si.\n\n\t${long}\n\t${long}`,
    ['- 12.\n- a\n\n- Non.\n\n- Si.', '', long, long],
  ],
  [
    'indented speeches between indented paragraphs',
    `\t${long}\n\t- Non.\n\t- Si.\n\t${long}`,
    [long, '- Non.', '- Si.', long],
  ],
  ['a dash in a line of verse', 'Yo-ho-ho,  \n\\- and rum.', ['Yo-ho-ho,\n- and rum.']],
  ['an address', 'Dear Ann,\n12 High Street\nPoole', ['Dear Ann,\n12 High Street\nPoole']],
  ['lines wrapped at a width', `${line}\n${end}`, [long]],
  ['such lines, one of which grew later', wrapped.join('\n'), [wrapped.join(' ')]],
  [
    'Chinese paragraphs with wide blanks',
    '　　雾。\n　　“不。”\n\n　　雨。',
    ['雾。', '“不。”', '', '雨。'],
  ],
  ['such paragraphs with an indent', `    ${rain}\n    ${rain}`, [rain, rain]],
  ['such paragraphs right below each other', `${rain}${rain}\n${rain}`, [rain + rain, rain]],
  ['shorter ones, nearly of one length', `${rain}\n${rain}雨`, [rain, `${rain}雨`]],
  [
    'scenes that end at dashes',
    `${long} ${long}\n“No.”\n---\nIt.\n---\n${long} ${long}\n\nThe Bay\n---\nIt.`,
    [`${long} ${long}`, '“No.”', '', 'It.', '', `${long} ${long}`, 'The Bay', 'It.'],
  ],
  [
    'short speeches right below each other',
    '“No.”\n“Why?” he asked.\nIt\nstopped.',
    ['“No.”', '“Why?” he asked.', 'It', 'stopped.'],
  ],
  [
    'a short letter between spaced paragraphs',
    `She wrote:\n\nI am well.\nCome soon.\n\n${long}`,
    ['She wrote:', 'I am well.\nCome soon.', long],
  ],
  ['a quoted song', `> Yo-ho-ho,\n> and rum.\n\n${long}`, ['Yo-ho-ho,\nand rum.', long]],
  [
    'a quotation that is wrapped, as all lines are',
    `${wrapped.join('\n')}\n\n> It\n> rained.`,
    [wrapped.join(' '), 'It rained.'],
  ],
  [
    'code beside paragraphs right below each other',
    `${long} ${long}\n“No.”\n\`\`\`js\nlet a\n\n    let b\nlet c\n\`\`\`\n~~~ css\na\nb\n~~~\nIt.\n~~~`,
    [`${long} ${long}`, '“No.”', 'let a\n\n    let b\nlet c', 'a\nb', 'It.', '~~~'],
  ],
  [
    'scenes that signs alone part',
    `${long}\n“No.”\n•\nIt.\n~~~\n${long}`,
    [long, '“No.”', '•', 'It.', '~~~', long],
  ],
  [
    'such scenes between lines wrapped at a width',
    `${line}\n${end}\n*\n${line}\n${end}`,
    [long, '*', long],
  ],
  ['code in a list', '10. It\n\n    ```\n    #\n    a\n    ```', ['It\n\n#\na']],
  ['dashes below verse', 'He\nleft.\n---\nIt.', ['He\nleft.', '', 'It.']],
  ['a title above dashes', 'He left.\n\nThe Bay\n---\nIt.', ['He left.', 'The Bay', 'It.']],
  [
    'paragraphs right below each other, and a scene break',
    `${long} ${long}\n“No.”\n\nIt stopped.\n${long}`,
    [`${long} ${long}`, '“No.”', '', 'It stopped.', long],
  ],
])('reads %s as it was meant', async (_what, source, blocks) => {
  // The heading is taken off as the name, so the first line of the source is not a candidate for
  // the title and reaches the text.
  const { description } = await importMarkdown(`# One\n\n${source}`)
  // The trim drops blanks around a block but not those within it, so the indent of the second line
  // in "Yo-ho-ho,\n  and rum." is still compared.
  expect(
    description.content?.map(block => richContentToPlainText(block, 'asWritten').trim()),
  ).toEqual(blocks)
})

// Braces behind a heading go when they hold an id, a class or the lone dash, also with letters
// outside ASCII. "{1, 2}" is none of these and stays part of the name.
it.each([
  ['The Bay {#the-bay .unnumbered}', 'The Bay'],
  ['[]{#_Toc1 .anchor}Foreword {-}', 'Foreword'],
  ['*Буря* {#буря}', 'Буря'],
  ['The Set {1, 2}', 'The Set {1, 2}'],
])('names the chapter of the heading %j', async (heading, name) => {
  expect((await importMarkdown(`# ${heading}\n\nIt rained.`)).name).toBe(name)
})

// A name is plain text and cannot hold a note mark, yet dropping it would leave the note without a
// reference. It moves to the front of the first paragraph, giving "[^1]It", or into a paragraph of
// its own where the text begins with a quotation.
it.each([
  ['# A *Bay*[^1]\n\nIt', 'A Bay', '[^1]It'],
  ['# Two\n\n> It', 'Two', 'It'],
  ['# Two[^sea]\n\n> It', 'Two', '[^sea]|It'],
])('moves the mark of a note from the title %j into the text', async (book, name, text) => {
  const imported = await importMarkdown(book)
  // The same text is also set behind another chapter, because there its title is taken off by the
  // parting and not by the import. Both ways have to give the same name and text.
  const [, second] = splitImportedDocument(await importMarkdown(`# One\n\na\n\n${book}`), [1])
  for (const piece of [imported, second!]) {
    expect(piece.name).toBe(name)
    expect(richContentToPlainText(piece.description, 'asWritten', { blockSeparator: '|' })).toBe(
      text,
    )
  }
})

// Nothing at all and a document without content can be opened. A block type that the schema does
// not know, a root other than a document, and marks that are not a list are turned down.
it.each([
  ['nothing', null, true],
  ['an empty document', { type: 'doc' }, true],
  ['a text', { type: 'doc', content: [{ type: 'paragraph' }] }, true],
  ['a block of a later version', { type: 'doc', content: [{ type: 'hologram' }] }, false],
  ['a paragraph alone', { type: 'paragraph' }, false],
  ['marks that are none', { type: 'doc', content: [{ type: 'text', marks: 'bold' }] }, false],
  ['words', 'Once upon a time', false],
])('the editor can open %s: %s', (name, value, isValid) => {
  expect(isValidStoredDocument(value, name)).toBe(isValid)
  // Asked again with the same value, since the answer must not change once a document has been
  // checked.
  expect(isValidStoredDocument(value, name)).toBe(isValid)
})

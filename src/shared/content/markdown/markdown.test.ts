/*
 * Pins down the Markdown that rich content is exported as, in two ways. A table of cases gives a
 * name, the exact expected text and the blocks that go in, so every blank line, backslash and
 * fixed space counts. A random test then writes paragraphs full of markup signs, has marked read
 * them, and compares the words. The table guards the form of the output, the random test its
 * meaning: a change to the escaping may need new texts in the table, but must still pass the
 * second.
 */
import { marked } from 'marked'
import { describe, expect, it } from 'vitest'
import { seededRandom } from '../../../../tests/soak/lib/soak'
import type { RichContentNode } from '../rich-content'
import { node as block, paragraph, text, withAttrs } from '../testing/documents'
import { richContentToMarkdown } from './rich-content-to-markdown'

/**
 * Takes several blocks, because much of the output depends on what stands side by side:
 * separators, footnotes with their references, lists that would run together. An empty paragraph
 * between "one" and "two" counts as an empty block between two separators, which gives four line
 * breaks.
 */
const markdownOf = (...content: RichContentNode[]) =>
  richContentToMarkdown(block('doc', ...content))
/**
 * Makes plain list items even for a task list, so the box in "- [ ] d" has to come from the list,
 * and a missing checked attribute has to mean open. An empty line makes an item with an empty
 * paragraph; a list of nothing else is expected to leave no sign.
 */
const list = (type: string, ...lines: string[]) =>
  block(type, ...lines.map(line => block('listItem', paragraph(line))))
/**
 * The alignment sits on the paragraph within the cell, not on the cell, and null stands for none.
 * With a centred head above "c" without alignment and "d" to the right, the columns become "---"
 * and "---:", so the body decides and not the head.
 */
const alignedCell = (word: string, textAlign: string | null) =>
  block('tableCell', withAttrs({ textAlign }, paragraph(word)))

// The cases with marks follow the choice between signs and tags. In "a *b **c***, d" italic covers
// two runs and bold one, so italic goes outside. A dash at the end of italic words with a letter
// behind it needs an em tag, while a blank behind it lets the asterisks stand. Bold that touches
// italic also forces a tag, since "**a***b*" would be ambiguous. Underline and highlight have no
// such tag: their edge signs get a backslash instead, as the plus in "C+" does.
describe('richContentToMarkdown', () => {
  // Typed text that looks like markup is escaped only where it would be read as such. A footnote
  // stays one if a reference points to it and its number is defined once; otherwise its brackets
  // are escaped. An address goes into angle brackets only if escaping would change it, so the one
  // with "a_b" stays bare. The empty comment between two lists keeps readers from joining them. A
  // nested list that starts at 5 needs a blank line above it, because only a list that starts at 1
  // may interrupt a paragraph.
  it.each<[string, string, ...RichContentNode[]]>([
    ['a title', '# Storm', block('entityHeading', text('Storm'))],
    ['a heading', '### Low tide', withAttrs({ level: 3 }, block('heading', text('Low tide')))],
    [
      'marks that reach differently far',
      'a *b **c***, d',
      paragraph('a ', text('b ', 'italic'), text('c', 'bold', 'italic'), ', d'),
    ],
    ['punctuation before a letter', '<em>Wait—</em>he', paragraph(text('Wait—', 'italic'), 'he')],
    ['marks that touch', '**a**<em>b</em>', paragraph(text('a', 'bold'), text('b', 'italic'))],
    [
      'marks that end between two signs',
      '**a <em>no!</em>, <em>un</em>do**',
      paragraph(
        text('a ', 'bold'),
        text('no!', 'bold', 'italic'),
        text(', ', 'bold'),
        text('un', 'bold', 'italic'),
        text('do', 'bold'),
      ),
    ],
    [
      'marks that begin within a word of others',
      '***a** b<strong>c</strong>*',
      paragraph(text('a', 'bold', 'italic'), text(' b', 'italic'), text('c', 'bold', 'italic')),
    ],
    [
      'marks around their own signs',
      '++C\\+++, ==a \\\\== \\+++1++',
      paragraph(
        text('C+', 'underline'),
        ', ',
        text('a \\', 'highlight'),
        ' +',
        text('1', 'underline'),
      ),
    ],
    ['a heading that ends with a sign', '# Flat \\#', block('heading', 'Flat #')],
    ['a typed box', '\\[x] a', paragraph('[x] a')],
    ['a typed footnote', '\\[^1\\]: a', paragraph('[^1]: a')],
    [
      'a footnote with its reference',
      'Tea[^1].\n\n[^1]: a\n\n\\[^12\\]: b',
      paragraph('Tea[^1].'),
      paragraph('[^1]: a'),
      paragraph('[^12]: b'),
    ],
    [
      'footnotes of two chapters',
      'Tea[^1].\n\n\\[^1\\]: a\n\n\\[^1\\]: b',
      paragraph('Tea[^1].'),
      paragraph('[^1]: a'),
      paragraph('[^1]: b'),
    ],
    ['punctuation before a blank', '*Wait—* he', paragraph(text('Wait—', 'italic'), ' he')],
    ['literal signs of marks', 'C\\+\\+ \\=\\= 1+1', paragraph('C++ == 1+1')],
    ['blanks at the edge of a mark', '**a** b', paragraph(text('a ', 'bold'), 'b')],
    [
      'marks without a sign',
      'said ++so++',
      paragraph(text('said ', 'dialogueSpeaker', 'noteAnchor'), text('so', 'underline')),
    ],
    ['code with backticks', '``a`b``c', paragraph(text('a`b', 'code'), 'c')],
    [
      'a link',
      '[here](https://a.test/x "Tides")',
      paragraph(
        text('here', { type: 'link', attrs: { href: 'https://a.test/x', title: 'Tides' } }),
      ),
    ],
    [
      'links that run a script or open a file',
      'here, there',
      paragraph(
        text('here', { type: 'link', attrs: { href: 'java\nscript:alert(1)' } }),
        ', ',
        text('there', { type: 'link', attrs: { href: 'FILE:///etc/passwd' } }),
      ),
    ],
    [
      'a mention',
      'Wren [the elder] \\<ghost>',
      paragraph({ type: 'entityMention', attrs: { labelSnapshot: 'Wren [the elder] <ghost>' } }),
    ],
    [
      'a blank line between scenes',
      'one\n\n\n\ntwo',
      paragraph('one'),
      paragraph(),
      paragraph('two'),
    ],
    ['a hard break', 'one  \ntwo', paragraph('one', { type: 'hardBreak' }, 'two')],
    [
      'verse in two stanzas',
      'one  \n\\\ntwo',
      paragraph('one', { type: 'hardBreak' }, { type: 'hardBreak' }, 'two'),
    ],
    [
      'a heading without words',
      'one\n\n\n\ntwo',
      paragraph('one'),
      block('heading'),
      paragraph('two'),
    ],
    [
      'verse with a fixed indent',
      'one  \n\u00a0\u00a0two',
      paragraph(' one', { type: 'hardBreak' }, '\u00a0\u00a0two'),
    ],
    [
      'addresses with signs of markup',
      'At <https://a.test/~ada/_(x)>, https://b.test/a_b, [www.c.test/\\~d](http://www.c.test/~d). [https://a.test/\\~ada](https://a.test/)',
      paragraph(
        'At https://a.test/~ada/_(x), https://b.test/a_b, www.c.test/~d. ',
        text('https://a.test/~ada', { type: 'link', attrs: { href: 'https://a.test/' } }),
      ),
    ],
    ['a Japanese paragraph with its indent', '\u3000one', paragraph('\u3000one')],
    [
      'verse with a typed indent',
      '\u00a0\u00a0one  \n\u00a0\u00a0\u00a0\u00a0two',
      paragraph('  one', { type: 'hardBreak' }, '\ttwo'),
    ],
    ['a quote', '> one\n> \n> two', block('blockquote', paragraph('one'), paragraph('two'))],
    ['code', '```js\na\n```', withAttrs({ language: 'js' }, block('codeBlock', text('a')))],
    [
      'nested lists',
      '3. one\n   * two\n4. three',
      withAttrs(
        { start: 3 },
        block(
          'orderedList',
          block(
            'listItem',
            paragraph('one'),
            block('bulletList', block('listItem', paragraph('two'))),
          ),
          block('listItem', paragraph('three')),
        ),
      ),
    ],
    [
      'a list within an item that starts elsewhere',
      '* one\n\n  5. five',
      block(
        'bulletList',
        block(
          'listItem',
          paragraph('one'),
          withAttrs({ start: 5 }, block('orderedList', block('listItem', paragraph('five')))),
        ),
      ),
    ],
    [
      'notes behind a list with their own numbers',
      '1. one\n\n<!-- -->\n\n12. a note',
      block('orderedList', block('listItem', paragraph('one'))),
      withAttrs({ start: 12 }, block('orderedList', block('listItem', paragraph('a note')))),
    ],
    [
      'lists behind a scene break, and of another kind, as lists of their own',
      '1. a\n\n\n\n<!-- -->\n\n1. b\n\n* c\n\n<!-- -->\n\n- [ ] d',
      list('orderedList', 'a'),
      paragraph(),
      list('orderedList', 'b'),
      list('bulletList', 'c'),
      list('taskList', 'd'),
    ],
    [
      'a list that begins with an empty item apart from the words above it',
      '* a\n\n  * \n  * b',
      block('bulletList', block('listItem', paragraph('a'), list('bulletList', '', 'b'))),
    ],
    ['no sign for a list without words', 'a', paragraph('a'), list('bulletList', '')],
    [
      'tasks',
      '- [x] done\n- [ ] open',
      block(
        'taskList',
        withAttrs({ checked: true }, block('taskItem', paragraph('done'))),
        block('taskItem', paragraph('open')),
      ),
    ],
    [
      'a table with merged cells',
      '| a | b |\n| --- | --- |\n|  | c |\n| d |  |',
      block(
        'table',
        block(
          'tableRow',
          withAttrs({ rowspan: 2 }, block('tableCell', paragraph('a'))),
          block('tableCell', paragraph('b')),
        ),
        block('tableRow', block('tableCell', paragraph('c'))),
        block('tableRow', withAttrs({ colspan: 2 }, block('tableCell', paragraph('d')))),
      ),
    ],
    [
      'a table',
      '| a\\|b | c<br>d |\n| --- | --- |\n| e |  |',
      block(
        'table',
        block(
          'tableRow',
          block('tableHeader', withAttrs({ level: 2 }, block('heading', text('a|b')))),
          block('tableHeader', paragraph('c'), paragraph('d')),
        ),
        block('tableRow', block('tableCell', paragraph('e'))),
      ),
    ],
    [
      'code in a table',
      '| `let a`<br>`  b` |\n| --- |',
      block('table', block('tableRow', block('tableCell', block('codeBlock', text('let a\n  b'))))),
    ],
    [
      'verse in a table with its indent',
      '| a<br>\u00a0\u00a0b<br><br>c |\n| --- |',
      block(
        'table',
        block(
          'tableRow',
          block(
            'tableCell',
            paragraph(
              'a',
              { type: 'hardBreak' },
              '  b',
              { type: 'hardBreak' },
              { type: 'hardBreak' },
              'c',
            ),
          ),
        ),
      ),
    ],
    [
      'a table of which only the head is centred',
      '| a | b |\n| --- | ---: |\n| c | d |',
      block(
        'table',
        block('tableRow', ...['a', 'b'].map(word => alignedCell(word, 'center'))),
        block('tableRow', alignedCell('c', null), alignedCell('d', 'right')),
      ),
    ],
    [
      'ornaments and unknown nodes',
      '* * *\n\none\n\ntwo',
      { type: 'decoration' },
      block('verse', paragraph('one'), paragraph('two')),
    ],
    ['a plain divider', '---', { type: 'horizontalRule' }],
    [
      'a double divider',
      '<hr data-divider-line="double">',
      withAttrs({ dividerLine: 'double', dividerMarkColor: '#fff' }, { type: 'horizontalRule' }),
    ],
    [
      'a coloured divider',
      '<hr data-divider-color="#FF0000" style="color: #FF0000; border-top-color: #FF0000">',
      withAttrs({ dividerColor: '#f00' }, { type: 'horizontalRule' }),
    ],
    [
      'an ornament',
      '<hr data-divider-line="double" data-divider-mark="DotIcon" data-divider-mark-color="#FFFFFF">',
      withAttrs({ dividerStyle: 'orbit', dividerMarkColor: '#fff' }, { type: 'horizontalRule' }),
    ],
    [
      'a plain image',
      '![Map](a.png "T")',
      withAttrs(
        { src: 'a.png', alt: 'Map', title: 'T', width: 0, alignment: 'center' },
        { type: 'image' },
      ),
    ],
    [
      'a plain image with signs in its words',
      '![Map \\[\\*old\\*\\]](<my map.png> "The \\"Inn\\"")',
      withAttrs({ src: 'my map.png', alt: 'Map [*old*]', title: 'The "Inn"' }, { type: 'image' }),
    ],
    [
      'an image of the project',
      '<img src="a.png" alt="&quot;" data-image-id="7" width="320" height="0" data-alignment="left" data-flip-y="true" />',
      withAttrs(
        {
          src: 'a.png',
          alt: '"',
          imageId: 7,
          width: 320,
          height: 0,
          alignment: 'left',
          flipY: true,
        },
        { type: 'image' },
      ),
    ],
    [
      'a relative width',
      '<img src="a" alt="" data-width="50%" style="width: 50%;" />',
      withAttrs({ src: 'a', width: '50%' }, { type: 'image' }),
    ],
    [
      'an empty disclosure',
      '<details>\n\n<summary>Details</summary>\n\n</details>',
      block('details', block('detailsSummary'), block('detailsContent', paragraph())),
    ],
    [
      'a summary with signs as HTML',
      '<details>\n\n<summary>&lt;b&gt; *<em>a</em></summary>\n\n</details>',
      block('details', block('detailsSummary', '<b> *', text('a', 'italic'))),
    ],
    [
      'an open disclosure',
      '<details open>\n\n<summary>\n\nOld\n\n</summary>\n\nText\n\n</details>',
      withAttrs(
        { open: true },
        block(
          'details',
          block('detailsSummary', paragraph('Old')),
          block('detailsContent', paragraph('Text')),
        ),
      ),
    ],
  ])('writes %s', (_name, markdown, ...content) => expect(markdownOf(...content)).toBe(markdown))

  // Whether a sign needs a backslash depends on its neighbours and on its place in the line, which
  // gives more combinations than the table could list.
  it('writes prose that reads back as the same words', () => {
    // The fixed seed draws the same texts on every run, so a failure can be repeated.
    const { integer, pick } = seededRandom(5)
    // Many of these turn into markup only at the start of a line or beside another piece: "[x]"
    // before "(y)" is a link, "- " in front is a list, four blanks in front are code. None holds a
    // line break, so every draw is one line of one paragraph.
    const pieces = [
      'wind',
      'a_b',
      ' ',
      ' ',
      '*',
      '_',
      '__',
      '`',
      '#',
      '- ',
      '+ ',
      '1. ',
      '2) ',
      '>',
      '---',
      '===',
      '[x]',
      '(y)',
      '](',
      '<b>',
      '<',
      '&amp;',
      '\\',
      '\\*',
      '~~',
      '!',
      '\t',
      '    ',
      '|',
      '. ',
      '“so” ',
    ]
    // Takes away paragraph tags alone: an em, li or code tag that marked has made from an
    // unescaped sign stays in the text and fails the comparison. Entities are decoded in one pass,
    // so a typed "&amp;", which comes back as "&amp;amp;", turns into "&amp;" again and not into a
    // bare "&".
    const wordsOf = (html: string) =>
      html
        .replace(/<\/?p>/g, '')
        .replace(
          /&(amp|lt|gt|quot|#39);/g,
          (_, name) => ({ amp: '&', lt: '<', gt: '>', quot: '"', '#39': "'" })[name as string]!,
        )
    for (let round = 0; round < 3000; round += 1) {
      // The 1 in front rules out a paragraph without pieces.
      const words = Array.from({ length: 1 + integer(8) }, () => pick(pieces)).join('')
      const html = marked.parse(markdownOf(paragraph(words)), { async: false })
      // Applied to both sides, because blanks do change on the way: those at the start of a line
      // become fixed spaces, and marked ends its HTML with a line break. Both count as white space
      // here, so four blanks before "wind" compare as "wind". Exact indents are left to the table
      // above.
      const visible = (each: string) => each.replace(/\s+/g, ' ').trim()
      // The message shows the drawn text as JSON, where tabs and backslashes can be told apart.
      expect(visible(wordsOf(html)), JSON.stringify(words)).toBe(visible(words))
    }
  })
})

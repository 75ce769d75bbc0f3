// @vitest-environment happy-dom
import { parseRichContent, richContentSchema } from '@shared/content/schema/rich-content-schema'
import { DOMSerializer, type Node } from '@tiptap/pm/model'
import { describe, expect, it } from 'vitest'
import { copyAll, openEditor } from '../testing/open-editor'
import { htmlToDocument } from './html-to-document'

/**
 * Sends the HTML through the paste handling of a live editor view and returns the document that
 * results. The signature matches that of `importPage`, so either can stand in as `read` below.
 */
function paste(html: string, isStory = true): Node {
  const editor = openEditor([''], { isStory })
  editor.view.pasteHTML(html)
  return editor.state.doc
}

/**
 * The way of a file: no editor is open, and the converted content is parsed into a node, so that
 * both ways give something that the same expectations can read. `isStory` must reach both, as it
 * decides whether a leading dash is speech or a bullet.
 */
const importPage = (html: string, isStory = true) =>
  parseRichContent(htmlToDocument(html, { isStory }))

/**
 * One string for each top-level block. What is nested in a block runs together without a mark, so
 * a list of two items gives "Il est tard.Pas pour la mer.", and a picture gives an empty string,
 * just as a blank line does.
 */
const linesOf = ({ children }: Node) => children.map(({ textContent }) => textContent)

/**
 * Shows structure that `linesOf` hides: "|" stands between top-level blocks, "/" between blocks
 * within one of them, and a line break for a leaf such as a hard break. An empty paragraph gives
 * an empty piece, so "c||d" has one blank line.
 */
const textOf = ({ children }: Node) =>
  children.map(block => block.textBetween(0, block.content.size, '/', '\n')).join('|')

/**
 * Names a picture by its source and any other block by its words. It finds the words by position
 * after splitting at "|", so test text must not contain that character, or the positions shift.
 */
const picturesAndWords = (document: Node) =>
  document.children.map(({ attrs }, at) => attrs.src ?? textOf(document).split('|')[at])

/**
 * Serializes the content without the document node around it, for tests about marks and nesting.
 * The markup carries `data-block-id` attributes, which tests that compare whole lists strip first.
 */
function htmlOf({ content }: Node): string {
  const page = document.createElement('div')
  page.append(DOMSerializer.fromSchema(richContentSchema).serializeFragment(content))
  return page.innerHTML
}

/**
 * The line breaks within the style attributes matter: `readWordItem` has to find "mso-list:" and
 * "Ignore" with white space between them. Both the paragraph and the inner span match its
 * selector; the span yields the item and its sign, while the level is read from the style of the
 * paragraph.
 */
const wordItem = (marker: string, level: number, words: string) =>
  `<p class=MsoListParagraph style='text-indent:-18.0pt;mso-list:l0 level${level}
  lfo1'><![if !supportLists]><span style='font-family:Symbol'><span style='mso-list:
  Ignore'>${marker}<span style='font:7.0pt "Times New Roman"'>&nbsp;&nbsp; </span></span></span><![endif]>${words}<o:p></o:p></p>`

/**
 * `list` may carry attributes, as in `ol start="3"`, so the closing tag takes its first two
 * letters alone. Each item comes in a wrapper and a list of its own, and its depth is in
 * `data-aria-level`.
 */
const webWordItem = (list: string, level: number, words: string) =>
  `<div class="ListContainerWrapper"><${list}><li data-aria-level="${level}"><p>${words}</p></li></${list.slice(0, 2)}></div>`

/**
 * Has no `checked` attribute, so `readTasks` must take the state from `aria-checked` on the item.
 */
const BOX_PICTURE = '<img src="a" aria-roledescription="checkbox">'

/**
 * A piece that begins with "<" is kept as markup, and any other becomes a paragraph. An empty
 * piece becomes an empty paragraph, so the input has the same notation as the result of `textOf`.
 */
const linesToHtml = (lines: string) =>
  lines
    .split('|')
    .map(line => (line.startsWith('<') ? line : `<p>${line}</p>`))
    .join('')

/** With a space above it, if it begins with a "+". */
const sceneOf = (lines: string) =>
  lines.replace(/[^|]+/g, line =>
    line.startsWith('+') ? `<p style="margin: 12pt 0 0">${line.slice(1)}</p>` : line,
  )

// Runs every test of this block twice, with the same expectations: what is pasted and what comes
// in a file must give equal documents.
describe.each([
  ['is pasted', paste],
  ['comes in a file', importPage],
])('a page that %s', (_, read) => {
  // A row has its title, the page for `linesToHtml` and the expected `textOf`. In
  // "a|b|+c|+d|e|+*|+f|g|h", the gaps before c and d are 12 points and the usual one is 0, so both
  // reach the limit of 0 + 12. The space around "*" isn't counted, since that line has no letter.
  // In "+c|+d|+e|+f", d, e and f follow an open gap within a longer run, so only c gets a blank
  // line.
  it.each([
    ['a blank line between scenes', 'a|b|c||d|e', 'a|b|c||d|e'],
    ['no blank lines that only make space, but longer ones', 'a||b||c|||d', 'a|b|c||d'],
    ['one blank line for several', 'a|b|c|&nbsp;||<p><br><br><br></p>|d|e', 'a|b|c||d|e'],
    ['no blank line beside a heading', 'a|b||<h1>One</h1>||c|d', 'a|b|One|c|d'],
    ['no heading without words', 'a|b|<h1>&nbsp;</h1>|c|d', 'a|b||c|d'],
    [
      'blank lines that hold a space as others',
      'a|&nbsp;|b|<p><i> </i></p>|c||&nbsp;|d',
      'a|b|c||d',
    ],
    ['the blank line between two stanzas', 'a||b||c|d||e|f||g', 'a|b|c|d||e|f|g'],
    [
      'a blank line behind a table, but not the one that Word needs there',
      '<table><tr><td>a</table>||b|<table><tr><td>c</table>|||d',
      'a|b|c||d',
    ],
    [
      'the space that alone parts scenes, but not that around an ornament',
      sceneOf('a|b|+c|+d|e|+*|+f|g|h'),
      'a|b||c||d|e|*|f|g|h',
    ],
    [
      'no space that all paragraphs of a passage have',
      sceneOf('a|b|+c|+d|+e|+f|g|h|i|j'),
      'a|b||c|d|e|f|g|h|i|j',
    ],
    ['no space that a paragraph has on both sides', 'a|<p style="margin: 14pt 0">b</p>|c', 'a|b|c'],
    [
      'scene breaks and ornaments of our own Word files',
      `a|b|<p><img name="Larkspine ornament fig-2 3" src="a"></p>|${'─'.repeat(50)}|c`,
      'a|b|||c',
    ],
    ['paragraphs that only line breaks part', 'a<br><br>b<br>c<br><br><br>d', 'a|b\nc||d'],
    ['the caption of a table', '<table><caption>Tides</caption><tr><td>a</table>|b', 'Tides|a|b'],
  ])('has %s', (_, page, lines) => {
    // Ornaments and scene breaks have no text and show as empty pieces: "a|b|||c" is two
    // paragraphs, an ornament, a scene break and a paragraph, without a blank line.
    expect(textOf(read(linesToHtml(page)))).toBe(lines)
  })

  it('begins the lines of a stanza below each other', () => {
    const { children } = read('<p>He sang.</p><p>Yo-ho-ho,<br>and a bottle.</p>')
    // The break within the second paragraph makes the difference; the plain sentence before it
    // must keep `null`.
    expect(children.map(({ attrs }) => attrs.firstLineIndent)).toEqual([null, 'flush'])
  })

  // `freePictures` moves the image out of both the link and the paragraph. What stays behind has
  // neither words nor a picture, so the paragraph goes, and the link with it.
  it('leaves no empty line above the pictures of a web page', () => {
    const document = read('<p>Fog</p><p><a href="b.html"><img src="a.png"></a></p><p>Sun</p>')
    expect(document.toString()).toBe('doc(paragraph("Fog"), image, paragraph("Sun"))')
  })

  // `writeEmoji` asks for a source that begins with "http". This one is a data URL, so the image
  // stays although its alternative text passes the emoji test.
  it('leaves a photograph a picture that is named with an emoji', () => {
    const document = read(
      '<p>Fog</p><p><img alt="👩‍👩‍👧" src="data:image/png;base64,AA=="></p><p>Sun</p>',
    )
    expect(document.toString()).toBe('doc(paragraph("Fog"), image, paragraph("Sun"))')
  })

  it('puts a picture below the heading that it was copied with', () => {
    const document = read('<p>Fog</p><h2><img src="a.png">The Bay</h2><p>Sun</p>')
    expect(document.toString()).toBe(
      'doc(paragraph("Fog"), heading("The Bay"), image, paragraph("Sun"))',
    )
  })

  // Floating pictures are placed before `freePictures` splits paragraphs. In the other order, the
  // opening quotation mark would end up in a paragraph of its own above the picture.
  it('puts a picture before the sentence that it floats beside', () => {
    const document = read('<p>“<img src="a.png" align="left">The lamp!” cried Ann.</p>')
    const [picture, line] = document.toJSON().content
    expect([picture?.type, picture?.attrs?.alignment]).toEqual(['image', 'left'])
    expect(line?.content).toEqual([{ type: 'text', text: '“The lamp!” cried Ann.' }])
  })

  // The second value is the plain text that copying the result gives: a tab between cells, one
  // line break between rows and two between paragraphs. The first table expects a tab behind "Fog"
  // because `fillRows` gives the heading row of one cell a second, to match the width of 2. A bare
  // `<tr>` keeps its cells because `readForeignPage` puts a table around it.
  it.each([
    ['Fog <img class="emoji" alt="👍🏽" src="https://a.test/a.png"> Sun', 'Fog 👍🏽 Sun'],
    ['<ruby>彼女<rt>かのじょ</rt></ruby>は', '彼女(かのじょ)は'],
    ['<ruby>取<rt>と</rt>り<rt></rt>組<rt>く</rt></ruby>む', '取(と)り組(く)む'],
    ['<ruby>彼女<rp>(</rp><rt>かのじょ</rt><rp>)</rp></ruby>は', '彼女(かのじょ)は'],
    [
      '<p style="text-transform: uppercase">No <i style="text-transform:none">fog</i> here</p>',
      'NO fog HERE',
    ],
    ['<nav>Fog</nav><main>Sun</main><center>Hail</center>', 'Fog\n\nSun\n\nHail'],
    [
      '<ul><li><input type="checkbox" checked> Fog</li><li><input type="checkbox"> Sun</li></ul>',
      '☒ Fog\n☐ Sun',
    ],
    [
      `<ul><li aria-checked="true">${BOX_PICTURE}Fog</li><li>${BOX_PICTURE}Sun</li></ul>`,
      '☒ Fog\n☐ Sun',
    ],
    ['<table><tr><th>Fog</th></tr><tr><td>Sun</td><td>Hail</td></tr></table>', 'Fog\t\nSun\tHail'],
    ['<tr><td>Fog</td><td>Sun</td></tr>', 'Fog\tSun'],
    [
      '<div>Fog</div><div>Sun</div><div><br></div><div>Hail</div><div>Ice</div>',
      'Fog\n\nSun\n\n\n\nHail\n\nIce',
    ],
    ['<div>Fog</div><div><br></div><div>Sun</div>', 'Fog\n\n\n\nSun'],
    [
      '<div>Fog</div><div><br></div><div>Sun</div><div><br></div><div><br></div><div>Hail</div>',
      'Fog\n\nSun\n\n\n\nHail',
    ],
  ])('reads what other programs show by %s', (html, copied) => {
    const document = read(html)
    // Copies from a second editor that holds the result. White space at either end is left out of
    // the comparison.
    expect(copyAll(openEditor(document.toJSON().content)).trim()).toBe(copied.trim())
  })

  // The sentence has no paragraph around it, so its parts are direct children of the body, where
  // `handFontsToSpans` looks for them. The link loses its red, and the raised number its size,
  // which would otherwise shrink twice.
  it('gives emphasised words and links the font of the sentence that was copied with them', () => {
    const font = 'font-family: Lora; font-size: 18px'
    const document = read(
      `<span style="${font}">The </span><a href="https://a.example" style="color: red; ${font}">inn</a><em style="color: blue; ${font}"> was <b>old</b></em><sup style="font-family: Lora; font-size: 12px">1</sup>`,
    )
    const styles = document.firstChild!.children.map(({ marks }) =>
      marks.find(({ type }) => type.name === 'textStyle'),
    )
    const lora = { fontFamily: 'Lora', fontSize: '18px', color: null }
    const blue = { ...lora, color: 'blue' }
    const raised = { ...lora, fontSize: null }
    // In the order of the text: "The", "inn", "was", the bold "old" and the raised "1". The word
    // "old" has no style of its own and takes the blue from the emphasis around it.
    expect(styles.map(style => style?.attrs)).toEqual([lora, lora, blue, blue, raised])
    const inherited = '<p style="font-family: Lora"><b style="font-family: inherit">Ebb</b></p>'
    expect(htmlOf(read(inherited))).not.toContain('inherit')
  })

  // By the measure of `isPlainColor`, rgb(32, 33, 34) is plain: its channels differ by 2 and the
  // highest is at most 110. For rgb(90, 0, 0) they differ by 90, more than the 40 allowed, so it
  // stays although it is dark.
  it.each([
    ['<span style="color:black">a</span>', undefined],
    ['<span style="color:rgb(255, 255, 255)">a</span>', undefined],
    ['<span style="color:rgb(32, 33, 34)">a</span>', undefined],
    ['<span style="color:rgb(90, 0, 0)">a</span>', 'rgb(90, 0, 0)'],
  ])('%s has the colour %s', (html, color) => {
    const document = read(html)
    // Position 1 is the text within the first paragraph. `undefined` means that no mark is left;
    // one with an empty colour would give `null` and fail.
    expect(document.nodeAt(1)?.marks[0]?.attrs.color).toBe(color)
  })

  // The marker id may be on an element around the words or on the highlighted span itself, which
  // is why `HIGHLIGHTED` has a selector for each. A coloured cell isn't a span, so its background
  // must not turn into a highlight.
  it.each([
    [
      '<b style="font-weight:normal;" id="docs-internal-guid-1"><p><span style="background-color:transparent">Rain</span><span style="background-color:#00ff00">!</span></p></b>',
      ['!'],
    ],
    ['<span style="background-color:#00ff00" id="docs-internal-guid-1">Rain</span>', ['Rain']],
    [
      '<b id="docs-internal-guid-1"><table><tr><td style="background-color:#00ff00"><p><span>Rain</span></p></td></tr></table></b>',
      [],
    ],
  ])('keeps only what is highlighted in a word processor on the web: %s', (html, highlighted) => {
    const document = read(html)
    const marked = htmlOf(document).match(/(?<=<mark data-color="#00ff00"[^>]*>)[^<]+/g)
    // `match` gives `null` where nothing is highlighted, which the last row expects.
    expect(marked ?? []).toEqual(highlighted)
  })

  // White is a plain colour and gets no mark, yellow gets one without a colour, and lime keeps its
  // own. The link to the footnote is unwrapped, so "[1]" stays as text, while the comment goes
  // together with its reference.
  it('keeps what is highlighted in Word, and leaves out comments and links to footnotes', () => {
    const document =
      read(`<p class=MsoNormal><span style='background:yellow;mso-highlight:yellow'>Rain</span>
      <span style='background:white;mso-highlight:white'>fell</span><span
      style='background:lime;mso-highlight:lime'>!</span><a href="#_ftn1">[1]</a><span class=MsoCommentReference><a href="#_msocom_1">[E1]</a></span>.</p>
      <div style='mso-element:comment-list'><div style='mso-element:comment'><p>Too wet!</p></div></div>`)
    expect(linesOf(document)).toEqual(['Rain fell![1].'])
    expect(htmlOf(document)).not.toContain('href')
    expect(htmlOf(document)).toContain('<mark>Rain</mark> fell<mark data-color="lime"')
  })

  // The wrapper of inserted words is removed before `applyStyleSheet` runs, so the rule for
  // `span.msoIns` finds no element to underline or colour. A paragraph that held nothing but
  // deleted words goes with them, hence two lines from three.
  it('accepts the tracked changes of Word', () => {
    const change = (tag: string, kind: string, words: string) =>
      `<span class=${kind}><${tag} cite="mailto:Ann" datetime="2019-01-01T10:00">${words}</${tag}></span>`
    const document = read(`<style>span.msoIns { text-decoration: underline; color: teal }</style>
      <p class=MsoNormal>Rain ${change('del', 'msoDel', 'drizzled')}${change('ins', 'msoIns', 'fell')}.</p>
      <p class=MsoNormal>${change('del', 'msoDel', 'It was wet.<o:p></o:p>')}</p><p class=MsoNormal>Fog rose.</p>`)
    expect(linesOf(document)).toEqual(['Rain fell.', 'Fog rose.'])
    expect(htmlOf(document)).not.toMatch(/<u>|teal/)
  })

  it.each([
    ['rgb(234, 236, 240)', null],
    ['rgb(250, 220, 100)', 'rgb(250, 220, 100)'],
  ])('a cell on %s has the background %s', (color, background) => {
    const document = read(`<table><tr><td style="background-color: ${color}">a</td></tr></table>`)
    // Position 0 is the table, 1 the row and 2 the cell.
    expect(document.nodeAt(2)?.attrs.cellBackground).toBe(background)
  })

  // `null` stands for the alignment that the direction of the text gives anyway: left here, but
  // right for the Hebrew rows, where left has to be kept. Justified text and unknown values give
  // `null` too, and the style wins over the attribute.
  it.each([
    ['align="center"', 'center'],
    ['align="center" style="text-align: right"', 'right'],
    ['align="char"', null],
    ['style="text-align: left"', null],
    ['align="justify"', null],
    ['dir="rtl" style="text-align: right"', null, 'שלום'],
    ['dir="rtl" style="text-align: left"', 'left', 'שלום'],
    ['dir="rtl" style="text-align: center"', 'center', 'שלום'],
  ])('a paragraph with %s is aligned: %s', (attributes, textAlign, words = '* * *') => {
    const document = read(`<p>one</p><p ${attributes}>${words}</p>`)
    expect(document.lastChild?.attrs.textAlign).toBe(textAlign)
  })

  // Rules are put in front of the element's own style, the last rule first. "two" thus gets right,
  // then justify, and the later one counts; justified text is stored as `null`. The `align`
  // attribute of "four" is copied into its style before that, so it outweighs both rules.
  it('aligns a line by its own style before that of its class', () => {
    const document = read(`<style>p { text-align: right } p.verse { text-align: justify }</style>
      <p>one</p><p class="verse">two</p><p class="verse" style="text-align: center">three</p><p class="verse" align="center">four</p>`)
    expect(document.children.map(({ attrs }) => attrs.textAlign)).toEqual([
      'right',
      null,
      'center',
      'center',
    ])
  })

  it('makes a blank line of line breaks between paragraphs', () => {
    const lines = '<p>one</p><p>two</p><p>three</p>'
    const document = read(`<p>one<br>two<br></p><br>${lines}<br><br>${lines}`)
    const blocks = document.content.content.map(({ childCount }) => childCount)
    // The first block counts 3: two texts and the break between them, without the one at its end.
    // A single break between paragraphs and a pair of them both give one empty block.
    expect(blocks).toEqual([3, 0, 1, 1, 1, 0, 1, 1, 1])
  })

  // In the row with `<sup>`, `besideSpaces` climbs from the bold word out of the `<i>` and skips
  // the spaces, so the breaks go right behind "one" and behind the `<i>`. Of two custom elements
  // in a row, the first adds the break; the second finds it there and adds no other.
  it.each([
    ['<p><span style="display: block">one</span><b style="display: block">two</b></p>', 'one\ntwo'],
    ['<pre><code>one\n\n<b>two\n</b></code></pre>three', 'one\n\ntwo|three'],
    [
      '<x-line style="display: block">one</x-line> <x-line style="display: block">two</x-line>',
      'one\ntwo',
    ],
    ['<div style="display: flex"><span>one</span><span>two</span></div>', 'one\ntwo'],
    ['<div>one</div><span style="display: block">two</span><div>three</div>', 'one|two|three'],
    ['<i>one</i><span style="display: block"></span>two', 'one\ntwo'],
    ['<sup>one</sup> <i><b style="display: block">two</b></i> <u>three</u>', 'one\ntwo\nthree'],
    ['<b>one</b><span></span><span style="display: block">two</span>', 'one\ntwo'],
    ['<h2>one</h2>two <i>three</i> <b>four</b>', 'one|two three four'],
    [
      'one<br>\n<br><i>two<br>three<br><br><br>four</i><br><br><!--EndFragment-->',
      'one|two\nthree||four',
    ],
    ['<span style="white-space: pre-wrap">one\n\ntwo\nthree</span>', 'one||two\nthree'],
  ])('keeps the words apart that a page shows as lines: %s', (html, lines) => {
    const document = read(html)
    expect(textOf(document).trim()).toBe(lines)
  })

  it('leaves words emphasised behind an empty line within them', () => {
    const document = read('<span style="font-style: italic">one<br><br>two</span>')
    expect(htmlOf(document).match(/<em>\w+/g)).toEqual(['<em>one', '<em>two'])
  })

  // The selector asks for a `div`, so the inner paragraph with nearly the same style isn't taken
  // for another drop cap. The trimmed "O" goes in front of "nce", and the line span of 2 becomes
  // the attribute.
  it('joins a drop cap of Word to its word', () => {
    const document = read(`<div style='mso-element:dropcap-dropped;mso-element-linespan:2'>
      <table><tr><td><p style='mso-element:dropcap-dropped'><span>O<o:p></o:p></span></p></td></tr></table></div>
      <p class=MsoNormal>nce upon a time</p><p class=MsoNormal>it rained.</p>`)
    expect(linesOf(document)).toEqual(['Once upon a time', 'it rained.'])
    expect(document.firstChild!.attrs.dropCapLines).toBe(2)
  })

  it('drops the blanks that other programs put into empty lines and behind the last word', () => {
    const document = read('<p>one&nbsp;two<span>&nbsp;</span></p><p>&nbsp;</p><p>three</p>')
    // The blank between two words stays; those at the end and in the empty line go.
    expect(linesOf(document)).toEqual(['one\u00a0two', '', 'three'])
  })

  it.each([
    ['a tab of Word', `<span style='mso-tab-count:1'>${'&nbsp;'.repeat(11)} </span>one`, 'one'],
    ['a tab of Google Docs', '<span style="white-space:pre">\t</span><i>one</i>', 'one'],
    ['blanks', '&nbsp;&nbsp; one&nbsp; two', 'one\u00a0 two'],
    ['the indents of verse', '&nbsp; one<br>&nbsp; two', '\u00a0 one\u00a0 two'],
    ['the space behind the words before', '&nbsp;one', '\u00a0one'],
  ])(
    'drops an indent that was typed before a paragraph, not before verse: %s',
    (_, html, words) => {
      const document = read(`<p>${html}</p><p>three</p>`)
      // `linesOf` shows no line breaks, so the two lines of verse run together here, each with its
      // indent. A single blank before a word isn't taken for an indent and stays.
      expect(linesOf(document)).toEqual([words, 'three'])
    },
  )

  it.each([
    ['Word', '<p><o:p>&nbsp;</o:p></p>'],
    ['an online word processor', '<br />'],
  ])('leaves out the empty lines of %s between all paragraphs, but no scene break', (_, gap) => {
    const lines = ['one', 'two', 'three', '', 'four', 'five', 'six']
    // The empty string in `lines` becomes no paragraph, but `join` still puts a gap on either side
    // of it. Ordinary paragraphs are thus one gap apart and the scenes two.
    const document = read(lines.map(words => words && `<p>${words}</p>`).join(gap))
    expect(linesOf(document)).toEqual(lines)
  })

  // The margin comes from a class, so `openSceneGaps` can see it only after `applyStyleSheet` has
  // written it into the paragraph. 24 points are well over the usual 0 plus one line of 12.
  it('parts scenes that only the space above a paragraph parts, as styles for print have it', () => {
    const document = read(`<style>p.First { margin: 24.0pt 0cm 0cm }</style>
      <p>one</p><p>two</p><p>three</p><p class="First">four</p><p>five</p>`)
    expect(linesOf(document)).toEqual(['one', 'two', 'three', '', 'four', 'five'])
  })

  it('keeps stanzas apart, and pictures, where it leaves out the empty lines between paragraphs', () => {
    const lines = 'one||two||three||rose|nose||sea|tea||four||<img src="a.png">||five'.split('|')
    const document = read(lines.map(line => (line[0] === '<' ? line : `<p>${line}</p>`)).join(''))
    // The blank lines around single paragraphs go, but the one between the stanzas stays. The
    // empty piece before "five" is the picture, which the next line checks.
    expect(linesOf(document).join('|')).toBe('one|two|three|rose|nose||sea|tea|four||five')
    expect(document.child(9).type.name).toBe('image')
  })

  // "–" is on level 2, so it isn't tried as the dash of a speech. "3)" has a digit and starts a
  // numbered list at 3; "i." is a letter with a sign behind it and gives the type "i". The
  // paragraph between breaks the chain, as the next item no longer follows the open list directly.
  it.each([
    [
      'Word',
      [
        wordItem('·', 1, 'one'),
        wordItem('–', 2, 'two'),
        wordItem('·', 1, 'three'),
        '<p>between</p>',
        wordItem('3)', 1, 'four'),
        wordItem('i.', 2, 'five'),
      ],
    ],
    [
      'Word for the web',
      [
        webWordItem('ul', 1, 'one'),
        webWordItem('ul', 2, 'two'),
        webWordItem('ul', 1, 'three'),
        '<p>between</p>',
        webWordItem('ol start="3"', 1, 'four'),
        webWordItem('ol type="i"', 2, 'five'),
      ],
    ],
    [
      'Google Docs',
      [
        '<ul><li><p>one</p></li><ul><li><p>two</p></li></ul><li><p>three</p></li></ul><p>between</p>',
        '<ol start="3"><li><p>four</p></li><ol type="i"><li><p>five</p></li></ol></ol>',
      ],
    ],
    [
      'LibreOffice',
      [
        '<ul><li><p>one</p></ul><ul><ul><li><p>two</p></ul></ul><ul><li><p>three</p></ul><p>between</p>',
        '<ol start="3"><li><p>four</p></ol><ol><ol type="i"><li value="1"><p>five</p></ol></ol>',
      ],
    ],
  ])('makes lists of those that %s copies', (_, blocks) => {
    const document = read(`<html><body>${blocks.join('\n')}</body></html>`)
    expect(htmlOf(document).replace(/ data-block-id="[^"]*"/g, '')).toBe(
      '<ul><li><p>one</p><ul><li><p>two</p></li></ul></li><li><p>three</p></li></ul>' +
        '<p>between</p><ol start="3"><li><p>four</p>' +
        '<ol style="list-style-type: lower-roman;" type="i"><li><p>five</p></li></ol></li></ol>',
    )
  })

  // In a story, `readWordItem` puts the dash back into the paragraph and makes no item. Elsewhere
  // both become items of one list, which `linesOf` shows as a single string.
  it.each([
    ['dashes of speeches in a story', true, ['- Il est tard.', '- Pas pour la mer.']],
    ['list elsewhere', false, ['Il est tard.Pas pour la mer.']],
  ])('keeps the French %s, of which Word makes the same', (_, isStory, lines) => {
    const items = ['Il est tard.', 'Pas pour la mer.'].map(words => wordItem('-', 1, words))
    const document = read(`<p>Le vent se leva.</p>${items.join('\n')}`, isStory)
    expect(linesOf(document)).toEqual(['Le vent se leva.', ...lines])
  })

  // `freePictures` first takes the drawings out of their paragraphs, so what replaces them stands
  // at the top level. The number at the end of a name isn't part of the ornament's id: "fig-2 1"
  // gives "fig-2". The line of dashes is compared without the line breaks around it.
  it('keeps the scene breaks and ornaments of our own Word files from LibreOffice', () => {
    const drawn = (name: string) => `<p>\n<img src="file:///tmp/a.png" name="${name}"/>\n</p>`
    const lines = ['<p>one</p>', drawn('Larkspine ornament fig-2 1'), `<p>\n${'─'.repeat(50)}</p>`]
    const document = read([...lines, drawn('Larkspine divider 2'), '<p>two</p>'].join('\n'))
    expect(document.children.map(({ type }) => type.name)).toEqual([
      'paragraph',
      'decoration',
      'horizontalRule',
      'horizontalRule',
      'paragraph',
    ])
  })

  // Without an item before it, a loose list moves out of its outer list one level at a time until
  // a single list is left. Behind "one", both lists go into that item; the second isn't joined to
  // the first, since their kinds differ.
  it('keeps every item of lists that skip a level, change their kind or begin further in', () => {
    const deep = '<ol><ol><ol><li><p>deep</p></ol></ol></ol>'
    const document = read(
      `<ul><ul><li><p>in</p></ul></ul>words${deep}<ul><li><p>one</p></ul>${deep}<ul><ul><li><p>two</p></ul></ul>`,
    )
    expect(htmlOf(document).replace(/ data-block-id="[^"]*"/g, '')).toBe(
      '<ul><li><p>in</p></li></ul><p>words</p><ol><li><p>deep</p></li></ol><ul><li><p>one</p>' +
        '<ol><li><p>deep</p></li></ol><ul><li><p>two</p></li></ul></li></ul>',
    )
  })

  // The item says "one" but its wrapper "onetwo", so `readWebItem` leaves the wrapper as it is
  // instead of dropping the rest.
  it('keeps words that stand beside such a list', () => {
    const document = read(webWordItem('ul', 1, 'one').replace('</div>', 'two</div>'))
    expect(linesOf(document)).toEqual(['one', 'two'])
  })

  it.each([
    ['', ['orderedList']],
    ['<li>b</li>', ['orderedList', 'bulletList']],
  ])('has no empty item above a list that Word has at a greater depth: %j', (next, blocks) => {
    // `openItems` puts the inner list before the outer one. Without a further item the outer list
    // goes as well; with one, it stays as a second block.
    const { children } = read(`<ul><li><ol start="7"><li>a</li></ol></li>${next}</ul>`)
    expect(children.map(({ type }) => type.name)).toEqual(blocks)
    expect(children[0]!.attrs.start).toBe(7)
  })

  // `unmarkBoldHeadings` compares the bold words with those of the heading, without spaces:
  // "TheBay" equals "TheBay" even if a link parts them, but "Bay" alone doesn't, so that emphasis
  // stays.
  it.each([
    ['<h1><strong>The <em>Bay</em></strong></h1>', 'no'],
    ['<h1><strong>The </strong><a href="https://a.test"><strong>Bay</strong></a></h1>', 'no'],
    ['<h1>The <strong>Bay</strong></h1>', 'a'],
  ])('%s has %s bold word', (html, count) => {
    expect(JSON.stringify(read(html)).includes('"bold"')).toBe(count === 'a')
  })

  // The words before a picture go into copies of the elements around them, so "saw it" stays bold
  // when its paragraph is split. Breaks right beside a picture go, while the one in "the bay\nis"
  // stays.
  it.each([
    ['He <b>saw <i>it</i> <img src="a"> and</b> left.', ['He saw it', 'a', 'and left.']],
    ['<img src="a"> She left.', ['a', 'She left.']],
    ['“<img src="a" align="left">The <img src="b" data-floating>lamp!”', ['a', 'b', '“The lamp!”']],
    ['<img src="a"> <img src="b">', ['a', 'b']],
    ['At six<br><img src="a"><br>the bay<br>is <img src="b">', ['At six', 'a', 'the bay\nis', 'b']],
  ])('lets pictures part a paragraph, without blanks or empty lines: %s', (html, blocks) => {
    const document = read(`<p data-drop-cap-lines="2">${html}</p><p>Fog</p>`)
    expect(picturesAndWords(document)).toEqual([...blocks, 'Fog'])
    // The copy for the words before a picture takes the drop cap along, so the rest must lose it,
    // or two blocks would begin with one.
    expect(document.children.filter(({ attrs }) => attrs.dropCapLines).length).toBeLessThan(2)
  })

  // Headings come first in `placePictures`, so a floating picture also goes below its title. A
  // break left at the start of the heading is removed, and a heading that held just a picture
  // goes.
  it.each([
    ['<img src="a" data-floating>The Bay', ['The Bay', 'a']],
    ['<img src="a"><br>The <img src="b">Bay', ['The Bay', 'a', 'b']],
    ['<img src="a">', ['a']],
  ])('leaves a title whole that has a picture: %s', (html, blocks) => {
    expect(picturesAndWords(read(`<h1>${html}</h1><p>Fog</p>`))).toEqual([...blocks, 'Fog'])
  })

  it.each([
    ['a picture', '<p><img src="a">two</p>'],
    ['a list', '<ul><li>two</li></ul>'],
    ['a table', '<table><tr><td>two</td></tr></table>'],
  ])('goes on with a list in which an item begins with %s', (_what, item) => {
    // The space before the block is deliberate: `openItems` must skip blank text to see that the
    // item begins with a block, and only then puts an empty paragraph first.
    const [list] = read(`<ol><li>one</li><li> ${item}</li><li>three</li></ol>`).children
    expect(list!.type.name).toBe('orderedList')
    expect(list!.children.map(({ textContent }) => textContent)).toEqual(['one', 'two', 'three'])
  })
})

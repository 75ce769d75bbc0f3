/*
 * Builds small Word files in memory from strings of WordprocessingML, converts them and compares
 * the HTML. The helpers nest: runs go into paragraphs, paragraphs into boxes or cells, and
 * wordFile zips the finished body together with fixed styles, numbering, relationships and a
 * picture, which the cases refer to by id. The large table converts each body twice, once as built
 * and once with its XML spelled differently, and expects the same string both times. The tests
 * behind it pass other arguments, add parts to the package, damage them, or expect a refusal.
 */
import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate'
import { expect, it } from 'vitest'
import { wordToHtml as convert } from './word-to-html'

/**
 * Stands on the root element of the document, numbering, styles and notes parts, so that the
 * strings of a case can use these prefixes without declaring them. inOtherXml renames a
 * declaration such as xmlns:w together with the tags and attributes that use it, so the rewritten
 * file stays consistent.
 */
const NAMESPACES =
  'xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main" xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships" xmlns:wp="http://schemas.openxmlformats.org/drawingml/2006/wordprocessingDrawing" xmlns:a="http://schemas.openxmlformats.org/drawingml/2006/main" xmlns:pic="http://schemas.openxmlformats.org/drawingml/2006/picture" xmlns:m="http://schemas.openxmlformats.org/officeDocument/2006/math" xmlns:wps="http://schemas.microsoft.com/office/word/2010/wordprocessingShape" xmlns:mc="http://schemas.openxmlformats.org/markup-compatibility/2006" xmlns:w14="http://schemas.microsoft.com/office/word/2010/wordml" xmlns:v="urn:schemas-microsoft-com:vml" xmlns:o="urn:schemas-microsoft-com:office:office"'
/**
 * The ids differ from the names on purpose: "Titre1" is a heading because its name is "heading 1".
 * Kapitel inherits that although its own outline level 9 is none of a heading, Szene becomes
 * "heading 2" by level 1 alone, and Vorwort drops the chapter number with numId 0. "TOC Heading"
 * is based on a heading too but keeps its own name, so it does not count as one. Postkarte, Gruss
 * and Ivrit stand before the styles they are based on, so the reader may not depend on their
 * order.
 */
const STYLES =
  '<w:style w:type="paragraph" w:styleId="Standard"><w:name w:val="Normal"/></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Titre1"><w:name w:val="heading 1"/><w:rPr><w:b/></w:rPr></w:style>' +
  '<w:style w:type="character" w:styleId="Hervorhebung"><w:name w:val="Emphasis"/><w:rPr><w:i/></w:rPr></w:style>' +
  '<w:style w:type="character" w:styleId="Verborgen"><w:rPr><w:vanish/></w:rPr></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Lied"><w:rPr><w:b w:val="0"/><w:i/></w:rPr></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Strophe"><w:basedOn w:val="Lied"/></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Kapitel"><w:name w:val="Kapitel"/><w:basedOn w:val="Titre1"/><w:pPr><w:outlineLvl w:val="9"/></w:pPr><w:rPr><w:i/></w:rPr></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Vorwort"><w:name w:val="Vorwort"/><w:basedOn w:val="Kapitel"/><w:pPr><w:numPr><w:numId w:val="0"/></w:numPr></w:pPr></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Szene"><w:name w:val="Szene"/><w:pPr><w:outlineLvl w:val="1"/></w:pPr></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Postkarte"><w:name w:val="Postkarte"/><w:basedOn w:val="Zitat"/></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Zitat"><w:name w:val="Quote"/></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Gruss"><w:basedOn w:val="Brief"/></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Brief"><w:pPr><w:jc w:val="right"/></w:pPr></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Ivrit"><w:basedOn w:val="Semit"/></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Semit"><w:pPr><w:bidi/></w:pPr></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Blatt"><w:pPr><w:pageBreakBefore/><w:jc w:val="center"/></w:pPr></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Weiter"><w:name w:val="List Continue"/></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Weiter2"><w:name w:val="List Continue 2"/></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Blocktext"><w:name w:val="Block Text"/></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Inhalt"><w:name w:val="TOC Heading"/><w:basedOn w:val="Titre1"/></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Verzeichnis1"><w:name w:val="toc 1"/></w:style>'

/**
 * The percent sign in "media/100%.png" starts no valid escape, and decodeURIComponent throws on
 * it, so the cases with this picture also check that such a path is still found. "a" is a picture
 * in the package, "l" one that lies outside of it, and "d" the data of a diagram, whose part a
 * test has to add itself.
 */
const RELATIONSHIPS =
  '<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships"><Relationship Id="a" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/image" Target="media/100%.png"/><Relationship Id="d" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/diagramData" Target="diagrams/data1.xml"/><Relationship Id="l" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/image" Target="file:///C:/bay.png" TargetMode="External"/></Relationships>'

/**
 * Drops the flag for damage, which the test of damaged parts reads from convert directly. The
 * cases count as a story unless they say otherwise, which decides whether a list with dashes
 * becomes speeches.
 */
const wordToHtml = async (file: Uint8Array, isStory = true) => (await convert(file, isStory)).html

/**
 * The parts of a case are spread first, so the fixed ones win if a path is the same: a case can
 * add footnotes this way, but not replace the styles. Tests that need to replace a part unzip the
 * result and zip it again. The picture is a single zero byte, which is where "AA==" in the
 * expected HTML comes from, so its size can come from the markup alone.
 */
const wordFile = (body: string, parts: Readonly<Record<string, Uint8Array>> = {}) =>
  zipSync({
    ...parts,
    'word/document.xml': strToU8(`<w:document ${NAMESPACES}><w:body>${body}</w:body></w:document>`),
    'word/numbering.xml': strToU8(`<w:numbering ${NAMESPACES}>${NUMBERING}</w:numbering>`),
    'word/_rels/document.xml.rels': strToU8(RELATIONSHIPS),
    'word/media/100%.png': Uint8Array.of(0),
    'word/styles.xml': strToU8(`<w:styles ${NAMESPACES}>${STYLES}</w:styles>`),
  })

/** With other prefixes, single quotes, no short tags, and laid out in lines. */
const inOtherXml = (xml: string) =>
  xml
    .replace(/(?<=<\/?|xmlns:| )(?:w|r|a|wp|m|v|mc|wps|dgm|pic|o)(?=[:=][^<]*>)/g, 'x-$&')
    .replace(/<([^\s<>/]+)([^<>]*)\/>/g, '<$1$2></$1>')
    .replace(/<[^!][^<>]*>/g, tag => tag.replace(/="([^"']*)"/g, " = '$1'"))
    .replace(/(?<!:t|instrText|\])>(?=<)/g, '>\n  ')

/**
 * The text goes in without escaping, so a case can pass entities, a lone "&" or control characters
 * as a damaged file would hold them. The properties come first because w:rPr has to be the first
 * child of a run. A case that needs breaks or tabs between the words writes its w:r by hand.
 */
const run = (text: string, properties = '') =>
  `<w:r><w:rPr>${properties}</w:rPr><w:t>${text}</w:t></w:r>`
const CENTRED = '<w:jc w:val="center"/>'
/**
 * Body text of 111 characters: 8 times 14, less the blank at the end that trim takes away. In the
 * cases about chapters without headings it is the prose behind a title: "One" at the top of a page
 * with this below it becomes an h1, whereas "For Mara", with nothing else on its page, stays a
 * paragraph.
 */
const LONG = 'It rained on. '.repeat(8).trim()
/**
 * Takes the content first but writes w:pPr before it, where Word expects it. Several properties
 * are passed as one joined string, such as a style followed by a list and a deleted mark.
 */
const p = (content: string, properties = '') => `<w:p><w:pPr>${properties}</w:pPr>${content}</w:p>`
/**
 * The description is a string of raw attributes for wp:docPr, so a case can choose between descr,
 * title and name. The properties belong to the paragraph around the picture, whereas the place
 * belongs to the picture itself.
 */
const picture = (pixels: number, description: string, properties = '', place = '') =>
  p(drawing(pixels, description, place), properties)
/** Beside the text, if it has a place there. */
const drawing = (pixels: number, description: string, place = '') => {
  // An anchored picture floats and an inline one stands in the line like a letter. Just passing a
  // place therefore changes the expected HTML, which then has data-floating, even if that place
  // names no side.
  const frame = place ? 'wp:anchor' : 'wp:inline'
  // Word measures in EMUs, of which 914400 make an inch, so at 96 pixels per inch one pixel has
  // 9525. A width of 146 is written as 1390650 and has to come back as width="146", while 604 is
  // expected as "100%". The height is one pixel for each picture, since no case looks at it.
  return `<w:r><w:drawing><${frame}>${place}<wp:extent cx="${pixels * 9525}" cy="9525"/><wp:docPr id="1" ${description}/><a:graphic><a:graphicData><pic:pic><pic:blipFill><a:blip r:embed="a"/></pic:blipFill></pic:pic></a:graphicData></a:graphic></${frame}></w:drawing></w:r>`
}
/**
 * The content of a text box is a paragraph of its own inside the run of another one. The expected
 * HTML has no paragraphs within paragraphs, so the words of a box are looked for behind the
 * paragraph that holds it.
 */
const box = (text: string, properties = '') =>
  `<w:txbxContent>${p(run(text), properties)}</w:txbxContent>`
/**
 * Returns the drawing without a run around it, since alternatives puts one around both of its
 * versions. Cases that use it directly, such as the one with "g", place the drawing straight into
 * the paragraph, and its words have to be found there as well.
 */
const shape = (text: string, properties = '') =>
  `<w:drawing><wp:anchor><a:graphic><a:graphicData><wps:wsp><wps:txbx>${box(text, properties)}</wps:txbx></wps:wsp></a:graphicData></a:graphic></wp:anchor></w:drawing>`
/**
 * The first argument is wrapped in mc:Choice, but the last one goes in as it is, so it has to
 * bring its own mc:Fallback, or be empty if there is no copy. The cases expect one of the two and
 * not both: "c" with the fallback "d" gives "d", whereas a shape with "b" and an empty fallback
 * still gives "b".
 */
const alternatives = (first: string, last: string) =>
  `<w:r><mc:AlternateContent><mc:Choice>${first}</mc:Choice>${last}</mc:AlternateContent></w:r>`
const term = (text: string) => `<m:r><m:rPr><m:sty m:val="p"/></m:rPr><m:t>${text}</m:t></m:r>`
/**
 * This is a whole table with one row and one cell. A case that needs row properties replaces the
 * first "<w:tc>" by them and the same tag, which works because that tag directly follows the start
 * of the row.
 */
const cell = (content: string) => `<w:tbl><w:tr><w:tc>${content}</w:tc></w:tr></w:tbl>`
/**
 * The id is that of a w:num, not of the w:abstractNum behind it, and the two differ here: 2 leads
 * to the abstract list 1, and 1 to the abstract list 0. Levels count from 0, so listed(1, 1) is an
 * item of the second level, which shows small Roman numbers.
 */
const listed = (id: number, level = 0) =>
  `<w:numPr><w:ilvl w:val="${level}"/><w:numId w:val="${id}"/></w:numPr>`
/**
 * Writes no w:lvlText. Lists that need one put it in by replacing the closing tag, which keeps it
 * behind the number format. This has to stand above NUMBERING, whose template calls it as soon as
 * the module loads.
 */
const level = (level: number, format: string, start = 1) =>
  `<w:lvl w:ilvl="${level}"><w:start w:val="${start}"/><w:numFmt w:val="${format}"/></w:lvl>`
/**
 * Lists 2 and 3 share one definition, but 3 overrides its start, hence the start="7" in the cases.
 * List 4 has no paragraph that names it: w:pStyle ties it to Titre1, so each such heading counts
 * on as "Chapter I.", "Chapter II.". List 6 shows no number, 7 has bullets that are blank, and 8
 * has dashes. On its second level, list 1 starts at 3. The w:num elements are not sorted, so they
 * have to be found by id. wordFile may stand above this constant because it is not called before
 * the tests run.
 */
const NUMBERING = `<w:abstractNum w:abstractNumId="0">${level(0, 'lowerLetter')}${level(1, 'lowerRoman', 3)}</w:abstractNum>
  <w:abstractNum w:abstractNumId="1">${level(0, 'decimal')}</w:abstractNum>
  <w:abstractNum w:abstractNumId="2"><w:lvl w:ilvl="0"><w:start w:val="1"/><w:numFmt w:val="upperRoman"/><w:pStyle w:val="Titre1"/><w:lvlText w:val="Chapter %1."/></w:lvl></w:abstractNum>
  <w:abstractNum w:abstractNumId="3">${level(0, 'decimalZero')}</w:abstractNum>
  <w:abstractNum w:abstractNumId="4">${level(0, 'none').replace('</w:lvl>', '<w:lvlText w:val="%1"/></w:lvl>')}</w:abstractNum>
  <w:abstractNum w:abstractNumId="5">${[' ', '\uf020'].map((sign, at) => level(at, 'bullet').replace('</w:lvl>', `<w:lvlText w:val="${sign}"/></w:lvl>`)).join('')}</w:abstractNum>
  <w:abstractNum w:abstractNumId="6">${[0, 1].map(at => level(at, 'bullet').replace('</w:lvl>', '<w:lvlText w:val="–"/></w:lvl>')).join('')}</w:abstractNum>
  <w:num w:numId="8"><w:abstractNumId w:val="6"/></w:num>
  <w:num w:numId="7"><w:abstractNumId w:val="5"/></w:num>
  <w:num w:numId="6"><w:abstractNumId w:val="4"/></w:num>
  <w:num w:numId="5"><w:abstractNumId w:val="3"/></w:num>
  <w:num w:numId="1"><w:abstractNumId w:val="0"/></w:num>
  <w:num w:numId="4"><w:abstractNumId w:val="2"/></w:num>
  <w:num w:numId="2"><w:abstractNumId w:val="1"/></w:num>
  <w:num w:numId="3"><w:abstractNumId w:val="1"/><w:lvlOverride w:ilvl="0"><w:startOverride w:val="7"/></w:lvlOverride></w:num>`
/**
 * The fill is the colour behind the words. The cases expect the plain yellow ffff00 as a mark
 * without a colour, E6DC8A as one with data-color, and the near white F7F8FA as no mark at all.
 */
const shade = (color: string) => `<w:shd w:val="clear" w:color="auto" w:fill="${color}"/>`
/**
 * A field is not one element but a row of runs: "begin", its instruction, "separate", what it
 * shows, and "end". Other fields may stand in between, and the end may lie in a later paragraph,
 * so a reader has to keep count of what is open.
 */
const fieldPart = (type: string) => `<w:r><w:fldChar w:fldCharType="${type}"/></w:r>`
/**
 * Leaves the field open behind its separator. The caller adds what it shows and then
 * fieldPart('end'), or leaves the end out on purpose to see that the words behind it are kept. A
 * backslash of the instruction is doubled in the cases because they are JavaScript strings, so
 * "\\h" arrives as "\h".
 */
const openField = (instruction: string) =>
  `${fieldPart('begin')}<w:r><w:instrText> ${instruction} </w:instrText></w:r>${fieldPart('separate')}`
/**
 * Inside the properties of a paragraph, this deletes the mark at its end and not its words, so the
 * paragraph runs on into the next one. "We split" and "two" with this mark, followed by "
 * paragraphs.", become one paragraph, with a blank put between the first two. Before a table there
 * is nothing to join, and the paragraph is expected to end as usual.
 */
const DELETED_MARK = '<w:rPr><w:del w:id="1" w:author="Ed"/></w:rPr>'
/**
 * The number of sides matters: a border at the bottom alone is a scene break and gives an hr
 * behind the paragraph, while one on all four sides is a box and leaves no trace in the HTML.
 */
const borders = (...sides: string[]) =>
  `<w:pBdr>${sides.map(side => `<w:${side} w:val="single"/>`).join('')}</w:pBdr>`

// A row holds the name of the case, the body of the document and the HTML that both spellings of
// it have to give. Lengths are in Word's units: w:spacing counts twentieths of a point, so 480
// above and 280 below become a margin of 24pt and 14pt. Notes and damaged parts have tests of
// their own further down, because a row can change nothing but the body. Rows that differ in one
// word, such as the shapes of older files, are spread in from a map.
it.each([
  [
    'a simple field',
    p(`<w:fldSimple w:instr="IF 2 > 1">${run('Tuesday')}</w:fldSimple>`),
    '<p>Tuesday</p>',
  ],
  [
    'what a button and a list to choose from show',
    p(
      `${fieldPart('begin')}<w:r><w:instrText> MACROBUTTON NoMacro [Your name]</w:instrText></w:r>${fieldPart('end')}<w:r><w:fldChar w:fldCharType="begin"><w:ffData><w:ddList><w:result w:val="1"/><w:listEntry w:val="tea"/><w:listEntry w:val="rum"/></w:ddList></w:ffData></w:fldChar></w:r>${fieldPart('end')}`,
    ),
    '<p>[Your name]rum</p>',
  ],
  [
    'of a field only what it shows',
    p(
      `${fieldPart('begin')}<w:r><w:instrText> IF </w:instrText></w:r>${openField('PAGE')}${run('3')}${fieldPart('end')}<w:r><w:rPr><w:b/></w:rPr><w:instrText> = 3 "yes" </w:instrText></w:r>${fieldPart('separate')}${run('yes')}${fieldPart('end')}${openField('PAGE')}${run('4')}${fieldPart('end')}`,
    ),
    '<p>yes4</p>',
  ],
  [
    'small words above and below the line, as Writer stores them',
    p(
      run('H') +
        run('2', '<w:position w:val="-8"/><w:sz w:val="14"/>') +
        run('O, the 4') +
        run('th', '<w:position w:val="7"/><w:sz w:val="29"/><w:sz w:val="36"/>') +
        run('raised', '<w:position w:val="7"/><w:sz w:val="24"/>'),
    ),
    '<p>H<sub>2</sub>O, the 4<sup>th</sup>raised</p>',
  ],
  [
    'a picture that floats in the middle of a sentence, at no side',
    p(
      run('Low ') +
        drawing(9, 'descr="a"', '<wp:positionH><wp:posOffset>9</wp:posOffset></wp:positionH>') +
        run('water'),
    ) + p(drawing(9, 'descr="b"')),
    '<p>Low <img alt="a" width="9" data-floating="" src="data:image/png;base64,AA==" />water</p><p><img alt="b" width="9" src="data:image/png;base64,AA==" /></p>',
  ],
  [
    'a picture beside the text, as older versions of Word store it',
    p(
      `${run('Low ')}<w:r><w:pict><v:group style="position:absolute"><v:shape><v:imagedata r:id="a"/></v:shape></v:group></w:pict></w:r>${run('water')}`,
    ),
    '<p>Low <img data-floating="" src="data:image/png;base64,AA==" />water</p>',
  ],
  [
    'a link that is a field, and says where to open it',
    p(
      openField('HYPERLINK "https://a.example/?b&amp;c" \\t "_blank"') +
        run('Ada') +
        fieldPart('end') +
        openField('HYPERLINK https://b.example \\l "c"') +
        run('Jim') +
        fieldPart('end'),
    ),
    '<p><a href="https://a.example/?b&amp;c">Ada</a><a href="https://b.example#c">Jim</a></p>',
  ],
  [
    'a link behind one that lacks its end',
    p(openField('HYPERLINK "https://a.example"') + run('Ada')) +
      p(openField('HYPERLINK "https://b.example"') + run('Jim') + fieldPart('end')),
    '<p><a href="https://a.example">Ada</a></p><p><a href="https://b.example">Jim</a></p>',
  ],
  [
    'no hidden words, by style or by hand, but those that are shown again',
    p(
      run('Low ') +
        run('and hidden ', '<w:b/><w:vanish/>') +
        run('by style ', '<w:rStyle w:val="Verborgen"/>') +
        run('water', '<w:rStyle w:val="Verborgen"/><w:vanish w:val="0"/>') +
        run('.', '<w:rPrChange><w:rPr><w:vanish/></w:rPr></w:rPrChange>'),
    ),
    '<p>Low water.</p>',
  ],
  [
    'bold and italics of Hebrew and its like, which say nothing of other letters',
    p(run('מכתב', '<w:bCs/>') + run('चिट्ठी', '<w:iCs/>') + run('letter', '<w:bCs/><w:iCs/>')),
    '<p><strong>מכתב</strong><em>चिट्ठी</em>letter</p>',
  ],
  [
    'words with the dots of Japanese emphasis',
    p(run('彼が', '<w:em w:val="none"/>') + run('犯人', '<w:em w:val="dot"/>')),
    '<p>彼が<em>犯人</em></p>',
  ],
  ['italics by style', p(run('no', '<w:rStyle w:val="Hervorhebung"/>')), '<p><em>no</em></p>'],
  [
    'words set in capitals',
    p(run('A sign: ') + run('no entry', '<w:caps/>')),
    '<p>A sign: NO ENTRY</p>',
  ],
  [
    'Turkish words set in capitals',
    p(run('birinci bölüm', '<w:caps/><w:lang w:val="tr-TR"/>')),
    '<p>BİRİNCİ BÖLÜM</p>',
  ],
  [
    'a song in italics by style, with upright words in it',
    p(
      run('O ') +
        run('rose', '<w:rStyle w:val="Hervorhebung"/>') +
        run(' sick', '<w:i w:val="0"/>'),
      '<w:pStyle w:val="Strophe"/>',
    ) + p(run('she sang')),
    '<p><em>O </em>rose sick</p><p>she sang</p>',
  ],
  [
    'a border as a scene break',
    p(run('a'), borders('bottom')) + p(run('b')),
    '<p>a</p><hr><p>b</p>',
  ],
  [
    'the space above and below a paragraph',
    p(run('a')) + p(run('b'), '<w:spacing w:before="480" w:after="280"/>') + p(run('c')),
    '<p>a</p><p style="margin: 24pt 0 14pt">b</p><p>c</p>',
  ],
  ['a drawn line', p('<w:r><w:pict><v:rect o:hr="t"/></w:pict></w:r>'), '<hr>'],
  [
    'a line drawn as a shape',
    p(run('a')) +
      p(
        '<w:r><w:drawing><wp:inline><wp:extent cx="5943600" cy="19050"/><wps:wsp/></wp:inline></w:drawing></w:r>',
      ) +
      p(run('b')),
    '<p>a</p><hr><p>b</p>',
  ],
  [
    'a row that is no head of its table',
    cell(p(run('a'))).replace('<w:tc>', '<w:trPr><w:tblHeader w:val="false"/></w:trPr><w:tc>'),
    '<table><tr><td><p>a</p></td></tr></table>',
  ],
  ['a box as no scene break', p(run('a'), borders('top', 'left', 'bottom', 'right')), '<p>a</p>'],
  [
    'a drop cap',
    p(run('D'), '<w:framePr w:dropCap="drop" w:lines="3"/>') + p(run('rop cap')),
    '<p data-drop-cap-lines="3">Drop cap</p>',
  ],
  [
    'a drop cap in a paragraph that stands in the middle',
    p(run('D'), '<w:framePr w:dropCap="drop" w:lines="3"/>') +
      p(run('rop cap'), '<w:jc w:val="center"/>'),
    '<p align="center" data-drop-cap-lines="3">Drop cap</p>',
  ],
  [
    'a letter as one quotation',
    p(run('Dear Jim,'), '<w:pStyle w:val="Zitat"/>') +
      p(run('come.'), '<w:pStyle w:val="Zitat"/>') +
      p(run('He came.')) +
      p(run('Ho'), '<w:pStyle w:val="Blocktext"/>'),
    '<blockquote><p>Dear Jim,</p><p>come.</p></blockquote><p>He came.</p><blockquote><p>Ho</p></blockquote>',
  ],
  [
    'what stands in the middle or at the right',
    p(run('* * *'), '<w:jc w:val="center"/>') +
      p(run('Bristol'), '<w:jc w:val="right"/>') +
      p(run('Ho'), '<w:pStyle w:val="Zitat"/><w:jc w:val="center"/>'),
    '<p align="center">* * *</p><p align="right">Bristol</p><blockquote><p align="center">Ho</p></blockquote>',
  ],
  [
    'a side that comes from a style',
    p(run('Yours'), '<w:pStyle w:val="Gruss"/>') +
      p(run('Dear'), '<w:pStyle w:val="Gruss"/><w:jc w:val="left"/>') +
      p(run('Ada'), '<w:pStyle w:val="Gruss"/><w:bidi/>'),
    '<p align="right">Yours</p><p align="left">Dear</p><p align="left">Ada</p>',
  ],
  [
    'Hebrew and English at the sides where Word shows them',
    p(run('שלום'), '<w:bidi/><w:jc w:val="right"/>') +
      p(run('שלום'), '<w:bidi/><w:jc w:val="left"/>') +
      p(run('שלום'), '<w:pStyle w:val="Ivrit"/><w:jc w:val="end"/>') +
      p(run('שלום'), '<w:pStyle w:val="Ivrit"/><w:bidi w:val="0"/><w:jc w:val="right"/>') +
      p(run('שלום'), '<w:jc w:val="left"/>') +
      p(run('Ho'), '<w:jc w:val="left"/>') +
      p(run('Ho'), '<w:bidi/><w:jc w:val="right"/>'),
    '<p align="left">שלום</p><p align="right">שלום</p><p align="left">שלום</p><p align="right">שלום</p><p align="left">שלום</p><p align="left">Ho</p><p align="left">Ho</p>',
  ],
  [
    'a paragraph of a list without numbers as it is shown',
    p(run('a'), listed(2)) +
      p(run('b'), `${listed(6)}<w:jc w:val="center"/>`) +
      p(run('d'), listed(2)),
    '<ol><li>a</li></ol><p align="center">b</p><ol start="2"><li>d</li></ol>',
  ],
  [
    'the blank between paragraphs that a tracked deletion joins',
    p(run('We split'), DELETED_MARK) +
      p(run('two'), DELETED_MARK.replace('/>', '></w:del>')) +
      p(run(' paragraphs.')),
    '<p>We split two paragraphs.</p>',
  ],
  [
    'words apart that a tracked deletion joins, where a text box is anchored',
    p(`${run('Fog')}<w:r><w:pict>${box('a')}</w:pict></w:r>`, DELETED_MARK) + p(run('rose')),
    '<p>Fog</p><p>a</p><p>rose</p>',
  ],
  [
    'no empty line where a moved paragraph stood',
    p(run('a')) +
      p(`<w:moveFrom w:id="2">${run('b')}</w:moveFrom>`, '<w:rPr><w:moveFrom w:id="1"/></w:rPr>') +
      p(run('c')) +
      p(`<w:moveTo w:id="3">${run('b')}</w:moveTo>`),
    '<p>a</p><p> c</p><p>b</p>',
  ],
  [
    'nothing of a table that was deleted',
    p(run('a')) +
      cell(p(run('b'))).replace('<w:tc>', '<w:trPr><w:del w:id="1"/></w:trPr><w:tc>') +
      p(run('c')),
    '<p>a</p><p>c</p>',
  ],
  [
    'a paragraph with a deleted mark apart from the table behind it',
    p(run('Before'), DELETED_MARK) + cell(p(run('inside'), DELETED_MARK)) + p(run('after')),
    '<p>Before</p><table><tr><td><p>inside</p></td></tr></table><p>after</p>',
  ],
  [
    'the numbers behind an item and a heading that were deleted',
    p(run('tea'), listed(2)) +
      p('', listed(2) + DELETED_MARK) +
      p(run('rum'), listed(2)) +
      p('', `<w:pStyle w:val="Titre1"/>${DELETED_MARK}`) +
      p(run('Low water.')) +
      p(`<w:r><w:br w:type="page"/></w:r>${run('Ebb')}`, '<w:pStyle w:val="Titre1"/>'),
    '<ol><li>tea</li><li> rum</li></ol><p> Low water.</p><h1>Chapter I. Ebb</h1>',
  ],
  [
    'words and formulas outside of paragraphs, and paragraphs within others',
    `<w:ins>${run('Low ')}${run('water')}</w:ins><m:oMathPara><m:oMath>${term('x')}</m:oMath></m:oMathPara>` +
      `<mc:AlternateContent><mc:Fallback>${p(run('a'))}</mc:Fallback></mc:AlternateContent>` +
      p(`${run('b')}<w:sdt><w:sdtContent>${p(run('c'))}</w:sdtContent></w:sdt>`),
    '<p>Low water</p><p>x</p><p>a</p><p>b</p><p>c</p>',
  ],
  [
    'text with signs that XML has no place for, and emoji in two halves',
    p(run('Low\v&#1;water &#55357;&#56596; &#xD83D;&#xDD14;\x07')),
    '<p>Low\nwater 🔔 🔔</p>',
  ],
  [
    'a list of pictures, which the program does not make',
    p(openField('TOC \\h \\c "Figure"') + run('Map 3') + fieldPart('end')),
    '<p>Map 3</p>',
  ],
  [
    'only the first rows as the head of a table',
    `<w:tbl>${['a', 'b', 'c'].map(word => `<w:tr><w:trPr><w:tblHeader w:val="${word !== 'b'}"/></w:trPr><w:tc>${p(run(word))}</w:tc></w:tr>`).join('')}</w:tbl>`,
    '<table><tr><th><p>a</p></th></tr><tr><td><p>b</p></td></tr><tr><td><p>c</p></td></tr></table>',
  ],
  [
    'one line break for several new pages, and none without words before it',
    p(
      `<w:r><w:br/><w:br w:type="page"/><w:t>a</w:t><w:br w:type="page"/><w:br w:type="page"/><w:t>b</w:t></w:r>`,
    ),
    '<p><br />a<br />b</p>',
  ],
  [
    'the indents of verse, but none of prose',
    p(run('\tHe sang.')) +
      p(`${run('  Yo')}<w:r><w:br/><w:tab/></w:r>${run('ho')}<w:r><w:br/></w:r>${run('ho.')}`),
    '<p><span style="white-space: pre">\t</span>He sang.</p><p><span style="white-space: pre">\u00a0\u00a0</span>Yo<br /><span style="white-space: pre">\u00a0\u00a0\u00a0\u00a0</span>ho<br />ho.</p>',
  ],
  [
    'the place of a picture that the file only leads to',
    p(drawing(9, 'descr="a"').replace('r:embed="a"', 'r:link="l"')) +
      p('<w:r><w:pict><v:shape><v:imagedata r:href="l"/></v:shape></w:pict></w:r>'),
    '<p><img alt="a" width="9" src="file:///C:/bay.png" /></p><p><img src="file:///C:/bay.png" /></p>',
  ],
  [
    'the text beside a picture that the file does not hold',
    picture(9, 'descr="a"')
      .replace('"a"/></pic', '"gone"/></pic')
      .replace('</w:p>', `${run('b')}</w:p>`),
    '<p>b</p>',
  ],
  [
    'the numbers of a list with a frame in it, and of a list in that frame',
    p(run('tea'), listed(2)) +
      p(
        alternatives(
          shape('rum', listed(1)),
          `<mc:Fallback><w:pict>${box('rum', listed(1))}</w:pict></mc:Fallback>`,
        ),
        listed(2),
      ) +
      p(run('ale'), listed(2)),
    '<ol><li>tea</li><li></li></ol><ol type="a" start="1"><li>rum</li></ol><ol start="3"><li>ale</li></ol>',
  ],
  [
    'the numbers of a list whose format has no letters here',
    p(run('tea'), listed(5)) + p(run('Then')) + p(run('rum'), listed(5)),
    '<ol><li>tea</li></ol><p>Then</p><ol start="2"><li>rum</li></ol>',
  ],
  [
    'the letters of a list',
    p(run('tea'), listed(1)) + p(run('Green'), listed(1, 1)) + p(run('rum'), listed(1)),
    '<ol type="a" start="1"><li>tea<ol type="i" start="3"><li>Green</li></ol></li><li>rum</li></ol>',
  ],
  [
    'the numbers of a list that goes on, and of one that starts elsewhere',
    p(run('tea'), listed(2)) +
      p(run('Then')) +
      p(run('rum'), listed(2)) +
      p(run('Or')) +
      p(run('ale'), listed(3)),
    '<ol><li>tea</li></ol><p>Then</p><ol start="2"><li>rum</li></ol><p>Or</p><ol start="7"><li>ale</li></ol>',
  ],
  [
    'the further paragraphs of items, but none that follows no item',
    p(run('a'), listed(2)) +
      p(run('b'), '<w:pStyle w:val="Weiter"/><w:jc w:val="center"/>') +
      p(run('c'), listed(1, 1)) +
      p(run('d'), '<w:pStyle w:val="Weiter2"/>') +
      p(run('e'), listed(2)) +
      p(run('f')) +
      p(run('g'), '<w:pStyle w:val="Weiter"/>'),
    '<ol><li>a<p>b</p><ol type="i" start="3"><li>c<p>d</p></li></ol></li><li>e</li></ol><p>f</p><p>g</p>',
  ],
  [
    'further paragraphs that are stored as bullets without a sign',
    p(run('a'), listed(7)) +
      p(run('b'), listed(2)) +
      p(run('c'), listed(7)) +
      p(run('d'), listed(1, 1)) +
      p(run('e'), `<w:pStyle w:val="Standard"/>${listed(7, 1)}`) +
      p(run('f'), listed(2)),
    '<p>a</p><ol><li>b<p>c</p><ol type="i" start="3"><li>d<p>e</p></li></ol></li><li>f</li></ol>',
  ],
  [
    'the numbers of lists that follow one another',
    p(run('tea'), listed(2)) +
      p(run('Green'), listed(1, 1)) +
      p(run('rum'), listed(2)) +
      p(run('ale'), listed(3)) +
      p(run('gin'), listed(3)) +
      p(run('ice'), listed(1)),
    '<ol><li>tea<ol type="i" start="3"><li>Green</li></ol></li><li>rum</li></ol><ol start="7"><li>ale</li><li>gin</li></ol><ol type="a" start="1"><li>ice</li></ol>',
  ],
  [
    'the numbers of chapters, which may be all that they are called',
    p('', '<w:pStyle w:val="Titre1"/>') + p(run('Ebb'), '<w:pStyle w:val="Titre1"/>'),
    '<h1>Chapter I. </h1><h1>Chapter II. Ebb</h1>',
  ],
  [
    "the writer's own styles as the headings and quotations that they are based on",
    p(run('Before'), '<w:pStyle w:val="Vorwort"/>') +
      p(run('Ebb'), '<w:pStyle w:val="Kapitel"/>') +
      p(run('The bay'), '<w:pStyle w:val="Szene"/>') +
      p(run('Ho'), '<w:pStyle w:val="Postkarte"/>'),
    '<h1>Before</h1><h1>Chapter I. Ebb</h1><h2>The bay</h2><blockquote><p>Ho</p></blockquote>',
  ],
  [
    'the size of a picture, and its description',
    picture(146, 'descr="A &quot;bay&quot;"') + picture(604, 'name="a" title="Sea"'),
    '<p><img alt="A &quot;bay&quot;" width="146" src="data:image/png;base64,AA==" /></p><p><img alt="Sea" width="100%" src="data:image/png;base64,AA==" /></p>',
  ],
  [
    'an ornament of ours by its name',
    picture(384, 'name="Larkspine ornament fig-2 3" descr=""'),
    '<p><img name="Larkspine ornament fig-2 3" /></p>',
  ],
  [
    'the side at which a picture stands, or floats',
    picture(9, 'descr="a"', '<w:jc w:val="left"/>') +
      picture(9, 'descr="b"', '<w:jc w:val="right"/>') +
      picture(
        9,
        'descr="c"',
        '',
        '<wp:positionH relativeFrom="column"><wp:align>right</wp:align></wp:positionH>',
      ),
    '<p align="left"><img alt="a" width="9" src="data:image/png;base64,AA==" /></p><p align="right"><img alt="b" width="9" src="data:image/png;base64,AA==" /></p><p><img alt="c" width="9" data-floating="" data-alignment="right" src="data:image/png;base64,AA==" /></p>',
  ],
  [
    'chapters without headings, whose titles stand alone at the top of a page',
    p(run('TIDES'), CENTRED) +
      p(run('For Mara'), `<w:pageBreakBefore/>${CENTRED}`) +
      p(run('One'), `<w:pageBreakBefore/>${CENTRED}`) +
      p(run(LONG)) +
      p('<w:r><w:br w:type="page"/></w:r>') +
      p('') +
      p(run('Two', '<w:b/>')) +
      p(run('Ebb', '<w:b/>')) +
      p(`${run(LONG)}<w:r><w:br w:type="page"/></w:r>`) +
      p(run('PART TWO'), CENTRED) +
      p(run('Three'), '<w:pStyle w:val="Blatt"/>') +
      p(run(LONG)) +
      p(run('Thanks'), '<w:pStyle w:val="Vorwort"/>') +
      p(run('Mara')) +
      p(run('Ada Pell'), '<w:pStyle w:val="Vorwort"/>'),
    `<p align="center">TIDES</p><p align="center">For Mara</p><h1>One</h1><p>${LONG}</p><p></p><p></p><h1><strong>Two</strong></h1><p><strong>Ebb</strong></p><p>${LONG}</p><h1>PART TWO</h1><h1>Three</h1><p>${LONG}</p><h1>Thanks</h1><p>Mara</p><h1>Ada Pell</h1>`,
  ],
  [
    "a motto and a letter's date at the top of a page",
    p(run('Be still.'), CENTRED) +
      p(run(LONG)) +
      p(run('12 March'), `<w:pageBreakBefore/>${CENTRED}`) +
      p(run(LONG)),
    `<p align="center">Be still.</p><p>${LONG}</p><p align="center">12 March</p><p>${LONG}</p>`,
  ],
  [
    'the dashes of speeches, of which Word makes a list',
    p(run('Le vent se leva.')) +
      p(run('Il est tard.'), listed(8)) +
      p(run('Pas pour la mer.'), listed(8)),
    '<p>Le vent se leva.</p><p>– Il est tard.</p><p>– Pas pour la mer.</p>',
  ],
  [
    'a list with dashes on its second level',
    p(run('tea'), listed(1)) + p(run('Green'), listed(8, 1)),
    '<ol type="a" start="1"><li>tea<ul><li>Green</li></ul></li></ol>',
  ],
  [
    'the colours of highlighted words, but no grey or white from a web page',
    p(
      run('a', shade('E6DC8A')) +
        run('b', shade('ffff00')) +
        run('c', shade('F7F8FA')) +
        run('d', '<w:highlight w:val="white"/>') +
        run('e', '<w:highlight w:val="yellow"/>') +
        run('f', '<w:highlight w:val="green"/>'),
    ),
    '<p><mark data-color="#E6DC8A">a</mark><mark>b</mark>cd<mark>e</mark><mark data-color="#00FF00">f</mark></p>',
  ],
  [
    'the colours of words, but none of a link',
    p(
      run('a', '<w:color w:val="C00000"/><w:i/>') +
        run('b', '<w:color w:val="374151"/>') +
        run('c', '<w:color w:val="auto"/>') +
        `<w:hyperlink r:id="l">${run('d', '<w:color w:val="1155cc"/>')}</w:hyperlink>`,
    ),
    '<p><em><span style="color: #C00000">a</span></em><span style="color: #374151">b</span>c<a href="file:///C:/bay.png">d</a></p>',
  ],
  [
    'no table of contents',
    p(run('Contents'), '<w:pStyle w:val="Inhalt"/>') +
      p(run('Ebb 3'), '<w:pStyle w:val="Verzeichnis1"/>') +
      p(run('Thanks'), '<w:pStyle w:val="Inhalt"/>') +
      p(run('to all.')),
    '<p><strong>Thanks</strong></p><p>to all.</p>',
  ],
  [
    'the words behind a table of contents that only its field tells',
    p(run('Tides')) +
      p(openField('TOC \\h') + run('Ebb') + openField('PAGEREF a') + run('3') + fieldPart('end')) +
      p(run('Flood 5')) +
      p(fieldPart('end') + run('The sea')),
    '<p>Tides</p><p>The sea</p>',
  ],
  [
    'the words before such a table in its first paragraph',
    p(run('To Ada') + openField('TOC \\h') + run(' Ebb 3')) +
      p(run('Flood 5') + fieldPart('end')) +
      p(run('The sea')),
    '<p>To Ada Ebb 3</p><p>The sea</p>',
  ],
  [
    'the words of a paragraph whose end was deleted before such a table',
    p(run('To Ada'), DELETED_MARK) + p(openField('TOC \\h') + run('Ebb 3') + fieldPart('end')),
    '<p>To Ada</p>',
  ],
  [
    'the words behind fields that lack their end',
    p(openField('TOC \\h') + run('Ebb 3')) +
      p(`${fieldPart('begin')}<w:r><w:instrText>PAGE</w:instrText></w:r>${run('The sea')}`) +
      p(run('rose.')),
    '<p>Ebb 3</p><p>The sea</p><p>rose.</p>',
  ],
  [
    'words in another direction, and a reading aid',
    p(
      `<w:dir w:val="rtl">${run('שלום')}</w:dir><w:r><w:ruby><w:rubyPr/><w:rt>${run('a')}</w:rt><w:rubyBase>${run('亜')}</w:rubyBase></w:ruby></w:r>`,
    ),
    '<p>שלום亜(a)</p>',
  ],
  [
    'blanks between words',
    p(
      `<w:r><w:t>a</w:t><w:cr/><w:t>b</w:t><w:ptab w:alignment="right" w:relativeTo="margin" w:leader="none"/><w:t>c</w:t><w:br w:type="page"/><w:t>d</w:t><w:br w:type="column"/><w:t>e</w:t><w:br w:type="page"/></w:r>`,
    ),
    '<p>a<br />b<span style="white-space: pre">\t</span>c<br />d<br />e</p>',
  ],
  [
    'signs of any font',
    p(
      ['Segoe UI Symbol" w:char="2605', 'Arial" w:char="00E9', 'Wingdings" w:char="f04a']
        .map(sign => `<w:r><w:sym w:font="${sign}"/></w:r>`)
        .join(''),
    ),
    '<p>★é☺</p>',
  ],
  [
    'signs that are written as private characters',
    p(run('a\uF061b', '<w:rFonts w:ascii="Symbol" w:hAnsi="Symbol"/>') + run('\uF061')),
    '<p>aαb\uF061</p>',
  ],
  ...['oval', 'polyline', 'arc'].map(shape => [
    `words in a shape: ${shape}`,
    p(`<w:r><w:pict><v:${shape}><v:textbox>${box('a')}</v:textbox></v:${shape}></w:pict></w:r>`),
    '<p>a</p>',
  ]),
  [
    'words drawn as a picture',
    p('<w:r><w:pict><v:shape><v:textpath on="t" string="Tom &amp; I"/></v:shape></w:pict></w:r>'),
    '<p>Tom &amp; I</p>',
  ],
  [
    'words in shapes, with a copy for older versions of Word or without, once',
    p(run('a') + shape('b')) +
      p(alternatives(shape('c'), '')) +
      ['d', 'e', 'f']
        .map(text =>
          p(alternatives(shape(text), `<mc:Fallback><w:pict>${box(text)}</w:pict></mc:Fallback>`)),
        )
        .join('') +
      p(shape('g')),
    '<p>a</p><p>b</p><p>c</p><p>d</p><p>e</p><p>f</p><p>g</p>',
  ],
  [
    'words that have no copy for older versions of Word',
    p(
      alternatives(`<w:t>a</w:t>${alternatives(shape('b'), '<mc:Fallback/>')}`, '') +
        alternatives('<w:t>c</w:t>', '<mc:Fallback><w:t>d</w:t></mc:Fallback>'),
    ),
    '<p>ad</p><p>b</p>',
  ],
  [
    'what fields for equations show, such as reading aids in several runs',
    p(
      [
        ['EQ \\* jc2 \\* "Font:SimSun" \\* hps10 \\o\\ad(\\s\\up 9(', 'とうきょう', '),東京)'],
        [' eq \\o\\ac(○,1)'],
        ['EQ \\f(1,2)'],
        ['EQ \\r(3,x)'],
      ]
        .map(pieces => {
          // Gives each piece a run of its own. The first equation has its instruction cut in the
          // middle of its brackets, so it makes sense only after the pieces have been joined: its
          // three runs together give 東京(とうきょう).
          const runs = pieces.map(piece => `<w:r><w:instrText>${piece}</w:instrText></w:r>`)
          // There is no separator and no stored result, so what is shown has to be worked out from
          // the instruction: \f(1,2) gives 1/2, and \r(3,x) gives √(3,x).
          return fieldPart('begin') + runs.join('') + fieldPart('end')
        })
        .join(run(' ')),
    ),
    '<p>東京(とうきょう) (1) 1/2 √(3,x)</p>',
  ],
  [
    'words in shapes within shapes, and all that follows them',
    p(
      run('a') +
        shape('b').replace('</w:p>', `<w:r>${shape('c')}</w:r></w:p>`) +
        alternatives(
          shape('d').replace('</w:p>', `${alternatives(shape('e'), '')}</w:p>`),
          `<mc:Fallback><w:pict>${box('d').replace('</w:p>', `${alternatives(shape('e'), `<mc:Fallback><w:pict>${box('e')}</w:pict></mc:Fallback>`)}</w:p>`)}</w:pict></mc:Fallback>`,
        ),
    ) + p(run('f')),
    '<p>a</p><p>b</p><p>c</p><p>d</p><p>e</p><p>f</p>',
  ],
  [
    'a picture with its caption in a shape',
    p(
      alternatives(
        shape('Sea').replace('<w:txbxContent>', `<w:txbxContent>${picture(9, 'descr="a"')}`),
        `<mc:Fallback><w:pict>${box('Sea').replace('<w:txbxContent>', `<w:txbxContent>${picture(9, 'descr="a"')}`)}</w:pict></mc:Fallback>`,
      ),
    ),
    '<p><img alt="a" width="9" src="data:image/png;base64,AA==" /></p><p>Sea</p>',
  ],
  [
    'words in a shape from a presentation',
    p('<w:r><w:drawing><a:txBody><a:p><a:r><a:t>a</a:t></a:r></a:p></a:txBody></w:drawing></w:r>'),
    '<p>a</p>',
  ],
  [
    'the boxes of a form',
    p(
      `<w:sdt><w:sdtPr><w14:checkbox><w14:checked w14:val="1"/></w14:checkbox></w:sdtPr><w:sdtContent>${run('☒')}</w:sdtContent></w:sdt>` +
        `${run(' tea ')}${fieldPart('begin')}<w:r><w:instrText>FORMCHECKBOX</w:instrText></w:r>${fieldPart('end')}${run(' rum')}`,
    ),
    '<p>☒ tea ☐ rum</p>',
  ],
  [
    'an "&" that stands for itself',
    p(run('Tom & Ann &amp; Jim &c; &')),
    '<p>Tom &amp; Ann &amp; Jim &amp;c; &amp;</p>',
  ],
  [
    'the items at the end of a list and a cell, and of one with a box, whose ends were deleted',
    p(`${run('a')}<w:r><w:pict>${box('tide')}</w:pict></w:r>`, listed(2) + DELETED_MARK) +
      p(run('b'), listed(2) + DELETED_MARK) +
      '<w:bookmarkEnd/>' +
      cell(p(run('c'), listed(2) + DELETED_MARK)),
    '<ol><li>a</li></ol><p>tide</p><ol start="2"><li>b</li></ol><table><tr><td><ol start="3"><li>c</li></ol></td></tr></table>',
  ],
  ['raw text', p('<w:r><w:t><![CDATA[Tom & <I>]]></w:t></w:r>'), '<p>Tom &amp; &lt;I&gt;</p>'],
  [
    'a formula',
    p(
      `<m:oMath>${term('f')}<m:d><m:dPr/><m:e>${term('x')}</m:e></m:d>${term('=')}<m:f><m:num>${term('1')}</m:num><m:den><m:sSup><m:e>${term('x')}</m:e><m:sup>${term('2')}</m:sup></m:sSup></m:den></m:f></m:oMath>`,
    ),
    '<p>f(x)=1/x^2</p>',
  ],
  [
    'the signs of a sum and an integral',
    p(
      ['<m:naryPr><m:chr m:val="∑"/></m:naryPr>', '<m:naryPr/>']
        .map(sign => `<m:oMath><m:nary>${sign}<m:e>${term('x')}</m:e></m:nary></m:oMath>`)
        .join(''),
    ),
    '<p>∑x∫x</p>',
  ],
])('keeps %s, however the file writes its XML', async (_, body, html) => {
  // Both conversions start from this one file, so a difference between them can come only from the
  // way the XML is written.
  const file = wordFile(body)
  expect(await wordToHtml(file)).toBe(html)
  // Rewrites each part whose path contains "xml" or "rels" and passes the picture on as bytes,
  // which a trip through text could change. For example, a w:jc with a short tag gets the prefix
  // x-w, single quotes, blanks around the equals sign, and an end tag on a line of its own. No
  // line break is added directly behind a w:t or an instruction, where it might count as part of
  // the words.
  const others = Object.entries(unzipSync(file)).map(([path, part]) => [
    path,
    /xml|rels/.test(path) ? strToU8(inOtherXml(strFromU8(part))) : part,
  ])
  // The same HTML is expected again, so the reader may not rely on the usual prefixes, on double
  // quotes or short tags, or on there being no white space between elements.
  expect(await wordToHtml(zipSync(Object.fromEntries(others)))).toBe(html)
})

it('keeps a list with dashes where nobody speaks', async () => {
  // The same two kinds of paragraph as in the case about the dashes of speeches, where the second
  // one becomes "– Il est tard." in a paragraph. Here the only thing that matters is the second
  // argument, which says that the text is no story.
  const file = wordFile(p(run('Le vent se leva.')) + p(run('Il est tard.'), listed(8)))
  expect(await wordToHtml(file, false)).toBe(
    '<p>Le vent se leva.</p><ul><li>Il est tard.</li></ul>',
  )
})

// These are the parts without which the text can still be read. The name is also that of the file
// below "word/", apart from the relationships, whose ending differs.
it.each(['styles', 'numbering', 'footnotes', '_rels/document'])(
  'costs a file with a damaged part for %s only that part, and tells so',
  async name => {
    const note = `<w:footnote w:id="1">${p(run('Spring tide'))}</w:footnote>`
    // One paragraph depends on several of the parts at once: its number comes from the numbering
    // and its note from the footnotes. So the checks below can tell which of them was lost.
    const text = p(`${run('Ebb')}<w:r><w:footnoteReference w:id="1"/></w:r>`, listed(2))
    const parts = unzipSync(
      wordFile(text, {
        'word/footnotes.xml': strToU8(`<w:footnotes ${NAMESPACES}>${note}</w:footnotes>`),
      }),
    )
    // The undamaged file is checked first. Otherwise a flag that is set for each file would pass
    // the checks in the loop as well.
    expect((await convert(zipSync(parts), true)).isDamaged).toBe(false)
    const path = name.startsWith('_') ? `word/${name}.xml.rels` : `word/${name}.xml`
    // The first round leaves an empty part. The second cuts off the last 9 bytes, which is less
    // than the closing tag of any of the four roots: "</w:styles>", the shortest, has 11. All the
    // content is still there then, and the part has to count as damaged nonetheless.
    for (const end of [0, -9]) {
      // The copy replaces one part and leaves the others alone, so that the second round starts
      // from whole parts again. The path stands behind the spread, as it would not win otherwise.
      const damaged = { ...parts, [path]: parts[path]!.slice(0, end) }
      const { html, isDamaged } = await convert(zipSync(damaged), true)
      expect(isDamaged).toBe(true)
      expect(html).toContain('Ebb')
      // Both checks work in two directions: the note is missing if the footnotes are damaged and
      // present if another part is, and likewise the list with the numbering. So damage to one
      // part may not spread to what the others bring.
      expect(html.includes('Spring tide')).toBe(name !== 'footnotes')
      expect(html.includes('<ol><li>Ebb')).toBe(name !== 'numbering')
    }
  },
)

it('reads a file with a reference to a note that is not there', async () => {
  // The package has no footnotes part at all here, and no note has the id 7. The reference is
  // expected to vanish without a number or a link, while the words on both sides of it keep the
  // blank between them.
  const reference = '<w:r><w:footnoteReference w:id="7"/></w:r>'
  expect(await wordToHtml(wordFile(p(run('Fog') + reference + run(' rose'))))).toBe(
    '<p>Fog rose</p>',
  )
})

// In both cases the body holds nothing but a reference to text elsewhere. An empty result would
// look like a success, so an error is expected that tells the user what to do.
it.each([
  ['a web page inside it', '<w:altChunk r:id="a"/>', 'save it as .docx'],
  ['in other files', '<w:subDoc r:id="a"/>', 'Put them into one file'],
])('refuses a file whose text is %s, which would come without a word', async (_, body, reason) => {
  // With a string, toThrow looks for it anywhere in the message, so the rest of the wording may
  // change. The await is needed, as the test could otherwise end before the promise has been
  // checked.
  await expect(wordToHtml(wordFile(body))).rejects.toThrow(reason)
})

it('keeps the words of a diagram, which are in a part of their own', async () => {
  // The drawing holds no words, just ids of relationships. "d" is the one for the data and leads
  // to diagrams/data1.xml, while "b" is not among the relationships, which must not keep the words
  // from being found.
  const diagram = '<w:drawing><wp:inline><dgm:relIds r:cs="b" r:dm="d"/></wp:inline></w:drawing>'
  // Each entry becomes a point of the diagram. The two runs of the first one have to be joined to
  // "Ada & Jim", and the empty one in the middle may not leave an empty paragraph behind.
  const points = [
    '<a:r><a:t>Ada</a:t></a:r><a:r><a:t> &amp; Jim</a:t></a:r>',
    '',
    '<a:r><a:t>Tom</a:t></a:r>',
  ]
  const file = wordFile(p(`${run('Family')}<w:r>${diagram}</w:r>`), {
    'word/diagrams/data1.xml': strToU8(
      `<dgm:ptLst>${points.map(words => `<dgm:pt><a:p>${words}</a:p></dgm:pt>`).join('')}</dgm:ptLst>`,
    ),
  })
  expect(await wordToHtml(file)).toBe('<p>Family</p><p>Ada &amp; Jim</p><p>Tom</p>')
})

it('keeps a note that ends with a list, and a picture that is listed only among those of the text', async () => {
  // A picture in a note is normally looked up in the relationships of the notes. This package has
  // none for them, so "a" has to be found among those of the document. The list at the end of the
  // note has to be closed before the note itself is.
  const note = `<w:footnote w:id="1">${picture(9, 'descr="a"')}${p(run('tea'), listed(2))}</w:footnote>`
  const file = wordFile(p('<w:r><w:footnoteReference w:id="1"/></w:r>'), {
    'word/footnotes.xml': strToU8(`<w:footnotes ${NAMESPACES}>${note}</w:footnotes>`),
  })
  // The list of "tea" lies inside the item of the note, which in turn is an item of the list of
  // notes. The link and that item share the name "footnote-1", so they have to change together.
  expect(await wordToHtml(file)).toBe(
    '<p><sup><a href="#footnote-1" data-note>[1]</a></sup></p><ol><li id="footnote-1"><p><img alt="a" width="9" src="data:image/png;base64,AA==" /></p><ol><li>tea</li></ol></li></ol>',
  )
})

it('numbers the notes of a box after those of the paragraph around it, which comes first', async () => {
  const [first, second] = [1, 2].map(id => `<w:r><w:footnoteReference w:id="${id}"/></w:r>`)
  const notes = [1, 2].map(id => `<w:footnote w:id="${id}">${p(run(`Note ${id}`))}</w:footnote>`)
  // The box refers to the second note and is put before the word "Ebb" in the paragraph, so its
  // reference is the first one in the file. Numbering the notes in the order of the XML would give
  // it 1.
  const inBox = `<w:r><w:pict><w:txbxContent>${p(run('Box') + second)}</w:txbxContent></w:pict></w:r>`
  const file = wordFile(p(inBox + run('Ebb') + first), {
    'word/footnotes.xml': strToU8(`<w:footnotes ${NAMESPACES}>${notes.join('')}</w:footnotes>`),
  })
  // Checks the order alone: first the paragraph with its [1], then the box with its [2], and the
  // notes in the same order at the end. A dot does not match a line break, so this also relies on
  // the HTML being in one line.
  expect(await wordToHtml(file)).toMatch(/Ebb.*\[1\].*Box.*\[2\].*Note 1.*Note 2/)
})

it('keeps a note that only another one refers to, and no link of the text that lacks its end', async () => {
  // Both references have the id 1, since footnotes and endnotes are counted apart in Word. A
  // reader that kept the notes by id alone would mix up the two.
  const [toEndnote, toFootnote] = ['endnote', 'footnote'].map(
    kind => `<w:r><w:${kind}Reference w:id="1"/></w:r>`,
  )
  const notes = (kind: string, content: string) =>
    strToU8(`<w:${kind}s ${NAMESPACES}><w:${kind} w:id="1">${p(content)}</w:${kind}></w:${kind}s>`)
  const openLink = openField('HYPERLINK "https://a.example"')
  // The text leads to the endnote, and only the endnote leads to the footnote. So the notes cannot
  // be collected from the text alone: writing one may bring up another that has to be written as
  // well. The link at the end of the paragraph is left open on purpose.
  const file = wordFile(p(toEndnote + openLink), {
    'word/endnotes.xml': notes('endnote', run('Ebb') + toFootnote),
    'word/footnotes.xml': notes('footnote', run('Flood')),
  })
  // The whole item is compared, so the words of the footnote may not be wrapped in the link that
  // the text left open.
  expect(await wordToHtml(file)).toContain('<li id="footnote-1"><p>Flood</p></li>')
})

// The first name is found just as it is written, with its escape and its "#". The second starts at
// the root of the package because of its slash, and its %20 stands for a blank. The third is
// relative to the folder "word", so ".." leads out of it, to "media/x.png".
it.each([
  ['media/x%20y#1.png', 'word/media/x%20y#1.png'],
  ['/word/media/x%20y.png', 'word/media/x y.png'],
  ['../media/x.png', 'media/x.png'],
])('finds the picture that a file names %s', async (target, path) => {
  const file = unzipSync(wordFile(picture(9, 'descr="a"')))
  // The short tags contain no "</", so the first one found is the end of the list, and the new
  // entry lands in front of it. Its target is an address without a host, on which new URL would
  // throw. It stands there to show that one bad target does not cost the file its picture.
  const relationships = RELATIONSHIPS.replace('media/100%.png', target).replace(
    '</',
    '<Relationship Id="b" Type="hyperlink" Target="http://"/></',
  )
  // Unzipping and spreading is needed here because wordFile would put its own relationships over
  // those of the test. The old picture stays in the package, but no relationship leads to it any
  // more.
  const moved = {
    ...file,
    'word/_rels/document.xml.rels': strToU8(relationships),
    [path]: Uint8Array.of(0),
  }
  expect(await wordToHtml(zipSync(moved))).toContain('src="data:image/png;base64,AA=="')
})

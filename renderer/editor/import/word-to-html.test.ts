/*
 * Runs small Word files, built in memory, through wordToHtml and compares the resulting HTML. The
 * helpers nest as strings: runs go into paragraphs, paragraphs into a body or a table cell, and
 * wordFile zips the body with a fixed set of styles. Mammoth itself does the conversion here,
 * behind a thin adapter, so a change in its output can fail these tests too.
 */
import { strToU8, zipSync } from 'fflate'
import { expect, it, vi } from 'vitest'
import { wordToHtml } from './word-to-html'

// Mammoth's build for Node takes the file under another name than its build for browsers.
vi.mock('mammoth', async original => {
  const { default: mammoth } = await original<{ default: typeof import('mammoth') }>()
  // wordToHtml passes an arrayBuffer, as the browser build expects; the Node build wants a Buffer
  // under the key buffer. The options go through untouched, so the style map stays in force.
  const convertToHtml = ({ arrayBuffer }: { arrayBuffer: ArrayBuffer }, options: object) =>
    mammoth.convertToHtml({ buffer: Buffer.from(arrayBuffer) }, options)
  return { default: { convertToHtml } }
})

const NAMESPACES =
  'xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main" xmlns:v="urn:schemas-microsoft-com:vml" xmlns:o="urn:schemas-microsoft-com:office:office"'
/**
 * The ids differ from the names on purpose of the italics row: the style map asks for the name
 * Emphasis, while the run refers to Hervorhebung.
 */
const STYLES =
  '<w:style w:type="character" w:styleId="Hervorhebung"><w:name w:val="Emphasis"/></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Zitat"><w:name w:val="Quote"/></w:style>' +
  '<w:style w:type="paragraph" w:styleId="Blocktext"><w:name w:val="Block Text"/></w:style>'

/**
 * There are no content types or relationships in the archive, so both parts must keep these usual
 * paths to be found.
 */
const wordFile = (body: string) =>
  zipSync({
    'word/document.xml': strToU8(`<w:document ${NAMESPACES}><w:body>${body}</w:body></w:document>`),
    'word/styles.xml': strToU8(`<w:styles ${NAMESPACES}>${STYLES}</w:styles>`),
  })

/**
 * Text and properties go in as raw XML, so a row must escape & and < itself.
 */
const run = (text: string, properties = '') =>
  `<w:r><w:rPr>${properties}</w:rPr><w:t>${text}</w:t></w:r>`
const p = (content: string, properties = '') => `<w:p><w:pPr>${properties}</w:pPr>${content}</w:p>`
const cell = (content: string) => `<w:tbl><w:tr><w:tc>${content}</w:tc></w:tr></w:tbl>`
/**
 * Belongs in the properties of a paragraph, where it marks the paragraph's end as deleted, not its
 * words.
 */
const DELETED_MARK = '<w:rPr><w:del w:id="1" w:author="Ed"/></w:rPr>'
/**
 * With 'bottom' alone this counts as a scene break; with all four sides it is a box and yields no
 * rule.
 */
const borders = (...sides: string[]) =>
  `<w:pBdr>${sides.map(side => `<w:${side} w:val="single"/>`).join('')}</w:pBdr>`

it.each([
  [
    'a simple field',
    p(`<w:fldSimple w:instr="IF 2 > 1">${run('Tuesday')}</w:fldSimple>`),
    '<p>Tuesday</p>',
  ],
  ['italics by style', p(run('no', '<w:rStyle w:val="Hervorhebung"/>')), '<p><em>no</em></p>'],
  [
    'a border as a scene break',
    p(run('a'), borders('bottom')) + p(run('b')),
    '<p>a</p><hr><p>b</p>',
  ],
  ['a drawn line', p('<w:r><w:pict><v:rect o:hr="t"/></w:pict></w:r>'), '<hr>'],
  ['a scene break of ours', p(run('─'.repeat(50))), '<hr>'],
  ['a box as no scene break', p(run('a'), borders('top', 'left', 'bottom', 'right')), '<p>a</p>'],
  [
    'a drop cap',
    p(run('D'), '<w:framePr w:dropCap="drop"/>') + p(run('rop cap')),
    '<p>Drop cap</p>',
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
    '<p align="center">* * *</p><p align="right">Bristol</p><blockquote><p>Ho</p></blockquote>',
  ],
  [
    'the blank between paragraphs that a tracked deletion joins',
    p(run('We split'), DELETED_MARK) + p(run('paragraphs.')),
    '<p>We split paragraphs.</p>',
  ],
  [
    'a paragraph with a deleted mark apart from the table behind it',
    p(run('Before'), DELETED_MARK) + cell(p(run('inside'), DELETED_MARK)) + p(run('after')),
    '<p>Before</p><table><tr><td><p>inside</p></td></tr></table><p>after</p>',
  ],
])('keeps %s', async (_, body, html) => {
  expect(await wordToHtml(wordFile(body))).toBe(html)
})

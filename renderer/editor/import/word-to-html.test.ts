import { strToU8, zipSync } from 'fflate'
import { expect, it, vi } from 'vitest'
import { wordToHtml } from './word-to-html'

// Mammoth's build for Node takes the file under another name than its build for browsers.
vi.mock('mammoth', async original => {
  const { default: mammoth } = await original<{ default: typeof import('mammoth') }>()
  const convertToHtml = ({ arrayBuffer }: { arrayBuffer: ArrayBuffer }, options: object) =>
    mammoth.convertToHtml({ buffer: Buffer.from(arrayBuffer) }, options)
  return { default: { convertToHtml } }
})

const NAMESPACES =
  'xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main" xmlns:v="urn:schemas-microsoft-com:vml" xmlns:o="urn:schemas-microsoft-com:office:office"'
const EMPHASIS =
  '<w:style w:type="character" w:styleId="Hervorhebung"><w:name w:val="Emphasis"/></w:style>'

const wordFile = (body: string) =>
  zipSync({
    'word/document.xml': strToU8(`<w:document ${NAMESPACES}><w:body>${body}</w:body></w:document>`),
    'word/styles.xml': strToU8(`<w:styles ${NAMESPACES}>${EMPHASIS}</w:styles>`),
  })

const run = (text: string, properties = '') =>
  `<w:r><w:rPr>${properties}</w:rPr><w:t>${text}</w:t></w:r>`
const p = (content: string, properties = '') => `<w:p><w:pPr>${properties}</w:pPr>${content}</w:p>`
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
])('keeps %s', async (_, body, html) => {
  expect(await wordToHtml(wordFile(body))).toBe(html)
})

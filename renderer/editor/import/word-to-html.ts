import { prepareWordXml, RULE_STYLE } from './word-xml'

const MOST_UNPACKED_BYTES = 300 * 1024 * 1024

/** What the converter leaves out unless it is told. */
const STYLE_MAP = [
  'u => u',
  'highlight => mark',
  "p[style-name='Title'] => h1:fresh",
  "r[style-name='Emphasis'] => em",
  "r[style-name='Subtle Emphasis'] => em",
  "r[style-name='Intense Emphasis'] => em",
  `p.${RULE_STYLE} => p.rule:fresh`,
]

const TEXT_PART = /^word\/(document\d*|footnotes|endnotes)\.xml$/

/** The text of a Word file. What reads it is large, and comes with the first such file. */
export async function wordToHtml(bytes: Uint8Array): Promise<string> {
  const [{ default: mammoth }, { buffer }] = await Promise.all([import('mammoth'), repack(bytes)])
  const file = { arrayBuffer: buffer as ArrayBuffer }
  const { value } = await mammoth.convertToHtml(file, { styleMap: STYLE_MAP })
  return value.replaceAll('<p class="rule">-</p>', '<hr>')
}

/**
 * A small file can unpack to more than there is memory, and lie about that. In what this answers, no
 * part is larger than it said.
 */
async function repack(bytes: Uint8Array): Promise<Uint8Array> {
  const { strFromU8, strToU8, unzipSync, zipSync } = await import('fflate')
  let unpacked = 0
  const parts = unzipSync(bytes, {
    filter: ({ originalSize }) => {
      unpacked += originalSize
      if (unpacked > MOST_UNPACKED_BYTES) throw new Error('This Word file is too large to import')
      return true
    },
  })
  for (const [name, part] of Object.entries(parts)) {
    if (!TEXT_PART.test(name)) continue
    const xml = strFromU8(part)
    const prepared = prepareWordXml(xml)
    if (prepared !== xml) parts[name] = strToU8(prepared)
  }
  return zipSync(parts, { level: 0 })
}

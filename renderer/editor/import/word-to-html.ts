const MOST_UNPACKED_BYTES = 300 * 1024 * 1024

/** What the converter leaves out unless it is told. */
const STYLE_MAP = ['u => u', 'highlight => mark', "p[style-name='Title'] => h1:fresh"]

/** The text of a Word file. What reads it is large, and comes with the first such file. */
export async function wordToHtml(bytes: Uint8Array): Promise<string> {
  const [{ default: mammoth }, { buffer }] = await Promise.all([import('mammoth'), repack(bytes)])
  const file = { arrayBuffer: buffer as ArrayBuffer }
  const { value } = await mammoth.convertToHtml(file, { styleMap: STYLE_MAP })
  return value
}

/**
 * A small file can unpack to more than there is memory, and lie about that. In what this answers, no
 * part is larger than it said.
 */
async function repack(bytes: Uint8Array): Promise<Uint8Array> {
  const { unzipSync, zipSync } = await import('fflate')
  let unpacked = 0
  const parts = unzipSync(bytes, {
    filter: ({ originalSize }) => {
      unpacked += originalSize
      if (unpacked > MOST_UNPACKED_BYTES) throw new Error('This Word file is too large to import')
      return true
    },
  })
  return zipSync(parts, { level: 0 })
}

const MOST_UNPACKED_BYTES = 300 * 1024 * 1024

/** The text of a Word file. What reads it is large, and comes with the first such file. */
export async function wordToHtml(file: Blob): Promise<string> {
  const [{ default: mammoth }, arrayBuffer] = await Promise.all([
    import('mammoth'),
    file.arrayBuffer(),
  ])
  await refuseEndlessFile(new Uint8Array(arrayBuffer))
  const { value } = await mammoth.convertToHtml({ arrayBuffer })
  return value
}

/** A small file can unpack to more than there is memory. */
async function refuseEndlessFile(bytes: Uint8Array): Promise<void> {
  const { unzipSync } = await import('fflate')
  let unpacked = 0
  unzipSync(bytes, {
    filter: ({ originalSize }) => {
      unpacked += originalSize
      return false
    },
  })
  if (unpacked > MOST_UNPACKED_BYTES) throw new Error('This Word file is too large to import')
}

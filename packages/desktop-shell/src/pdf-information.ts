export type PdfInformation = {
  readonly title: string
  readonly author: string
  /** The program that the file names as its maker. */
  readonly program: string
}

const TRAILER = /trailer\s*<<(.*\/Info (\d+) 0 R.*)>>\s*startxref\s+(\d+)\s+%%EOF\s*$/s
/** More than the browser writes between the last table of a file and its end. */
const TRAILER_LENGTH = 2_000

/**
 * The browser names itself as the maker of a PDF, and leaves the author out. The format lets a finished
 * file be changed by what is appended: returns the piece that gives it this information instead.
 */
export function informationUpdate(
  pieces: readonly Uint8Array[],
  { title, author, program }: PdfInformation,
): Uint8Array {
  const end = Buffer.concat(pieces.slice(-2)).subarray(-TRAILER_LENGTH).toString('latin1')
  const [, entries, id, lastTable] = TRAILER.exec(end) ?? []
  if (!entries) throw new Error('The printed file has no trailer')
  const length = pieces.reduce((sum, piece) => sum + piece.length, 0)
  const date = `(D:${new Date().toISOString().replace(/\D/g, '').slice(0, 14)}Z)`
  const values = {
    Title: textString(title),
    Author: textString(author),
    Creator: textString(program),
    Producer: textString(program),
    CreationDate: date,
    ModDate: date,
  }
  const dictionary = Object.entries(values).map(([name, value]) => `/${name} ${value}`)
  const object = `${id} 0 obj\n<<${dictionary.join('\n')}>>\nendobj\n`
  const objectAt = length + 1
  return Buffer.from(
    [
      `\n${object}xref`,
      `${id} 1`,
      `${String(objectAt).padStart(10, '0')} 00000 n `,
      `trailer\n<<${entries}\n/Prev ${lastTable}>>`,
      `startxref\n${objectAt + object.length}\n%%EOF\n`,
    ].join('\n'),
  )
}

const textString = (text: string) =>
  `<${Buffer.from(`\ufeff${text}`, 'utf16le').swap16().toString('hex')}>`

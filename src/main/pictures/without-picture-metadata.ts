const JPEG_END = 0xd9
const JPEG_SCAN = 0xda
/** How the application data begins without which a photo would change its colours. */
const KEPT_APPLICATION_DATA = ['JFIF\0', 'ICC_PROFILE\0', 'Adobe']

const PNG_SIGNATURE_LENGTH = 8
/** The length, type and checksum of a chunk. */
const PNG_FRAME_LENGTH = 12
const PNG_METADATA = ['eXIf', 'iTXt', 'tEXt', 'tIME', 'zTXt']

/**
 * The file without what a camera writes into it, such as where a photo was taken. Its pixels stay as
 * they are. Null for a file that is not built as its format says.
 */
export function withoutPictureMetadata(file: Buffer, format: 'jpeg' | 'png'): Buffer | null {
  const pieces = format === 'jpeg' ? jpegPieces(file) : pngPieces(file)
  return pieces && Buffer.concat(pieces)
}

/* Both end with the picture: behind it, cameras keep copies that have metadata of their own. */

function jpegPieces(file: Buffer): Buffer[] | null {
  const pieces = [file.subarray(0, 2)]
  for (let start = 2; start + 2 <= file.length; ) {
    const [first, marker] = [file[start], file[start + 1]!]
    if (first !== 0xff || marker < 0xc0 || marker === 0xff) return null
    if (marker === JPEG_END) return [...pieces, file.subarray(start, start + 2)]
    if (start + 4 > file.length) return null
    const dataEnd = start + 2 + file.readUInt16BE(start + 2)
    const end = marker === JPEG_SCAN ? endOfScan(file, dataEnd) : dataEnd
    if (isJpegPart(marker, file.subarray(start + 4, dataEnd)))
      pieces.push(file.subarray(start, end))
    start = end
  }
  return null
}

function isJpegPart(marker: number, data: Buffer): boolean {
  const isComment = marker === 0xfe
  const isApplicationData = marker >= 0xe0 && marker <= 0xef
  if (!isApplicationData) return !isComment
  return KEPT_APPLICATION_DATA.some(start => data.toString('latin1', 0, start.length) === start)
}

/** Within a scan, 0xff stands before a zero or the number of a restart. */
function endOfScan(file: Buffer, from: number): number {
  for (let at = file.indexOf(0xff, from); at >= 0; at = file.indexOf(0xff, at + 1)) {
    const next = file[at + 1]!
    if (next !== 0 && (next < 0xd0 || next > 0xd7)) return at
  }
  return file.length
}

function pngPieces(file: Buffer): Buffer[] | null {
  const pieces = [file.subarray(0, PNG_SIGNATURE_LENGTH)]
  for (let start = PNG_SIGNATURE_LENGTH; start + PNG_FRAME_LENGTH <= file.length; ) {
    const end = start + PNG_FRAME_LENGTH + file.readUInt32BE(start)
    const type = file.toString('latin1', start + 4, start + 8)
    if (!PNG_METADATA.includes(type)) pieces.push(file.subarray(start, end))
    if (type === 'IEND') return pieces
    start = end
  }
  return null
}

/* Big-endian, as everything in an OpenType file. */

export function int16s(...values: readonly number[]): Uint8Array {
  // `setInt16` writes big-endian unless told otherwise, and keeps the low 16 bits. Unsigned values
  // therefore fit too: 40000 is stored as 0x9C40.
  const view = new DataView(new ArrayBuffer(values.length * 2))
  for (const [index, value] of values.entries()) view.setInt16(index * 2, value)
  return new Uint8Array(view.buffer)
}

export function int32s(...values: readonly number[]): Uint8Array {
  const view = new DataView(new ArrayBuffer(values.length * 4))
  for (const [index, value] of values.entries()) view.setInt32(index * 4, value)
  return new Uint8Array(view.buffer)
}

export function joinBytes(pieces: readonly Uint8Array[]): Uint8Array<ArrayBuffer> {
  const joined = new Uint8Array(pieces.reduce((sum, { length }) => sum + length, 0))
  let end = 0
  for (const piece of pieces) {
    joined.set(piece, end)
    end += piece.length
  }
  return joined
}

/** Filled up to a multiple of four bytes. */
export const padded = (data: Uint8Array) => joinBytes([data, new Uint8Array(-data.length & 3)])

/** A font file of these tables, by their tags. */
export function writeFontFile(tables: Readonly<Record<string, Uint8Array>>) {
  // The records and the data are both built from this order, which the offsets rely on. Capitals
  // sort first, so `OS/2` comes before `cmap`.
  const sorted = Object.entries(tables).toSorted(([a], [b]) => (a < b ? -1 : 1))
  // The exponent of the largest power of two that is not above the number of tables. Ten tables
  // give 3, and the header then holds 128, 3 and 32.
  const power = Math.floor(Math.log2(sorted.length))
  // Data starts behind the 12-byte header and a 16-byte record for each table. Offsets advance by
  // padded lengths, while a record states the unpadded one.
  let offset = 12 + 16 * sorted.length
  const records = sorted.flatMap(([tag, data]) => {
    const record = [new TextEncoder().encode(tag), int32s(checksum(data), offset, data.length)]
    offset += padded(data).length
    return record
  })
  return joinBytes([
    int32s(0x10000),
    int16s(sorted.length, 16 << power, power, 16 * sorted.length - (16 << power)),
    ...records,
    ...sorted.map(([, data]) => padded(data)),
  ])
}

/**
 * Adds the data up as 32-bit words, where `| 0` wraps an overflow. Without the padding, `getInt32`
 * would throw on a last word that is cut short.
 */
function checksum(data: Uint8Array): number {
  const view = new DataView(padded(data).buffer)
  let sum = 0
  for (let at = 0; at < view.byteLength; at += 4) sum = (sum + view.getInt32(at)) | 0
  return sum
}

import binding from 'zstd-napi/binding.js'

const ZSTD_LEVEL = 3

/** Receives the output piece by piece; a piece is only valid during the call. */
type Sink = (piece: Buffer) => void

export class DecompressionLimitError extends Error {
  constructor(cap: number) {
    super(`Decompressed output exceeded limit of ${cap} bytes`)
  }
}

/** Compresses the chunks as one frame. */
export function compressChunks(chunks: Iterable<Uint8Array>, write: Sink): void {
  const context = new binding.CCtx()
  context.setParameter(binding.CParameter.compressionLevel, ZSTD_LEVEL)
  const output = Buffer.allocUnsafe(binding.cStreamOutSize())
  const step = (input: Uint8Array, directive: binding.EndDirective) => {
    const [remaining, produced, consumed] = context.compressStream2(output, input, directive)
    write(output.subarray(0, produced))
    return { remaining, rest: input.subarray(consumed) }
  }
  for (let chunk of chunks) {
    while (chunk.length > 0) chunk = step(chunk, binding.EndDirective.continue).rest
  }
  while (step(new Uint8Array(), binding.EndDirective.end).remaining > 0);
}

/**
 * Stops as soon as the output passes the cap. The library's own stream expands a whole input chunk
 * before anyone can count it, and its `decompress` trusts the size in the frame header.
 */
export function decompressChunks(chunks: Iterable<Uint8Array>, cap: number, write: Sink): void {
  const context = new binding.DCtx()
  const output = Buffer.allocUnsafe(binding.dStreamOutSize())
  let total = 0
  let isInsideFrame = true
  for (let chunk of chunks) {
    let hasMoreOutput = false
    while (chunk.length > 0 || hasMoreOutput) {
      const [hint, produced, consumed] = context.decompressStream(output, chunk)
      total += produced
      if (total > cap) throw new DecompressionLimitError(cap)
      write(output.subarray(0, produced))
      chunk = chunk.subarray(consumed)
      isInsideFrame = hint !== 0
      hasMoreOutput = isInsideFrame && produced === output.length
    }
  }
  if (isInsideFrame) throw new Error('Zstandard data ends inside a frame')
}

export const compressZstd = (bytes: Uint8Array) => collect(write => compressChunks([bytes], write))

export const decompressZstd = (bytes: Uint8Array, cap: number) =>
  collect(write => decompressChunks([bytes], cap, write))

function collect(produce: (write: Sink) => void): Buffer {
  const pieces: Buffer[] = []
  produce(piece => pieces.push(Buffer.from(piece)))
  return Buffer.concat(pieces)
}

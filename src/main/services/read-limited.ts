/** Streams a response body. Throws `tooLarge` as soon as it declares or delivers more than `maxBytes`. */
export async function* limitedChunks(
  response: Response,
  maxBytes: number,
  tooLarge: string,
): AsyncGenerator<Uint8Array> {
  if (Number(response.headers.get('content-length')) > maxBytes) {
    await response.body?.cancel()
    throw new Error(tooLarge)
  }
  let received = 0
  for await (const chunk of response.body ?? []) {
    received += chunk.length
    if (received > maxBytes) throw new Error(tooLarge)
    yield chunk
  }
}

export async function readLimited(
  response: Response,
  maxBytes: number,
  tooLarge: string,
): Promise<Buffer> {
  const chunks: Uint8Array[] = []
  for await (const chunk of limitedChunks(response, maxBytes, tooLarge)) chunks.push(chunk)
  return Buffer.concat(chunks)
}

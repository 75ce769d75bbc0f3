import { readDataUrl } from '@pages/foundation/kit/read-data-url'
import { translate } from '@pages/foundation/texts/translate'
import { imageProtocolName } from '@shared/images/built-in-images'
import { bytesOfBase64 } from '@shared/utils/base64'
import { messageOf } from '@shared/utils/message-of'

const FETCH_TIMEOUT_MS = 30_000

/** Stops an export at one image. `source` is its address in the text. */
export class ImageFailure extends Error {
  constructor(
    cause: unknown,
    readonly source: string,
  ) {
    super(messageOf(cause), { cause })
  }
}

/** Makes something of an image; a failure says which image it was. */
export async function withImage<Made>(source: string, make: () => Promise<Made>): Promise<Made> {
  try {
    return await make()
  } catch (error) {
    throw new ImageFailure(error, source)
  }
}

export const isWebAddress = (url: string) => /^https?:/i.test(url)

/** An image or font as a data URL, so that an export can carry it. */
export async function readPublicationAsset(url: string): Promise<string> {
  if (url.startsWith('data:')) return url
  if (url.startsWith(`${imageProtocolName}://`))
    return window.api.readPublicationImageAsDataUrl(url)
  const response = await fetch(url, { signal: AbortSignal.timeout(FETCH_TIMEOUT_MS) }).catch(
    () => null,
  )
  if (!response?.ok) throw new Error('Could not load an asset required by the export.')
  return readDataUrl(await response.blob())
}

/** Like `readPublicationAsset`; for a picture on the web the error tells the writer what to do. */
export async function readImageFor(format: string, source: string): Promise<string> {
  try {
    return await readPublicationAsset(source)
  } catch (cause) {
    throw isWebAddress(source) ? externalImageError(format, source) : cause
  }
}

export const externalImageError = (format: string, source: string) =>
  new Error(translate('manuscript.export.externalImage', { format, source }))

/** Replaces the `src` of every image by its data. Each is read once, one after the other. */
export async function inlineImages(
  container: ParentNode,
  read: (source: string) => Promise<string>,
): Promise<void> {
  const known = new Map<string, string>()
  for (const image of container.querySelectorAll('img')) {
    const source = image.getAttribute('src') ?? ''
    if (!known.has(source)) known.set(source, await withImage(source, () => read(source)))
    image.setAttribute('src', known.get(source)!)
  }
}

export function bytesOfDataUrl(dataUrl: string): Uint8Array {
  const start = dataUrl.indexOf(',') + 1
  const data = dataUrl.slice(start)
  if (!dataUrl.slice(0, start).endsWith(';base64,'))
    return new TextEncoder().encode(decodeURIComponent(data))
  return bytesOfBase64(data)
}

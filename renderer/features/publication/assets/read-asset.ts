import { readDataUrl } from '@pages/foundation/kit/pictures/read-data-url'
import { bytesOfBase64 } from '@shared/utils/base64'
import { isPreparedPicture, isStoredPicture } from './stored-pictures'

const FETCH_TIMEOUT_MS = 30_000

/** An image or font as a data URL, so that an export can carry it. */
export async function readPublicationAsset(url: string): Promise<string> {
  if (isPreparedPicture(url)) {
    const picture = window.api.readPublicationImageAsDataUrl(url)
    // the browser may know a format that we don't
    return isStoredPicture(url) ? picture : picture.catch(() => url)
  }
  if (url.startsWith('data:')) return url
  const response = await fetch(url, { signal: AbortSignal.timeout(FETCH_TIMEOUT_MS) }).catch(
    () => null,
  )
  if (!response?.ok) throw new Error('Could not load an asset required by the export.')
  return readDataUrl(await response.blob())
}

export function bytesOfDataUrl(dataUrl: string): Uint8Array {
  const start = dataUrl.indexOf(',') + 1
  const data = dataUrl.slice(start)
  if (!dataUrl.slice(0, start).endsWith(';base64,'))
    return new TextEncoder().encode(decodeURIComponent(data))
  return bytesOfBase64(data)
}

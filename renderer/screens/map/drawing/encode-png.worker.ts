/*
 * Draws a received bitmap onto a canvas of its size and turns that into a PNG data URL, PNG being
 * what `convertToBlob` yields by default.
 */
import { readDataUrl } from '@pages/foundation/kit/pictures/read-data-url'
import { createContext } from './canvases'

async function encode(image: ImageBitmap): Promise<string> {
  const context = createContext(image, true)
  context.drawImage(image, 0, 0)
  return readDataUrl(await context.canvas.convertToBlob())
}

/** Posts the data URL, or the error. */
self.onmessage = async ({ data }: MessageEvent<ImageBitmap>) =>
  self.postMessage(await encode(data).catch(error => new Error(String(error))))

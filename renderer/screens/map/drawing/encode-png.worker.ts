import { createContext } from './canvases'
import type { PngRequest } from './encode-png'

async function encode({ tiles, asMask, ...size }: PngRequest): Promise<string> {
  const context = createContext(size, true)
  for (const { x, y, image } of tiles) context.drawImage(image, x, y)
  if (asMask) {
    context.globalCompositeOperation = 'source-in'
    context.fillStyle = '#ffffff'
    context.fillRect(0, 0, size.width, size.height)
  }
  const blob = await context.canvas.convertToBlob()
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })
}

/** Answers with the data URL, or with the error. */
self.onmessage = async ({ data }: MessageEvent<PngRequest>) =>
  self.postMessage(await encode(data).catch(error => new Error(String(error))))

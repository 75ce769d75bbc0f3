import { createContext } from './canvases'

async function encode(image: ImageBitmap): Promise<string> {
  const context = createContext(image, true)
  context.drawImage(image, 0, 0)
  const blob = await context.canvas.convertToBlob()
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })
}

/** Answers with the data URL, or with the error. */
self.onmessage = async ({ data }: MessageEvent<ImageBitmap>) =>
  self.postMessage(await encode(data).catch(error => new Error(String(error))))

/** Returns a PNG data URL. In a worker, which takes the bitmap over: a large map takes seconds. */
export function encodePng(image: ImageBitmap): Promise<string> {
  const worker = new Worker(new URL('./encode-png.worker.ts', import.meta.url), { type: 'module' })
  return new Promise<string>((resolve, reject) => {
    worker.onmessage = ({ data }) => (typeof data === 'string' ? resolve(data) : reject(data))
    worker.onerror = () => reject(new Error('The picture could not be encoded'))
    worker.postMessage(image, { transfer: [image] })
  }).finally(() => worker.terminate())
}

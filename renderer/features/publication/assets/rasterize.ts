import { loadImage } from '../pagination/load-resources'

/** Any image that the browser can show, as a PNG data URL. */
export async function rasterizeImageToPng(source: string, scale = 1): Promise<string> {
  const image = await loadImage(source)
  const canvas = document.createElement('canvas')
  canvas.width = image.naturalWidth * scale
  canvas.height = image.naturalHeight * scale
  const context = canvas.getContext('2d')
  if (!context) throw new Error('Could not prepare an image for the export.')
  context.drawImage(image, 0, 0, canvas.width, canvas.height)
  return canvas.toDataURL('image/png')
}

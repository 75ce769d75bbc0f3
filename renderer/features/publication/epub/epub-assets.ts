import { buildFontFaceCss } from '@pages/foundation/fonts/font-face-css'
import { imageProtocol } from '@shared/images/built-in-images'
import type { CustomFont } from '@shared/typography/custom-fonts'
import { rasterizeImageToPng } from '../assets/rasterize'
import { bytesOfDataUrl } from '../assets/read-asset'
import type { PackageItem } from './epub-documents'
import type { EpubSection } from './epub-sections'

/** Packages each image of the sections once, and points their `img` elements to the files. */
export async function packageImages(sections: readonly EpubSection[]): Promise<PackageItem[]> {
  const items = new Map<string, PackageItem>()
  for (const image of sections.flatMap(({ content }) => [...content.querySelectorAll('img')])) {
    const source = image.getAttribute('src') ?? ''
    if (!items.has(source)) items.set(source, await packageImage(`image-${items.size + 1}`, source))
    image.setAttribute('src', `../${items.get(source)!.href}`)
  }
  return [...items.values()]
}

async function packageImage(id: string, source: string): Promise<PackageItem> {
  const { type, bytes } = await readImage(source)
  const extension = type === 'image/jpeg' ? 'jpg' : type.slice('image/'.length)
  return { id, href: `images/${id}.${extension}`, mediaType: type, contents: bytes }
}

async function readImage(source: string) {
  if (source.startsWith(imageProtocol)) return window.api.readEpubImage(source)
  return { type: 'image/png', bytes: bytesOfDataUrl(await rasterizeImageToPng(source)) }
}

/** Faces whose files could not be read are left out. */
export function packageFonts(fonts: readonly CustomFont[]) {
  const faces = fonts.flatMap(({ faces }) => faces).filter(({ dataUrl }) => dataUrl)
  const items = faces.map(({ format, dataUrl }, index): PackageItem => {
    const id = `font-${index + 1}`
    return {
      id,
      href: `fonts/${id}.${format}`,
      mediaType: `font/${format}`,
      contents: bytesOfDataUrl(dataUrl!),
    }
  })
  return {
    items,
    css: buildFontFaceCss(fonts, face => face.dataUrl && `../${items[faces.indexOf(face)]!.href}`),
  }
}

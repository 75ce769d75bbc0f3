import { buildFontFaceCss } from '@pages/foundation/fonts/font-face-css'
import { readDataUrl } from '@pages/foundation/kit/pictures/read-data-url'
import { imageProtocol } from '@shared/images/built-in-images'
import type { CustomFont, CustomFontFace } from '@shared/typography/custom-fonts'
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
export async function packageFonts(customFonts: readonly CustomFont[]) {
  const fonts = await Promise.all(
    customFonts.map(async font => ({
      ...font,
      // as it is, a font still shows the book
      faces: (
        await Promise.all(font.faces.map(face => toStaticFaces(face).catch(() => face)))
      ).flat(),
    })),
  )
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

/** Many readers show a variable font only in the weight that its file begins with, often a hairline. */
async function toStaticFaces(face: CustomFontFace): Promise<CustomFontFace[]> {
  if (!face.maxWeight || !face.dataUrl) return [face]
  const { canBeMadeAnew, makeStaticFont } = await import('../assets/static-font')
  const file = bytesOfDataUrl(face.dataUrl)
  if (!canBeMadeAnew(file)) return [face]
  return Promise.all(
    [400, 700].map(async weight => {
      const font = new Blob([makeStaticFont(file, weight, `${face.id}-${weight}`)])
      const dataUrl = await readDataUrl(font)
      return { ...face, weight, maxWeight: undefined, format: 'ttf', dataUrl } as const
    }),
  )
}

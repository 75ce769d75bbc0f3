import { buildFontFaceCss } from '@pages/foundation/fonts/font-face-css'
import { translate } from '@pages/foundation/texts/translate'
import { imageProtocolName } from '@shared/images/built-in-images'
import type { CustomFont } from '@shared/typography/custom-fonts'
import { rasterizeImageToPng } from '../assets/rasterize'
import {
  bytesOfDataUrl,
  externalImageError,
  isWebAddress,
  readPublicationAsset,
  withImage,
} from '../assets/read-asset'
import type { ProjectImage } from '../model/export-model'
import type { PackageItem } from './epub-documents'
import type { EpubSection } from './epub-sections'

const IMAGE_EXTENSIONS = new Map([
  ['image/jpeg', 'jpg'],
  ['image/png', 'png'],
  ['image/gif', 'gif'],
  ['image/svg+xml', 'svg'],
])

/** Packages each image of the sections once, and points their `img` elements to the files. */
export async function packageImages(
  sections: readonly EpubSection[],
  projectImages: readonly ProjectImage[],
): Promise<PackageItem[]> {
  const items = new Map<string, PackageItem>()
  for (const image of sections.flatMap(({ content }) => [...content.querySelectorAll('img')])) {
    const source = image.getAttribute('src') ?? ''
    if (!items.has(source)) {
      const id = `image-${items.size + 1}`
      items.set(source, await withImage(source, () => packageImage(id, source, projectImages)))
    }
    image.setAttribute('src', `../${items.get(source)!.href}`)
  }
  return [...items.values()]
}

async function packageImage(
  id: string,
  source: string,
  projectImages: readonly ProjectImage[],
): Promise<PackageItem> {
  const { mediaType, contents } = await readImage(source, projectImages)
  const extension = IMAGE_EXTENSIONS.get(mediaType)
  if (!extension) throw new Error(`Unsupported EPUB image type: ${mediaType || 'unknown'}`)
  return { id, href: `images/${id}.${extension}`, mediaType, contents }
}

/** The gallery's own file where reading systems know its type; a pasted image or a WebP is converted. */
async function readImage(source: string, projectImages: readonly ProjectImage[]) {
  if (isWebAddress(source)) throw externalImageError('EPUB', source)
  const stored = projectImages.find(({ url }) => url === source)
  if (stored?.mime_type && IMAGE_EXTENSIONS.has(stored.mime_type)) {
    return { mediaType: stored.mime_type, contents: await window.api.readImageData(stored.id) }
  }
  const isReadable = source.startsWith('data:') || source.startsWith(imageProtocolName)
  const dataUrl = isReadable ? await readPublicationAsset(source).catch(() => null) : null
  if (!dataUrl) throw new Error(translate('manuscript.export.missingImage', { source }))
  const known = IMAGE_EXTENSIONS.has(mediaTypeOf(dataUrl))
    ? dataUrl
    : await rasterizeImageToPng(dataUrl)
  return { mediaType: mediaTypeOf(known), contents: bytesOfDataUrl(known) }
}

const mediaTypeOf = (dataUrl: string) => /^data:([^;,]*)/.exec(dataUrl)?.[1]?.toLowerCase() ?? ''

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

/*
 * Gets fonts, divider drawings and the natural sizes of images ready before text is measured. A
 * single font, drawing or image that fails does not reject its loader. Image sizes stay in a map
 * shared by all calls, and loadImage settles once its image has loaded or failed.
 */
import { isSvg } from '@pages/editor/nodes/image/image-size'
import { loadDrawing } from '@pages/foundation/icons/icon-drawings'
import { quoteFontFamilies } from '@shared/typography/font-names'
import type { DocumentAssets } from '../model/document-assets'
import type { ImageSize } from './page-records'

/** Cached, since a stored image never changes at its URL. */
const knownImageSizes = new Map<string, ImageSize>()

/** Loads the files of these families that hold the characters, upright and italic. */
export async function loadFonts(
  families: readonly string[],
  weights: readonly number[],
  characters: string,
): Promise<void> {
  // The browser loads only faces that are already declared, so the style sheet has to come first.
  await import('@pages/foundation/styles/writing-fonts.css')
  const probes = families.flatMap(family =>
    weights.flatMap(weight =>
      ['', 'italic '].map(slant => `${slant}${weight} 100px ${quoteFontFamilies(family)}`),
    ),
  )
  // Weights may repeat, hence the set. The leading "a" requests a face even when there are no
  // characters.
  await Promise.allSettled(
    [...new Set(probes)].map(async probe => document.fonts.load(probe, `a${characters}`)),
  )
}

export const loadDividerMarks = ({ dividerMarks }: DocumentAssets) =>
  Promise.allSettled(dividerMarks.map(loadDrawing))

/** Images that cannot be loaded are left out. */
export async function loadImageSizes(
  sources: readonly string[],
): Promise<ReadonlyMap<string, ImageSize>> {
  const unknown = sources.filter(source => !knownImageSizes.has(source) && !isSvg(source))
  await Promise.allSettled(
    unknown.map(async source => {
      const { naturalWidth: width, naturalHeight: height } = await loadImage(source)
      if (width > 0 && height > 0) knownImageSizes.set(source, { width, height })
    }),
  )
  // Follows the order of the sources, not of loading, since the key in paginate.ts lists these
  // entries in order.
  return new Map(
    sources.flatMap(source =>
      knownImageSizes.has(source) ? [[source, knownImageSizes.get(source)!]] : [],
    ),
  )
}

export const loadImage = (source: string) =>
  new Promise<HTMLImageElement>((resolve, reject) => {
    const image = new Image()
    image.onload = () => resolve(image)
    image.onerror = () => reject(new Error('Could not load an image required by the export.'))
    image.src = source
  })

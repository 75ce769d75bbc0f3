/*
 * Turns the images, decorations and dividers of a document into pictures for a Word file. The two
 * resolvers compute a drawing's URL from its attributes, and the preparation step uses them too,
 * so a URL resolved again later finds its picture in the map. Images are keyed by their source as
 * it stands in the document.
 */
import { svgDataUrl } from '@pages/foundation/icons/svg-data-url'
import { resolveDecorationGeometry } from '@pages/foundation/ornaments/decoration-catalog'
import { DIVIDER_EXPORT_SIZE } from '@pages/foundation/ornaments/divider-markup'
import type { RichContentAttributes, RichContentNode } from '@shared/content/rich-content'
import type { DocxPicture } from '@shared/docx/options'
import { rasterizeImageToPng } from '../assets/rasterize'
import { bytesOfDataUrl, readPublicationAsset } from '../assets/read-asset'
import { dividerMarkupOf } from '../html/drawings-html'
import { collectDocumentAssets, descendantsOf } from '../model/document-assets'
import { loadDividerMarks, loadImage } from '../pagination/load-resources'

/** Drawings are rasterized larger than they are shown, so that they print sharp. */
const DRAWING_RASTER_SCALE = 3

/* A drawing's key is its own data URL, so equal drawings share one picture. */

export function resolveDocxDecoration(attributes: RichContentAttributes) {
  const geometry = resolveDecorationGeometry(attributes)
  return geometry && { ...geometry, url: svgDataUrl(geometry.entry.svg) }
}

export function resolveDocxDivider(attributes: RichContentAttributes) {
  const markup = dividerMarkupOf(attributes, '')
  return markup
    ? {
        url: svgDataUrl(markup),
        aspectRatio: DIVIDER_EXPORT_SIZE.width / DIVIDER_EXPORT_SIZE.height,
      }
    : undefined
}

/** Every picture that the document needs, by its key. */
export async function prepareDocxImages(
  document: RichContentNode,
): Promise<ReadonlyMap<string, DocxPicture>> {
  const assets = collectDocumentAssets(document)
  // Awaited before the loop below, which builds the markup of the dividers.
  await loadDividerMarks(assets)
  const pictures = new Map<string, DocxPicture>()
  for (const source of assets.imageSources)
    pictures.set(source, await toPicture(await readPublicationAsset(source), 1))
  for (const { type, attrs = {} } of descendantsOf(document)) {
    // Other node types give undefined or false here and are skipped below, as are drawings that
    // don't resolve.
    const url =
      type === 'decoration'
        ? resolveDocxDecoration(attrs)?.url
        : type === 'horizontalRule' && resolveDocxDivider(attrs)?.url
    if (url && !pictures.has(url)) pictures.set(url, await toPicture(url, DRAWING_RASTER_SCALE))
  }
  return pictures
}

async function toPicture(dataUrl: string, scale: number): Promise<DocxPicture> {
  // PNG and JPEG data passes through unchanged; other formats, such as the SVG of the drawings,
  // are redrawn as PNG.
  const data = /^data:image\/(?:png|jpeg);base64,/.test(dataUrl)
    ? dataUrl
    : await rasterizeImageToPng(dataUrl, scale)
  // The size is read after any rasterizing, so it is that of the stored bytes and not of the
  // source drawing.
  const { naturalWidth, naturalHeight } = await loadImage(data)
  return { data: bytesOfDataUrl(data), width: naturalWidth, height: naturalHeight }
}

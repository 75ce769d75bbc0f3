import type { Shell } from '@desktop-shell'
import { dialogTexts } from '@main/language-packs/interface-texts'
import { PNG_DATA_URL_PREFIX } from '@main/pictures/publication-images'
import { toFileNameWithExtension } from '@shared/storage/file-name'
import { clamp } from '@shared/utils/clamp'
import { saveWithDialog } from './save-dialog'

const SVG_DATA_URL_PREFIX = 'data:image/svg+xml;base64,'
const MAX_GRAPH_EXPORT_DIMENSION = 6000
const SVG_DENSITY = 216
/** At this density sharp draws one pixel for each unit of an SVG. */
const SVG_UNIT_DENSITY = 72

type PngTitle = 'saveConceptGraph' | 'saveMap' | 'saveShareSnippet'
type PngRequest = { readonly dataUrl: string; readonly defaultFileName?: string }
type SvgRequest = PngRequest & { readonly width?: number; readonly height?: number }

export const createPngSaver =
  (shell: Shell, title: PngTitle, fallbackStem: string) =>
  async ({ dataUrl, defaultFileName }: PngRequest) => {
    const png = decode(dataUrl, PNG_DATA_URL_PREFIX, 'Invalid PNG data')
    return saveWithDialog(shell, pngTarget(title, defaultFileName, fallbackStem), () => png)
  }

export async function saveGraphSvgAsPng(shell: Shell, request: SvgRequest) {
  const svg = decode(request.dataUrl, SVG_DATA_URL_PREFIX, 'Invalid SVG data')
  const target = pngTarget('saveConceptGraph', request.defaultFileName, 'concept-graph')
  return saveWithDialog(shell, target, () =>
    rasterize(svg, toSide(request.width), toSide(request.height)),
  )
}

/** The density is lowered for a large drawing, whose raster would pass sharp's pixel limit. */
async function rasterize(svg: Buffer, width?: number, height?: number): Promise<Buffer> {
  const { default: sharp } = await import('sharp')
  const drawn = await sharp(svg, { limitInputPixels: false }).metadata()
  const largest =
    (SVG_UNIT_DENSITY * MAX_GRAPH_EXPORT_DIMENSION) / Math.max(drawn.width, drawn.height)
  const raster = sharp(svg, { density: clamp(largest, 1, SVG_DENSITY) })
  return (width && height ? raster.resize(width, height, { fit: 'fill' }) : raster).png().toBuffer()
}

const toSide = (length?: number) =>
  length !== undefined && Number.isFinite(length)
    ? clamp(Math.round(length), 1, MAX_GRAPH_EXPORT_DIMENSION)
    : undefined

function decode(dataUrl: string, prefix: string, refusal: string): Buffer {
  if (!dataUrl.startsWith(prefix)) throw new Error(refusal)
  return Buffer.from(dataUrl.slice(prefix.length), 'base64')
}

const pngTarget = (title: PngTitle, name: string | undefined, fallbackStem: string) => ({
  title: dialogTexts()[title],
  fileName: toFileNameWithExtension(name, fallbackStem, '.png'),
  filters: [{ name: dialogTexts().fileKinds.png, extensions: ['png'] }],
})

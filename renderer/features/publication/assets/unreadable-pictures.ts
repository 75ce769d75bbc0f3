import { isSvg } from '@pages/editor/nodes/image/image-size'
import type { RichContentNode } from '@shared/content/rich-content'
import type { ExportFormat } from '../export-formats'
import { loadImage } from '../pagination/load-resources'
import { isStoredPicture } from './stored-pictures'

/*
 * A picture may be deleted, be on the web, or have a format that only other programs know. It does not stop
 * an export: it is left out, and the writer is told.
 */

export async function findUnreadablePictures(
  format: ExportFormat,
  sources: readonly string[],
): Promise<ReadonlySet<string>> {
  const stored = sources.filter(isStoredPicture)
  const unreadable = new Set(stored.length > 0 ? await window.api.findUnreadableImages(stored) : [])
  for (const source of sources) {
    if (isStoredPicture(source) || (isReadInBrowser(format) && !source.startsWith('data:')))
      continue
    if (isSvg(source)) unreadable.add(source)
    else await loadImage(source).catch(() => unreadable.add(source))
  }
  return unreadable
}

/** The reader's browser may be able to load an address that we can't. */
const isReadInBrowser = (format: ExportFormat) => format === 'Html' || format === 'Markdown'

export const withoutPictures = (
  blocks: readonly RichContentNode[],
  sources: ReadonlySet<string>,
): RichContentNode[] =>
  blocks.flatMap(block => {
    if (block.type === 'image' && sources.has(String(block.attrs?.src))) return []
    return block.content ? { ...block, content: withoutPictures(block.content, sources) } : block
  })

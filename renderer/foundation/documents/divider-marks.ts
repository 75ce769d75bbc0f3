import { resolveDividerOrnament } from '@shared/content/divider'
import { attributesOf, childrenOf, isLooseNode } from '@shared/content/rich-content'
import { loadDrawing } from '../icons/icon-drawings'

/** The ornaments on the dividers of a document, each once. */
export function collectDividerMarks(document: unknown): string[] {
  return [...new Set(marksIn(document))]
}

/** Settles when a document's dividers can be drawn whole. One that can't be loaded holds nothing up. */
export async function preloadDividerMarks(document: unknown): Promise<void> {
  await Promise.allSettled(collectDividerMarks(document).map(loadDrawing))
}

function marksIn(node: unknown): string[] {
  if (!isLooseNode(node)) return []
  const ornament = node.type === 'horizontalRule' && resolveDividerOrnament(attributesOf(node))
  const mark = ornament ? ornament.mark : null
  return [...(mark ? [mark] : []), ...childrenOf(node).flatMap(marksIn)]
}

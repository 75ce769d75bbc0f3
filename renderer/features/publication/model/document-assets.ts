/*
 * Gathers the fonts, characters, pictures and divider marks that a document names. Each top-level
 * block is read once and remembered, and the results are then merged without duplicates, so a
 * second pass over a mostly unchanged document is cheap.
 */
import { resolveDividerOrnament } from '@shared/content/divider'
import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import type { RichContentNode } from '@shared/content/rich-content'
import type { ManuscriptExportModel } from './export-model'

/** What has to be loaded before a document can be measured or exported, without duplicates. */
export type DocumentAssets = {
  readonly fontFamilies: readonly string[]
  /** Those beyond ASCII: they decide which files of a font are needed. */
  readonly characters: readonly string[]
  readonly imageSources: readonly string[]
  readonly dividerMarks: readonly string[]
}

/**
 * Keyed by the block object: a block edited in place would keep its old assets, so an edit has to
 * make a new one.
 */
const assetsOfBlocks = new WeakMap<RichContentNode, DocumentAssets>()

export function collectDocumentAssets(document: RichContentNode): DocumentAssets {
  const blocks = (document.content ?? []).map(block => {
    const assets = assetsOfBlocks.get(block) ?? readAssets(block)
    assetsOfBlocks.set(block, assets)
    return assets
  })
  // Blocks are free of duplicates one by one, but two blocks may share a font, so the merged list
  // is reduced again. The first occurrence sets the order.
  const all = (name: keyof DocumentAssets) => distinct(blocks.flatMap(assets => assets[name]))
  return {
    fontFamilies: all('fontFamilies'),
    characters: all('characters'),
    imageSources: all('imageSources'),
    dividerMarks: all('dividerMarks'),
  }
}

/** Every font list that a manuscript names. */
export const fontFamiliesOf = ({ format: { style }, document }: ManuscriptExportModel) => [
  style.fontFamily,
  style.titleFontFamily,
  ...collectDocumentAssets(document).fontFamilies,
]

/** The node and all below it, in document order. */
export const descendantsOf = (node: RichContentNode): RichContentNode[] => [
  node,
  ...(node.content ?? []).flatMap(descendantsOf),
]

function readAssets(block: RichContentNode): DocumentAssets {
  const nodes = descendantsOf(block)
  // A mention keeps its words in its attributes, not in `text`. Nodes with neither give undefined,
  // which `join` turns into nothing.
  const text = nodes
    .map(node => (node.type === 'entityMention' ? getEntityMentionLabel(node.attrs) : node.text))
    .join('')
  // Nodes that lack a font, picture or mark give undefined or false, which `distinct` drops. The
  // `u` flag on the pattern keeps a character beyond 16 bits, such as an emoji, in one piece.
  return {
    fontFamilies: distinct(
      nodes.flatMap(node => [node, ...(node.marks ?? [])]).map(({ attrs }) => attrs?.fontFamily),
    ),
    characters: distinct(text.match(/\P{ASCII}/gu) ?? []),
    imageSources: distinct(nodes.map(({ type, attrs }) => type === 'image' && attrs?.src)),
    dividerMarks: distinct(
      nodes.map(
        ({ type, attrs }) => type === 'horizontalRule' && resolveDividerOrnament(attrs)?.mark,
      ),
    ),
  }
}

const distinct = (values: readonly unknown[]) =>
  [...new Set(values)].filter((value): value is string => typeof value === 'string' && value !== '')

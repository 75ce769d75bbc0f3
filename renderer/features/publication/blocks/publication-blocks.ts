import { resolveDecorationGeometry } from '@pages/foundation/ornaments/decoration-catalog'
import type { RichContentAttributes, RichContentNode } from '@shared/content/rich-content'
import { isAutomaticManuscriptEmptySpaceEntryId } from '@shared/manuscript/vocabulary'
import { collectInlineRuns, type InlineRun } from './inline-runs'

type Block<Kind extends string, Fields = unknown> = Fields & {
  readonly kind: Kind
  readonly node: RichContentNode
  readonly attributes: RichContentAttributes
  readonly entryId?: string
  readonly sectionId?: number
}

export type TextBlock = Block<
  'paragraph' | 'heading' | 'code',
  {
    readonly runs: readonly InlineRun[]
    /** The title of the book, of a part or of a segment, or any heading of level 1. */
    readonly isTitle: boolean
    /** Of a row of the contents. */
    readonly tocTargetEntryId?: string
  }
>

/** A list, quotation, disclosure or table: the browser lays it out. */
export type StructureBlock = Block<'structure'>
export type ImageBlock = Block<'image'>
export type RuleBlock = Block<'rule'>
export type DecorationBlock = Block<
  'decoration',
  NonNullable<ReturnType<typeof resolveDecorationGeometry>>
>
export type SceneBreakBlock = Block<
  'sceneBreak',
  { readonly height: number; readonly pageBreak: boolean; readonly automaticPageBreak: boolean }
>

export type PublicationBlock =
  TextBlock | StructureBlock | ImageBlock | RuleBlock | DecorationBlock | SceneBreakBlock

const blocksByNode = new WeakMap<RichContentNode, PublicationBlock | null>()

/** One block for each top-level node; the same object for the same node. */
export function buildPublicationBlocks({ content = [] }: RichContentNode): PublicationBlock[] {
  return content.flatMap(node => {
    if (!blocksByNode.has(node)) blocksByNode.set(node, toPublicationBlock(node))
    return blocksByNode.get(node) ?? []
  })
}

export const isTextBlock = (block: PublicationBlock): block is TextBlock => 'runs' in block

export function toPublicationBlock(node: RichContentNode): PublicationBlock | null {
  const attributes = node.attrs ?? {}
  const { manuscriptEntryId, manuscriptEntryKind: entryKind, manuscriptSectionId } = attributes
  const base = {
    node,
    attributes,
    entryId: toText(manuscriptEntryId),
    sectionId: Number(manuscriptSectionId) || undefined,
  }
  switch (node.type) {
    case 'heading':
    case 'entityHeading': {
      const isTitle =
        Number(attributes.level ?? 1) === 1 ||
        entryKind === 'title' ||
        entryKind === 'segment-title'
      return { ...base, kind: 'heading', runs: collectInlineRuns(node), isTitle }
    }
    case 'paragraph':
    case 'detailsSummary': {
      const separator = readSeparator(attributes)
      if (separator) return { ...base, kind: 'sceneBreak', ...separator }
      const tocTargetEntryId =
        entryKind === 'toc' ? toText(attributes.manuscriptTocTargetEntryId) : undefined
      return {
        ...base,
        kind: 'paragraph',
        runs: collectInlineRuns(node),
        isTitle: false,
        tocTargetEntryId,
      }
    }
    case 'codeBlock':
      return { ...base, kind: 'code', runs: collectInlineRuns(node), isTitle: false }
    case 'image':
      return { ...base, kind: 'image' }
    case 'horizontalRule':
      return { ...base, kind: 'rule' }
    case 'decoration': {
      const geometry = resolveDecorationGeometry(attributes)
      return geometry ? { ...base, kind: 'decoration', ...geometry } : null
    }
    default:
      return node.content?.length ? { ...base, kind: 'structure' } : null
  }
}

function readSeparator(attributes: RichContentAttributes) {
  const height = Math.max(0, Number(attributes.manuscriptSeparatorGapPx) || 0)
  const pageBreak = attributes.manuscriptSeparatorPageBreak === true
  const automaticPageBreak =
    pageBreak && isAutomaticManuscriptEmptySpaceEntryId(attributes.manuscriptEntryId)
  return pageBreak || height > 0 ? { height, pageBreak, automaticPageBreak } : null
}

const toText = (id: unknown) => (id === undefined || id === null ? undefined : String(id))

import { type Editor, Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import type { EditorState } from '@tiptap/pm/state'
import { setOnBlocks } from '../blocks/block-attributes'
import { blockAroundSelection, type PlacedNode, selectedBlocks } from '../blocks/selected-blocks'

/** Absent values are those of the editor's appearance. */
export type BlockSpacing = {
  /** A multiple of the font size. */
  readonly lineHeight: number | null
  /** The space above and below, in em. */
  readonly paragraphDensity: number | null
  /** In em. */
  readonly letterSpacing: number | null
}

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    blockSpacing: {
      /** Changes only the values given; null clears one. */
      setBlockSpacing: (spacing: Partial<BlockSpacing>) => ReturnType
    }
  }
}

const limits: Readonly<Record<keyof BlockSpacing, readonly [number, number]>> = {
  lineHeight: [0.5, 5],
  paragraphDensity: [0, 10],
  letterSpacing: [-0.5, 2],
}

const names = Object.keys(limits) as (keyof BlockSpacing)[]

export const BlockSpacingCommands = Extension.create({
  name: 'blockSpacing',

  addCommands() {
    return {
      setBlockSpacing:
        spacing =>
        ({ tr, state, dispatch }) => {
          const blocks = spacedBlocks(state)
          if (blocks.length === 0) return false
          if (!dispatch) return true
          const values = Object.entries(spacing).map(
            ([name, value]) => [name, normalize(name as keyof BlockSpacing, value)] as const,
          )
          setOnBlocks(tr, blocks, Object.fromEntries(values))
          tr.scrollIntoView()
          return true
        },
    }
  },
})

/** What all blocks of the selection share; null where they differ. */
export function getBlockSpacing({ state }: Pick<Editor, 'state'>): BlockSpacing {
  const blocks = spacedBlocks(state)
  const shared = (name: keyof BlockSpacing) => {
    const [first = null, ...others] = blocks.map(({ node }) => normalize(name, node.attrs[name]))
    return others.every(value => value === first) ? first : null
  }
  return Object.fromEntries(names.map(name => [name, shared(name)])) as BlockSpacing
}

function spacedBlocks(state: EditorState): PlacedNode[] {
  const blocks = selectedBlocks(state, { isWanted: isSpaced })
  if (blocks.length > 0) return blocks
  const around = blockAroundSelection(state, isSpaced)
  return around ? [around] : []
}

const isSpaced = ({ type }: Node) => ['paragraph', 'heading', 'entityHeading'].includes(type.name)

/** A value beyond what can be read counts as none. */
function normalize(name: keyof BlockSpacing, value: unknown): number | null {
  const [least, most] = limits[name]
  return typeof value === 'number' && value >= least && value <= most ? value : null
}

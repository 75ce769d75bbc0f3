/*
 * Jumps in two steps, because a card inside a closed folder is not in the layout. `seek` opens the
 * folders and notes the key; after that render, `showSought` finds the card in the new layout and
 * reveals it.
 */
import { type Dispatch, type SetStateAction, useEffect, useEffectEvent, useState } from 'react'
import type { Box } from '../../graphs/box'
import { boxOf } from '../layout/graph-cards'
import type { SegmentGraphLayout } from '../layout/layout-segment-graph'
import { type FolderNode, findMatches, type GraphSearch, treeKey } from '../layout/outline-tree'

type Graph = {
  readonly root: FolderNode
  readonly layout: SegmentGraphLayout
  readonly setCollapsed: Dispatch<SetStateAction<ReadonlySet<string>>>
  readonly reveal: (box: Box) => void
}

/** Brings the card that is searched for into view, and opens the folders around it. */
export function useSearchJump(search: GraphSearch, graph: Graph): void {
  const [sought, setSought] = useState<{ readonly key: string }>()
  const seek = useEffectEvent(({ text, step }: GraphSearch) => {
    const matches = findMatches(graph.root, text)
    // The step wraps around: step 5 of 3 matches takes index 2. Without matches the index is NaN,
    // so nothing happens.
    const path = matches[step % matches.length]?.map(treeKey)
    if (!path) return
    const around = path.slice(0, -1)
    graph.setCollapsed(keys => new Set([...keys].filter(key => !around.includes(key))))
    // A new object each time, so that seeking the same card again still runs the effect.
    setSought({ key: path.at(-1)! })
  })
  useEffect(() => seek(search), [search])
  // once the folders around it are open
  const showSought = useEffectEvent((key: string) => {
    const card = [...graph.layout.cards.values()].find(
      card => card.kind === 'tree' && treeKey(card.node) === key,
    )
    if (card) graph.reveal(boxOf(card))
  })
  useEffect(() => void (sought && showSought(sought.key)), [sought])
}

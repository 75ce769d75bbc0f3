/*
 * Draws the outline of a project or folder as a canvas of cards. `SegmentGraph` waits for the
 * stored positions before it mounts `Graph`, which holds the folds, the tool and the background
 * preview. The layout is derived from the folder tree, the folds, the expanded notes and the
 * stored positions, and the viewport, search, gestures and drawing all work from that one layout.
 * A drop goes the other way: it turns the shift of a drag into positions and saves them.
 */
import {
  useClearNodePositions,
  useNodePositions,
  useSaveNodePositions,
} from '@pages/foundation/data/folders/segment-graph'
import { backgroundImageStyle } from '@pages/foundation/kit/background/background-image-style'
import type { BackgroundSetting } from '@pages/foundation/kit/background/background-setting'
import { RouteSkeleton } from '@pages/foundation/kit/loading/route-skeleton'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { positionKey, type SegmentGraphView } from '@shared/planning/node-positions'
import { useAtomValue } from 'jotai'
import { useMemo, useState } from 'react'
import { expandedNotesAtom } from '../notes/expanded-notes'
import { GraphDialogs } from './dialogs/graph-dialogs'
import { type GraphActions, GraphContext, type GraphDialog } from './graph-context'
import { canStorePosition, type StoredPositions } from './layout/graph-cards'
import { layoutSegmentGraph } from './layout/layout-segment-graph'
import { collapsibleKeys, type FolderNode, type GraphSearch, treeKey } from './layout/outline-tree'
import { type CanvasTool, SegmentGraphToolbar } from './segment-graph-toolbar'
import { GraphDrawing } from './view/graph-drawing'
import { type CardShift, shifted, useCardGestures } from './view/use-card-gestures'
import { useGraphViewport } from './view/use-graph-viewport'
import { useSearchJump } from './view/use-search-jump'

import './segment-graph.css'

type SegmentGraphProps = {
  /** Folder 0 is the outline of the whole project. */
  readonly root: FolderNode
  readonly projectId: number
  /**
   * Each new object makes the view jump again, even with the same text and step, so it must keep
   * its identity between renders.
   */
  readonly search: GraphSearch
  readonly appearance: BackgroundSetting
  readonly onAppearanceChange: (change: Partial<BackgroundSetting>) => Promise<unknown>
}

/** The outline of a project or folder as a tree of cards that the writer can arrange. */
export function SegmentGraph(props: SegmentGraphProps) {
  const { t } = useTranslation()
  // Folder 0 has no id of its own in the stored view: a root id of 0 becomes null, while 7 stays
  // 7.
  const view = { projectId: props.projectId, graphRootFolderId: props.root.id || null }
  const { data: stored, error, refetch } = useNodePositions(view)
  // Stored data goes before an error, so a failed refetch leaves a graph that is already open in
  // place. The key, such as `3:0`, mounts a new graph for another project or folder, so folds,
  // selection and zoom are not carried over.
  if (stored) {
    return (
      <Graph key={`${props.projectId}:${props.root.id}`} {...props} view={view} stored={stored} />
    )
  }
  // Without the stored positions, the cards would seem to have been moved.
  if (error) return <LoadFailure error={error} text={t('outline.error')} onRetry={refetch} />
  return <RouteSkeleton layout="outline" showTopBar={false} />
}

type GraphProps = SegmentGraphProps & {
  readonly view: SegmentGraphView
  readonly stored: StoredPositions
}

function Graph({ root, projectId, view, stored, ...props }: GraphProps) {
  const { t } = useTranslation()
  const [tool, setTool] = useState<CanvasTool>('select')
  // Background changes that are shown but not yet saved; they are laid over the saved appearance.
  const [preview, setPreview] = useState<Partial<BackgroundSetting>>({})
  const expandedNotes = useAtomValue(expandedNotesAtom)
  const { actions, collapsed, setCollapsed, dialog, newNoteId } = useGraphState(projectId, () =>
    foldedAtFirst(root, { collapsed: new Set(), expandedNotes, stored: new Map() }),
  )
  // The shift of a running drag is no input here, so moving a card does not compute a new layout
  // until its position is stored.
  const layout = useMemo(
    () => layoutSegmentGraph(root, { collapsed, expandedNotes, stored }),
    [root, collapsed, expandedNotes, stored],
  )
  // `isPanning` is also true while Space is held, so it can differ from the chosen tool. `camera`
  // keeps the remaining functions: `pointOf`, `reveal`, `reset` and `fit`.
  const { viewport, drawing, visible, isPanning, ...camera } = useGraphViewport(
    layout,
    tool === 'hand',
  )
  useSearchJump(props.search, { root, layout, setCollapsed, reveal: camera.reveal })
  const savePositions = useSaveNodePositions(view)
  const { mutateAsync: clearPositions } = useClearNodePositions(view)

  /** Stores only the moved cards: the others keep following the order of the book. */
  const onDrop = (shift: CardShift) => {
    // The selection may still hold keys of cards that were folded away since. Going through the
    // layout leaves them out.
    const moved = [...layout.cards.values()].filter(({ key }) => shift.keys.has(key))
    const positions = moved.map(card => {
      // The position saved is where the card was dropped: a card at 100, 40 with a shift of 30,
      // -10 is stored at 130, 30.
      const { nodeType, nodeId, nodeKey, x, y } = shifted(card, shift)
      return { nodeType, nodeId, nodeKey, x, y }
    })
    // The lookup relies on each position belonging to a card of this layout, as those in
    // `positions` do.
    const save = () =>
      savePositions(positions, each => canStorePosition(layout.cards.get(positionKey(each))!))
    void attempt(save, t('segmentGraph.saveFailed'))
  }
  const gestures = useCardGestures({ cards: layout.cards, pointOf: camera.pointOf, onDrop })

  const appearance = { ...props.appearance, ...preview }
  // The preview goes only after the save has been awaited; cleared earlier, the old background
  // would show while the save runs.
  const commitAppearance = async (change: Partial<BackgroundSetting>) => {
    await attempt(() => props.onAppearanceChange(change))
    setPreview({})
  }
  // While panning, the viewport has no `onPointerDown`, so a press on a card starts no drag or
  // marquee. `visible` is null until the viewport has been measured, hence the empty first render.
  // The dialogs stand beside the canvas, not in it, so their events do not bubble to its handlers.
  return (
    <GraphContext value={actions}>
      <div className="segment-graph">
        <div className="absolute inset-0 bg-no-repeat" style={backgroundImageStyle(appearance)} />
        <div
          ref={viewport}
          role="application"
          aria-label={t('common.outline')}
          className="graph-viewport"
          data-tool={isPanning ? 'hand' : 'select'}
          onPointerDown={isPanning ? undefined : gestures.onPointerDown}
          onContextMenu={event => event.target === event.currentTarget && event.preventDefault()}
          {...gestures.clickGuard}
        >
          <div ref={drawing} className="absolute origin-top-left">
            {visible && (
              <GraphDrawing
                {...{ layout, visible, collapsed, newNoteId }}
                shift={gestures.shift}
                marquee={gestures.marquee}
                selection={gestures.selection}
                searchQuery={props.search.text}
                onReveal={camera.reveal}
              />
            )}
          </div>
        </div>
        <SegmentGraphToolbar
          tool={tool}
          onToolChange={setTool}
          onFit={camera.fit}
          onReset={camera.reset}
          onAutoArrange={() => attempt(clearPositions, t('segmentGraph.autoArrangeFailed'))}
          onExpandAll={() => setCollapsed(new Set())}
          onCollapseAll={() => setCollapsed(new Set(collapsibleKeys(root)))}
          projectId={projectId}
          appearance={appearance}
          onPreviewChange={setPreview}
          onCommit={commitAppearance}
        />
      </div>
      {dialog && <GraphDialogs dialog={dialog} />}
    </GraphContext>
  )
}

/**
 * Which folders are closed at first. With all of them open, a long book is so wide that most of its parts are out of
 * view, and images take the room of chapters. Moving a card changes nothing in this, or it would lie among other
 * chapters.
 */
function foldedAtFirst(
  root: FolderNode,
  options: Parameters<typeof layoutSegmentGraph>[1],
): ReadonlySet<string> {
  const cards = [...layoutSegmentGraph(root, options).cards.values()]
  // Only folders directly under the root count. They are compared by identity, so the layout must
  // keep the node objects of the tree.
  const parts = cards.filter(
    card =>
      card.kind === 'tree' && card.node.type === 'folder' && root.children.includes(card.node),
  )
  // The first card is the reference. In a window 1200 wide, a part 399 to its side is in view and
  // one at 400 is not. Without parts this is true, and the first card is not read.
  const areInView = parts.every(({ x }) => Math.abs(x - cards[0]!.x) < window.innerWidth / 3)
  const isPlain = cards.every(card => card.kind !== 'image')
  return new Set(areInView && isPlain ? [] : collapsibleKeys(root))
}

/**
 * `fold` is handed to `useState` uncalled, so it decides only the first state: notes expanded
 * later do not fold the graph again. `actions` changes only with the project, so folding a card
 * does not renew the context value.
 */
function useGraphState(projectId: number, fold: () => ReadonlySet<string>) {
  const [collapsed, setCollapsed] = useState(fold)
  const [dialog, openDialog] = useState<GraphDialog | null>(null)
  const [newNoteId, focusNote] = useState<number | null>(null)
  const actions = useMemo((): GraphActions => {
    const change = (key: string, mayCollapse: boolean) =>
      setCollapsed(keys => {
        const next = new Set(keys)
        // `delete` tells whether the key was there. Toggling opens a closed folder and closes an
        // open one; expanding a folder that is already open leaves the keys as they were.
        return !next.delete(key) && mayCollapse ? next.add(key) : next
      })
    return {
      projectId,
      toggle: node => change(treeKey(node), true),
      expand: node => change(treeKey(node), false),
      openDialog,
      focusNote,
    }
  }, [projectId])
  return { actions, collapsed, setCollapsed, dialog, newNoteId }
}

/*
 * Holds the interactive state of the graph and connects its parts. The sources and the hiding
 * choices go into one memoized graph, which the drawing, the hover rows and the detail panel all
 * read. Those parts report back by node id, and the ids are looked up in the current graph on each
 * render. Hidden threads, hidden sources, hover and selection live here, while the switch for
 * threads as a whole belongs to the caller.
 */
import { useSurface } from '@pages/foundation/concepts/concept-style'
import { Button } from '@pages/foundation/kit/button'
import { Switch } from '@pages/foundation/kit/fields/switch'
import { useElementSize } from '@pages/foundation/kit/watch/use-element-size'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type DocumentOwner, documentKey } from '@shared/documents/document-owner'
import { useMemo, useRef, useState } from 'react'
import type { EntityLook } from '../entity-look'
import { buildGraph, type GraphSources } from './build-graph'
import { ConnectionDetailPanel } from './connection-detail-panel'
import { GraphDrawing } from './graph-drawing'
import { HoverRows } from './hover-rows'
import { sourcesOf, type ThreadSource, ThreadSourcesMenu } from './thread-sources'
import './connections-graph.css'

type Props = GraphSources & {
  /** Needed for the conversations of a dialogue thread. */
  readonly projectId?: number
  /**
   * Controlled by the caller and true by default. Without the change callback below, the whole row
   * with the switch and the thread filters is left out.
   */
  readonly showsThreads?: boolean
  readonly onShowThreadsChange?: (isShown: boolean) => void
  /** Starts a relationship from the centre, to these entities or to none yet. */
  readonly onConnect?: (targets: readonly DocumentOwner[]) => void
}

/** An entity at the centre of what it is connected to. Give it a key for each centre. */
export function ConnectionsGraph({
  relationships,
  types,
  mentions,
  showsThreads = true,
  onShowThreadsChange,
  onConnect,
  ...props
}: Props) {
  const { t } = useTranslation()
  const surface = useSurface('secondary-sidebar')
  // The drawing waits until a width above 0 has been measured, since its layout is computed from
  // the size.
  const [size, sizeRef] = useElementSize()
  const frame = useRef<HTMLDivElement>(null)
  const [hoveredId, setHoveredId] = useState<string | null>(null)
  const [selectedId, setSelectedId] = useState<string | null>(null)
  // Filled with node ids but compared with document keys in the filter below, so the graph's node
  // ids must keep that same form.
  const [hiddenIds, setHiddenIds] = useState<readonly string[]>([])
  const [hiddenSources, setHiddenSources] = useState<readonly ThreadSource[]>([])
  const center = useStableLook(props.center)
  // A mention passes while threads are shown, it isn't hidden itself, and at least one of its
  // sources is visible: with two sources and one of them hidden, it stays. The memo matters
  // because a new graph object restarts the simulation, which mere hovering or selecting must not
  // do.
  const graph = useMemo(
    () =>
      buildGraph(
        { center, relationships, types, mentions },
        mention =>
          showsThreads &&
          !hiddenIds.includes(documentKey(mention.entity)) &&
          !sourcesOf(mention).every(source => hiddenSources.includes(source)),
      ),
    [center, relationships, types, mentions, showsThreads, hiddenIds, hiddenSources],
  )
  // Looking up ids instead of storing nodes avoids stale nodes after a rebuild. When a selected
  // thread is hidden, its node is no longer found and the panel goes away; the id is kept, so the
  // thread is selected again once it is restored.
  const [hovered, selected] = [hoveredId, selectedId].map(id =>
    graph.nodes.find(node => node.id === id),
  )
  const closeDetails = () => {
    // the focused button is removed with the details, so focus the node
    frame.current?.querySelector<SVGElement>('.graph-node[aria-pressed="true"]')?.focus()
    // Comes after the focus call, which finds the node by its pressed state and so depends on the
    // selection still being in place.
    setSelectedId(null)
  }
  return (
    <div ref={frame} className="mt-2">
      <div
        ref={sizeRef}
        className="connections-graph"
        onPointerOver={({ currentTarget, clientY }) => {
          // Marks whether the pointer entered an element in the lower half: with a top of 100 and
          // a height of 300, a pointer at 260 sets the attribute. It is written straight to the
          // element, so no render is needed.
          const { top, height } = currentTarget.getBoundingClientRect()
          currentTarget.toggleAttribute('data-pointer-low', clientY > top + height / 2)
        }}
      >
        {size && size.width > 0 && (
          <GraphDrawing
            {...size}
            {...{ graph, surface, hovered, selected }}
            onHover={setHoveredId}
            onSelect={setSelectedId}
            onAdd={onConnect && (() => onConnect([]))}
          />
        )}
        {hovered && hovered.orbit !== 'center' && (
          <HoverRows graph={graph} node={hovered} center={center} surface={surface} />
        )}
      </div>
      {onShowThreadsChange && mentions.length > 0 && (
        <div className="flex h-7 items-center justify-between text-xs text-muted-foreground">
          {/* biome-ignore lint/a11y/noLabelWithoutControl: the switch renders its input */}
          <label className="flex items-center gap-2">
            <Switch
              size="sm"
              checked={showsThreads}
              onCheckedChange={isOn => onShowThreadsChange(isOn)}
            />
            {t('relationships.graph.threads')}
          </label>
          {showsThreads && (
            <div className="flex items-center">
              {hiddenIds.length > 0 && (
                <Button variant="ghost" size="xs" onClick={() => setHiddenIds([])}>
                  {t('relationships.graph.restoreThreads')}
                </Button>
              )}
              <ThreadSourcesMenu
                mentions={mentions}
                hidden={hiddenSources}
                onChange={setHiddenSources}
              />
            </div>
          )}
        </div>
      )}
      {selected && (
        <ConnectionDetailPanel
          key={selected.id}
          graph={graph}
          node={selected}
          projectId={props.projectId}
          center={center}
          surface={surface}
          onConnect={onConnect && (() => onConnect([selected.entity]))}
          onHideThread={() => setHiddenIds([...hiddenIds, selected.id])}
          onClose={closeDetails}
        />
      )}
    </div>
  )
}

/** Keeps the same object: the caller creates a new one with each save, which must not restart the layout. */
function useStableLook(look: EntityLook | null): EntityLook | null {
  // Looks with equal content give the same string, so the memo returns the earlier object. The
  // result is a parsed copy, in which fields that are undefined are missing; null survives the
  // round trip as null.
  const json = JSON.stringify(look)
  return useMemo(() => JSON.parse(json), [json])
}

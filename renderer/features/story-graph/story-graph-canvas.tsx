/*
 * Connects pointer, wheel and keyboard to a `GraphStage`, which does the drawing on the canvas.
 * React holds only the hovered and the selected key; the node in focus is derived from them and
 * passed to the stage and the caption. Presses on a node belong to dragging and selecting, and
 * presses on empty ground to panning. The stage lives in a ref supplied by the parent, and is
 * created in a layout effect so that it exists before the effects that use it.
 */
import { useReducedMotion } from '@pages/foundation/kit/watch/use-media-query'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import type { GraphSettings } from '@shared/planning/graph-preferences'
import {
  type KeyboardEvent,
  type PointerEvent,
  type RefObject,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import type { Point, Size } from '../graphs/box'
import { useZoom } from '../graphs/use-zoom'
import { useGraphColors } from './drawing/graph-colors'
import { GraphStage, MIN_SCALE } from './drawing/graph-stage'
import { FocusCaption } from './focus-caption'
import type { ShownStory, StoryGraphNode } from './model/story-graph-model'

type CanvasProps = {
  readonly story: ShownStory
  readonly settings: GraphSettings
  /** Filled by this component. */
  readonly stage: RefObject<GraphStage | null>
}

/** A press that moves less than this many pixels is a click. */
const CLICK_DISTANCE = 4

const STEPS: Readonly<Record<string, number>> = {
  ArrowRight: 1,
  ArrowDown: 1,
  ArrowLeft: -1,
  ArrowUp: -1,
}

/**
 * Relative to the canvas. The handlers pass the native event, since React's own has no `offsetX`.
 */
const pointOf = ({ offsetX, offsetY }: MouseEvent): Point => ({ x: offsetX, y: offsetY })

/** Hovering lights a node and its neighbours, a click keeps them lit, a double click opens the node. */
export function StoryGraphCanvas({ story, settings, stage }: CanvasProps) {
  const { t } = useTranslation()
  const goTo = useGoTo()
  const canvas = useRef<HTMLCanvasElement>(null)
  // A ref, so that moves cause no render. It outlives the release, because the click that follows
  // still has to know whether it was a drag.
  const press = useRef<{ readonly key: string; readonly at: Point; isDrag?: boolean }>(null)
  const [hoveredKey, setHoveredKey] = useState<string>()
  const [selectedKey, setSelectedKey] = useState<string>()
  const nodeOf = (key?: string) => (key ? story.nodes.find(node => node.key === key) : undefined)
  // The selection wins over hovering. If a filter removes the selected node, the lookup fails and
  // hovering takes over again.
  const focus = nodeOf(selectedKey) ?? nodeOf(hoveredKey)
  const nodeAt = (event: MouseEvent) => stage.current?.nodeAt(pointOf(event))

  useStage(canvas, { story, settings, stage }, event => {
    // The page around the graph scrolls, so the wheel only zooms once the graph has the focus.
    if (event.type === 'wheel') return event.ctrlKey || document.activeElement === canvas.current
    // Presses on a node are refused, or the graph would pan while the node is dragged.
    return event.button === 0 && !nodeAt(event)
  })
  // Depends on the key, so a rebuilt node object with the same key doesn't set the focus again.
  useEffect(() => stage.current?.setFocus(focus?.key), [stage, focus?.key])

  const open = (node?: StoryGraphNode) => node && goTo(entityPath(node.entityType, node.id))
  const onPointerDown = ({ nativeEvent, currentTarget, pointerId, button }: PointerEvent) => {
    canvas.current?.focus({ preventScroll: true })
    const node = button === 0 ? nodeAt(nativeEvent) : undefined
    press.current = node ? { key: node.key, at: pointOf(nativeEvent) } : null
    // Keeps the moves coming when the pointer leaves the canvas; losing the capture is what
    // releases the dragged node.
    if (node) currentTarget.setPointerCapture(pointerId)
  }
  const onPointerMove = ({ nativeEvent, buttons }: PointerEvent) => {
    if (buttons === 0) return setHoveredKey(nodeAt(nativeEvent)?.key)
    if (!press.current) return
    const { key, at } = press.current
    const to = pointOf(nativeEvent)
    // Once set, it stays set, so dragging a node back to its start isn't a click. An offset of (3,
    // 2) is about 3.6 pixels and still a click; (3, 3) is about 4.2 and a drag.
    press.current.isDrag ||= Math.hypot(to.x - at.x, to.y - at.y) >= CLICK_DISTANCE
    if (press.current.isDrag) stage.current?.drag(key, to)
  }
  const onClick = () => {
    const { key, isDrag } = press.current ?? {}
    // On empty ground `key` is undefined, which clears the selection, as does a click on the
    // selected node.
    if (!isDrag) setSelectedKey(key === selectedKey ? undefined : key)
  }
  const onKeyDown = (event: KeyboardEvent) => {
    const step = STEPS[event.key]
    if (event.key === 'Escape') setSelectedKey(undefined)
    if (event.key === 'Enter') {
      // the opened text has the focus before this key's default action, which would insert a line break there
      event.preventDefault()
      void open(focus)
    }
    if (!step) return
    event.preventDefault()
    const at = story.nodes.findIndex(({ key }) => key === selectedKey)
    // With nothing selected `at` is -1, and either direction gives index 0. Going forward wraps:
    // in five nodes, (4 + 1) % 5 is 0. Going back stops at the first node. An empty story gives
    // undefined.
    setSelectedKey(story.nodes.at((Math.max(at, -step) + step) % story.nodes.length)?.key)
  }
  return (
    <>
      {/* biome-ignore lint/a11y/noInteractiveElementToNoninteractiveRole: it takes the arrow keys */}
      <canvas
        ref={canvas}
        role="application"
        tabIndex={0}
        aria-label={t('common.storyGraph')}
        aria-description={t('graph.keys')}
        className={`size-full touch-none rounded-lg -outline-offset-2 ${hoveredKey ? 'cursor-pointer' : 'cursor-grab'}`}
        onPointerDown={onPointerDown}
        onPointerMove={onPointerMove}
        onLostPointerCapture={() => stage.current?.release()}
        onPointerLeave={() => setHoveredKey(undefined)}
        onClick={onClick}
        onDoubleClick={({ nativeEvent }) => open(nodeAt(nativeEvent))}
        onKeyDown={onKeyDown}
      />
      <FocusCaption node={focus} links={story.links} />
    </>
  )
}

/** Creates the canvas's stage, and updates it when the story, the theme or the size changes. */
function useStage(
  canvas: RefObject<HTMLCanvasElement | null>,
  { story, settings, stage }: CanvasProps,
  filter: (event: MouseEvent) => boolean,
): void {
  const [view, setView] = useState<Size>()
  const colors = useGraphColors()
  // The hook stands first because `&&` would skip it whenever `animate` is off, and hooks must run
  // on every render.
  const isAnimated = !useReducedMotion() && settings.animate
  const setZoom = useZoom(canvas, {
    minScale: MIN_SCALE,
    maxScale: 4,
    filter,
    onZoom: (transform, isByWriter) => stage.current?.zoomed(transform, isByWriter),
  })
  useLayoutEffect(() => {
    const element = canvas.current
    if (!element) return
    const own = new GraphStage(element, setZoom)
    stage.current = own
    const observer = new ResizeObserver(() =>
      setView({ width: element.clientWidth, height: element.clientHeight }),
    )
    observer.observe(element)
    // Stops the stage that this run created, through `own` and not through the shared ref.
    return () => {
      observer.disconnect()
      own.stop()
    }
  }, [canvas, stage, setZoom])
  useEffect(() => {
    // The size is unknown until the observer first reports, so nothing is shown before that.
    if (view) stage.current?.show({ story, settings, colors, view, isAnimated })
  }, [stage, story, settings, colors, view, isAnimated])
}

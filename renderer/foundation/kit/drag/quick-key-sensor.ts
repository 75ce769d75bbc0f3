import {
  KeyboardSensor,
  type KeyboardSensorOptions,
  type SensorContext,
  type SensorInstance,
  type SensorProps,
} from '@dnd-kit/core'

type Point = { readonly x: number; readonly y: number }

const DROP_CODES = ['Space', 'Enter', 'Tab']

/**
 * A keyboard sensor that handles each key before the next one. dnd-kit's own attaches its listener a moment after the
 * item was lifted, and scrolls smoothly: quick keys were lost, or measured rows that were still moving.
 * @workaround @dnd-kit/core 6.3.1
 */
export class QuickKeySensor implements SensorInstance {
  static readonly activators = KeyboardSensor.activators
  readonly autoScrollEnabled = false
  private readonly listeners = new AbortController()
  private start: Point | undefined

  constructor(private readonly props: SensorProps<KeyboardSensorOptions>) {
    const { signal } = this.listeners
    const cancel = () => this.end(props.onCancel)
    props.activeNode.node.current?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
    props.onStart({ x: 0, y: 0 })
    document.addEventListener('keydown', event => this.answer(event), { signal })
    // Before the focus moves: dnd-kit would move it back to the item.
    const early = { signal, capture: true }
    document.addEventListener('pointerdown', cancel, early)
    document.addEventListener('keydown', event => isMeantElsewhere(event) && cancel(), early)
    document.addEventListener('visibilitychange', cancel, { signal })
    window.addEventListener('resize', cancel, { signal })
  }

  private answer(event: KeyboardEvent): void {
    // the event that lifted the item is still bubbling to the document
    if (event === this.props.event) return
    const { onEnd, onCancel } = this.props
    const isDropped = DROP_CODES.includes(event.code)
    if (!isDropped && event.code !== 'Escape') {
      this.move(event)
      return
    }
    event.preventDefault()
    this.end(isDropped ? onEnd : onCancel)
  }

  private move(event: KeyboardEvent): void {
    const { active, options, onMove } = this.props
    const context = this.props.context.current
    const { collisionRect } = context
    if (!collisionRect) return
    const currentCoordinates = { x: collisionRect.left, y: collisionRect.top }
    this.start ??= currentCoordinates
    const next = options.coordinateGetter?.(event, { active, context, currentCoordinates })
    if (!next) return
    event.preventDefault()
    const scrolled = scrollToShow(next, context)
    onMove({ x: next.x - scrolled.x - this.start.x, y: next.y - scrolled.y - this.start.y })
  }

  private end(report: () => void): void {
    this.listeners.abort()
    report()
  }
}

/** A letter or a shortcut ends the drag: from then on, Space and the arrow keys are for typing. */
const isMeantElsewhere = ({ key, ctrlKey, metaKey, altKey }: KeyboardEvent) =>
  key !== ' ' && (key.length === 1 || ctrlKey || metaKey || altKey)

/** Scrolls without animation until an item at `place` is in view. Returns the distance. */
function scrollToShow(place: Point, { collisionRect, scrollableAncestors }: SensorContext): Point {
  const { width = 0, height = 0 } = collisionRect ?? {}
  let [x, y] = [0, 0]
  for (const area of scrollableAncestors) {
    const { left, top, right, bottom } = area.getBoundingClientRect()
    const { scrollLeft, scrollTop } = area
    area.scrollBy({
      left: distanceBeyond(place.x - x, width, left, right),
      top: distanceBeyond(place.y - y, height, top, bottom),
      behavior: 'instant',
    })
    x += area.scrollLeft - scrollLeft
    y += area.scrollTop - scrollTop
  }
  return { x, y }
}

function distanceBeyond(at: number, size: number, start: number, end: number): number {
  if (at < start) return at - start
  return Math.max(0, Math.min(at + size - end, at - start))
}

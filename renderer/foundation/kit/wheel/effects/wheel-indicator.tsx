/*
 * Draws the marker at the center of the wheel and keeps its size, color and wobble in step with
 * the motion. React renders the element and its fixed styles; each model frame then passes through
 * the morph, whose result is written to style variables. Measured content sizes feed the morph and
 * redraw the current frame when they change, and a separate subscription plays the wobble when the
 * wheel comes to rest.
 */
import { clamp } from '@shared/utils/clamp'
import { type CSSProperties, useEffect, useEffectEvent, useRef, useState } from 'react'
import type { WheelFrame, WheelModel } from '../list-model'
import type { ListShape } from '../list-shape'
import { animateVariable } from './animate-variable'
import { createIndicatorMorph, type MorphSettings } from './indicator-morph'
import { useContentSizes } from './use-content-sizes'

export type IndicatorOptions<Item> = Pick<MorphSettings, 'morph' | 'catchRows' | 'overshoot'> & {
  readonly shape?: 'rounded' | 'pill' | 'lines' | 'underline' | 'brackets' | 'dot' | 'needle'
  /** This and the next four are for the rounded and pill shapes. */
  readonly material?: 'solid' | 'glass' | 'outline' | 'gradient-border'
  readonly background?: string
  readonly radius?: number
  readonly shadow?: boolean | string
  readonly border?: string
  readonly color?: string | ((item: Item) => string)
  /** "content": as wide as the centered item plus the padding, within the bounds. */
  readonly fit?: 'content'
  /**
   * Needs `fit` as well, since that is what turns on the measuring.
   */
  readonly fitHeight?: boolean
  readonly paddingX?: number
  readonly paddingY?: number
  /**
   * Both bounds apply to the width with its padding included.
   */
  readonly minWidth?: number
  readonly maxWidth?: number
  /** The strength of the wobble when a fast spin stops; true is 0.5. */
  readonly impact?: boolean | number
}

type IndicatorProps<Item> = {
  readonly model: WheelModel
  readonly list: ListShape<Item>
  readonly root: HTMLElement | null
  readonly options: IndicatorOptions<Item>
  readonly isCalm: boolean
}

const WOBBLE_MS = 280
/**
 * Looked up by the option as a string; a string that is not a key here is used as the shadow
 * itself.
 */
const SHADOWS: Record<string, string> = {
  true: '0 2px 8px var(--shade-2)',
  inset: 'inset 0 1px 3px var(--shade-2)',
}

/** Marks the center of a wheel. Its shapes and materials are in wheel.css. */
export function WheelIndicator<Item>(props: IndicatorProps<Item>) {
  const { shape = 'rounded', material = 'solid' } = props.options
  const isBand = shape === 'rounded' || shape === 'pill'
  const element = useDetentIndicator(props)
  // An impact of 0 keeps the hook from subscribing at all.
  useImpact(props.model, element, isBand && !props.isCalm ? props.options.impact : 0)
  return (
    <div
      ref={element}
      className="detent-indicator"
      data-shape={shape}
      data-material={isBand ? material : undefined}
      style={indicatorStyle(props.options)}
    />
  )
}

function indicatorStyle<Item>({
  color,
  background,
  radius,
  shadow,
  border,
}: IndicatorOptions<Item>) {
  const itemTint = 'color-mix(in oklab, var(--indicator-color) 14%, transparent)'
  // With a color function, the color comes from the variable that `apply` writes, and
  // `--detent-fg` stands in until then.
  return {
    color: typeof color === 'function' ? 'var(--indicator-color, var(--detent-fg))' : color,
    '--indicator-fill': background ?? (typeof color === 'function' ? itemTint : undefined),
    '--indicator-shadow': shadow ? (SHADOWS[String(shadow)] ?? shadow) : undefined,
    borderRadius: radius,
    border,
  } as CSSProperties
}

function useDetentIndicator<Item>({ model, list, root, options }: IndicatorProps<Item>) {
  const element = useRef<HTMLDivElement>(null)
  const lastUpdate = useRef<number | null>(null)
  // The morph remembers the last size and color, so each indicator keeps one of its own across
  // renders.
  const [morph] = useState(createIndicatorMorph)
  // The callback redraws the current frame, because a wheel at rest sends no new one when a size
  // arrives.
  const sizes = useContentSizes(options.fit ? root : null, list.keys, () => apply(model.frame))
  // Where a row has no item, the nearest end of the list is used: of 5 items, row -1 takes index 0
  // and row 7 takes index 4.
  const indexAt = (row: number) => list.itemIndexAt(row) ?? clamp(row, 0, list.count - 1)

  function sizeAt(row: number) {
    const {
      paddingX = 14,
      paddingY = 6,
      minWidth = 0,
      maxWidth = Number.POSITIVE_INFINITY,
    } = options
    const content = sizes.get(list.keys[indexAt(row)]!)
    // Undefined makes the morph keep the size it has.
    if (!content) return undefined
    // Content 60 px wide with the default padding gives 60 + 28 = 88 px, before the bounds.
    const width = clamp(content.width + 2 * paddingX, minWidth, maxWidth)
    return { width: Math.round(width), height: Math.round(content.height + 2 * paddingY) }
  }

  function apply(frame: WheelFrame) {
    const style = element.current?.style
    // An empty list has no item to take a size or color from.
    if (!style || list.count === 0) return
    const now = performance.now()
    // The first update counts as 16 ms, and a long pause as no more than 64, so the smoothing does
    // not jump.
    const elapsed = Math.min(64, now - (lastUpdate.current ?? now - 16))
    lastUpdate.current = now
    const colorAt = (row: number) =>
      typeof options.color === 'function'
        ? options.color(list.props.items[indexAt(row)]!)
        : undefined
    const { width, height, color, progress } = morph(frame, elapsed, {
      ...options,
      sizeAt,
      colorAt,
    })
    // 0 means that nothing has been measured yet, so no width is written.
    if (width > 0) style.setProperty('--indicator-w', `${width}px`)
    if (height > 0 && options.fitHeight) style.setProperty('--indicator-h', `${height}px`)
    if (color) style.setProperty('--indicator-color', color)
    style.setProperty('--indicator-progress', progress.toFixed(3))
    style.setProperty('--indicator-velocity', frame.velocity.toFixed(3))
  }

  const onFrame = useEffectEvent(apply)
  useEffect(() => {
    // Draws the current frame at once, without waiting for the wheel to move.
    onFrame(model.frame)
    return model.subscribe(frame => onFrame(frame))
  }, [model])
  return element
}

function useImpact(
  model: WheelModel,
  element: { readonly current: HTMLElement | null },
  impact: boolean | number = 0,
) {
  useEffect(() => {
    if (!impact) return
    // The highest speed since the wheel last rested; it decides the strength of the wobble.
    let fastest = 0
    let endWobble = () => {}
    const unsubscribe = model.subscribe(({ mode, velocity }) => {
      if (mode !== 'idle') {
        fastest = Math.max(fastest, Math.abs(velocity))
        // A wheel that moves again cuts off a wobble still running.
        return endWobble()
      }
      // The full strength needs a peak of 2 px/ms; a peak of 1 with `true` gives 0.5 * 0.5 = 0.25.
      const strength = (impact === true ? 0.5 : impact) * Math.min(1, fastest / 2)
      // After this reset, further idle frames get a strength of 0 and leave the running wobble
      // alone.
      fastest = 0
      if (strength < 0.05 || !element.current) return
      // A cosine that fades to about a third every 65 ms, so little is left when the variable is
      // removed after 280 ms.
      endWobble = animateVariable(element.current, '--indicator-impact', WOBBLE_MS, elapsed =>
        (strength * Math.exp(-elapsed / 65) * Math.cos(elapsed / 42)).toFixed(4),
      )
    })
    return () => {
      unsubscribe()
      endWobble()
    }
  }, [model, element, impact])
}

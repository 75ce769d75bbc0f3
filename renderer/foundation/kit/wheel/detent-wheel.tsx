/*
 * Renders a listbox whose rows sit on a moving track, and connects one list model to the parts
 * that draw its motion. React renders the markup, the active row and the announcement, while
 * frames of motion go from the model through subscriptions straight to style variables. The root
 * element is null on the first render, so the hooks that take it begin their work once it is in
 * state.
 */
import {
  type CSSProperties,
  type Ref,
  useEffectEvent,
  useId,
  useImperativeHandle,
  useLayoutEffect,
  useState,
} from 'react'
import { mergeClassNames } from '../class-names'
import { useReducedMotion } from '../watch/use-media-query'
import { applyDetentFrame } from './effects/frame-effects'
import type { LensOptions } from './effects/refraction'
import { useDetentGrip } from './effects/use-grip'
import { useDetentRowLag } from './effects/use-row-lag'
import { LensFilter, MotionBlurFilter } from './effects/wheel-filters'
import { type IndicatorOptions, WheelIndicator } from './effects/wheel-indicator'
import type { WheelFrame } from './list-model'
import type { DetentListProps } from './list-shape'
import { useListModel } from './use-list-model'
import { isDrum, type WheelLook, wheelVariables } from './wheel-look'
import { type RenderItem, WheelRows } from './wheel-rows'
import './wheel.css'

export type DetentWheelHandle = {
  /** Ends a running glide on its target at once, so that the change is reported now. */
  readonly finish: () => void
}

export type DetentWheelProps<Item> = DetentListProps<Item> &
  WheelLook & {
    /** The accessible name. */
    readonly label: string
    readonly renderItem?: RenderItem<Item>
    readonly indicator?: IndicatorOptions<Item>
    readonly lens?: LensOptions
    /** Gives the wheel its size across the axis; along it, it is `visibleCount` rows long. */
    readonly className?: string
    readonly style?: CSSProperties
    readonly ref?: Ref<DetentWheelHandle>
  }

/** A strip of items that is dragged, scrolled or stepped by keys, and always rests on one item. */
export function DetentWheel<Item>(props: DetentWheelProps<Item>) {
  // The ids of the rows and of both filters start with it, so two wheels on a page never refer to
  // each other's filter.
  const id = useId()
  // State rather than a ref, because setting it renders again and hands the element to the hooks
  // below.
  const [root, setRoot] = useState<HTMLElement | null>(null)
  const isCalm = useReducedMotion()
  const { model, shape, isRtl } = useListModel(props, root)
  const { itemSize, isVertical } = shape
  // Turns row order into screen direction; only a horizontal right-to-left wheel is mirrored.
  const sign = !isVertical && isRtl ? -1 : 1
  const lens = isCalm || !props.lens?.amount ? null : props.lens
  // Given options win even over `highlight: false`; without them, a missing `highlight` counts as
  // true.
  const indicator = props.indicator ?? ((props.highlight ?? true) ? {} : null)

  // An effect event sees the latest props, so the subscription below depends on the model alone
  // and outlives renders. Frames that come before the root is set are skipped.
  const drawFrame = useEffectEvent((frame: WheelFrame) => {
    const settings = { ...props, itemSize, isVertical, sign, isCalm, blurFilterId: `${id}-blur` }
    if (root) applyDetentFrame(root, frame, settings)
  })
  useLayoutEffect(() => model.subscribe(frame => drawFrame(frame)), [model])
  // Reduced motion gives an amount of 0, at which both hooks attach nothing. The new object on
  // each render does no harm, since they depend on its three numbers.
  const strength = (amount = 0) => ({ amount: isCalm ? 0 : amount, pitch: itemSize, sign })
  useDetentRowLag(model, root, strength(props.rowLag))
  useDetentGrip(model, root, strength(props.grip))
  useImperativeHandle(props.ref, () => ({
    // An idle wheel has nothing to finish, so the call then does nothing.
    finish: () =>
      model.engine.mode !== 'idle' && model.engine.scrollTo(model.engine.heading, false),
  }))

  // The selected row may hold no item; `aria-activedescendant` is then left out.
  const isOnItem = shape.itemIndexAt(model.selectedRow) !== null
  const wheel = (
    <div
      ref={setRoot}
      role="listbox"
      tabIndex={props.disabled ? -1 : 0}
      dir={props.dir}
      aria-label={props.label}
      aria-orientation={isVertical ? 'vertical' : 'horizontal'}
      aria-activedescendant={isOnItem ? `${id}-${model.selectedRow}` : undefined}
      aria-disabled={props.disabled || undefined}
      data-detent=""
      data-orientation={isVertical ? 'vertical' : 'horizontal'}
      data-drum={isDrum(props) || undefined}
      data-filtered={Boolean(props.blur || props.motionBlur) || undefined}
      data-align={props.align}
      className={mergeClassNames('detent-wheel', props.className)}
      style={{ ...wheelVariables(props, shape, sign), ...props.style }}
    >
      {indicator && (
        <WheelIndicator {...{ model, root, isCalm }} list={shape} options={indicator} />
      )}
      <div className="detent-view" style={lens ? { filter: `url("#${id}-lens")` } : undefined}>
        <div role="presentation" className="detent-track">
          <WheelRows id={id} model={model} list={shape} renderItem={props.renderItem} />
        </div>
      </div>
      <svg aria-hidden="true" className="absolute size-0">
        {props.motionBlur ? <MotionBlurFilter id={`${id}-blur`} /> : null}
        {lens && (
          <LensFilter
            id={`${id}-lens`}
            lens={lens}
            {...{ isVertical, itemSize }}
            visibleCount={shape.visibleCount}
          />
        )}
      </svg>
    </div>
  )
  return (
    <>
      {wheel}
      <span role="status" aria-atomic="true" className="sr-only">
        {model.announcement}
      </span>
    </>
  )
}

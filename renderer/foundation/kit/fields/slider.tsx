import { Slider as Primitive } from '@base-ui/react/slider'
import type { ReactNode } from 'react'
import { mergeClassNames } from '../class-names'
import type { PartProps } from '../part'

interface SliderProps
  extends PartProps<typeof Primitive.Root>,
    Pick<Primitive.Thumb.Props, 'getAriaLabel' | 'getAriaValueText'> {
  /** Drawn inside the bar. */
  label?: ReactNode
}

const ticks = [1, 2, 3, 4, 5, 6, 7, 8, 9]

export function Slider({
  min = 0,
  max = 100,
  label,
  getAriaLabel,
  getAriaValueText,
  className,
  ...props
}: SliderProps) {
  const values = [props.value ?? props.defaultValue ?? min].flat()
  return (
    <Primitive.Root
      data-slot="slider"
      min={min}
      max={max}
      thumbAlignment="edge"
      aria-disabled={props.disabled || undefined}
      className={mergeClassNames('slider', className)}
      {...props}
    >
      <Primitive.Control className="slider-bar">
        <Primitive.Track data-slot="slider-track" className="size-full">
          <Primitive.Indicator data-slot="slider-range" className="bg-primary/30" />
        </Primitive.Track>
        <span className="slider-ticks" aria-hidden="true">
          {ticks.map(tick => (
            <i key={tick} />
          ))}
        </span>
        {values.map((_, index) => (
          <Primitive.Thumb
            // biome-ignore lint/suspicious/noArrayIndexKey: a thumb is its place in the list of values
            key={index}
            index={index}
            data-slot="slider-thumb"
            className="slider-thumb"
            {...{ getAriaLabel, getAriaValueText }}
          />
        ))}
        {label && <span className="slider-label">{label}</span>}
      </Primitive.Control>
    </Primitive.Root>
  )
}

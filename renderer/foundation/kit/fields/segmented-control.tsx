import type { ReactNode } from 'react'
import { Button } from '../button'
import { mergeClassNames } from '../class-names'
import type { PartProps } from '../part'

export interface SegmentedOption<Value> {
  value: Value
  label: ReactNode
  tooltip?: string
  disabled?: boolean
}

interface SegmentedControlProps<Value> extends Omit<PartProps<'fieldset'>, 'value'> {
  options: readonly SegmentedOption<Value>[]
  /** None when the control stands for several things that differ. */
  value: Value | undefined
  onValueChange: (value: Value) => void
  size?: 'sm' | 'icon'
}

export const SegmentedControl = <Value extends string | number>({
  options,
  value,
  onValueChange,
  size = 'sm',
  className,
  ...props
}: SegmentedControlProps<Value>) => (
  <fieldset className={mergeClassNames('segmented', className)} {...props}>
    {options.map(option => (
      <Button
        key={option.value}
        variant="invisible"
        size={size === 'icon' ? 'iconXs' : 'sm'}
        className="segment"
        tooltip={option.tooltip}
        disabled={option.disabled}
        aria-pressed={option.value === value}
        onClick={() => onValueChange(option.value)}
      >
        {option.label}
      </Button>
    ))}
  </fieldset>
)

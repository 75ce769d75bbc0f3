/*
 * Two labelled controls for the studio, a menu and a slider row, that leave the stored value to
 * their parent. The menu reports a choice at once. The slider keeps a temporary value while it is
 * being moved, so that a drag causes at most one update and not one for each step.
 */
import { RangeInput } from '@pages/foundation/kit/fields/range-input'
import {
  Select,
  SelectContent,
  SelectItem,
  SelectTrigger,
  SelectValue,
} from '@pages/foundation/kit/fields/select'
import { type CSSProperties, useState } from 'react'

/**
 * The value doubles as the React key, so it must be unique within a menu. The style is applied to
 * the label in the open list only, not to the trigger.
 */
type MenuOption<Value> = {
  readonly value: Value
  readonly label: string
  readonly style?: CSSProperties
}

type StudioMenuSelectProps<Value> = {
  readonly label: string
  readonly value: Value
  readonly options: readonly MenuOption<Value>[]
  readonly testId?: string
  readonly onChange: (value: Value) => void
}

/**
 * The select can report null for no selection; that is dropped, so onChange gets real values only.
 */
export const StudioMenuSelect = <Value extends string | number>({
  label,
  value,
  options,
  testId,
  onChange,
}: StudioMenuSelectProps<Value>) => (
  <Select items={options} value={value} onValueChange={next => next !== null && onChange(next)}>
    <SelectTrigger size="sm" aria-label={label} data-testid={testId} className="w-full">
      <span className="flex-none text-muted-foreground">{label}</span>
      <SelectValue className="text-end" />
    </SelectTrigger>
    <SelectContent align="end" alignItemWithTrigger={false} className="max-h-72">
      {options.map(option => (
        <SelectItem key={option.value} value={option.value}>
          <span style={option.style}>{option.label}</span>
        </SelectItem>
      ))}
    </SelectContent>
  </Select>
)

/**
 * Value, min, max and step are all in shown units; any conversion to stored units is up to the
 * caller.
 */
type StudioSliderRowProps = {
  readonly label: string
  readonly value: number
  readonly min: number
  readonly max: number
  readonly step?: number
  readonly suffix?: string
  readonly testId?: string
  readonly onChange: (value: number) => void
}

/** Shows the moving value, and reports it only on release. */
export function StudioSliderRow({
  value,
  step = 1,
  testId,
  onChange,
  ...range
}: StudioSliderRowProps) {
  // Null means that nothing is being moved. The fallback uses ?? because 0 is a valid position
  // that must not jump back to the stored value.
  const [moving, setMoving] = useState<number | null>(null)
  return (
    <div data-testid={testId}>
      <RangeInput
        {...range}
        step={step}
        value={moving ?? value}
        onValueChange={setMoving}
        onValueCommit={released => {
          // From here the row shows the value prop again, so the parent has to pass the new value
          // down for the slider to stay where it was released.
          setMoving(null)
          // Dragging from 35 to 60 and back to 35 before letting go saves nothing.
          if (released !== value) onChange(released)
        }}
      />
    </div>
  )
}

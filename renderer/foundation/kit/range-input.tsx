/*
 * Edits one number by a slider and by a field, which may use different scales. The value belongs
 * to the caller: the slider reports each move through `onValueChange` and the end of a move
 * through `onValueCommit`. The field holds its text as a draft, and on Enter or blur converts it
 * to the slider's scale and calls both.
 */
import { type KeyboardEvent, type ReactNode, useState } from 'react'
import { mergeClassNames } from './class-names'
import { formatStepNumber, snapToStep } from './number-steps'
import { Slider } from './slider'

interface RangeInputProps {
  label?: ReactNode
  value: number
  min: number
  max: number
  step: number
  suffix?: string
  /** The field may show another scale than the slider: 0.4 as 40 %. */
  valueToInput?: (value: number) => number
  inputToValue?: (input: number) => number
  /**
   * When absent, the limits are those of the slider, converted: a `min` of 0.2 shown as percent
   * gives 20.
   */
  inputMin?: number
  inputMax?: number
  /**
   * When absent it is `step` as it stands, not converted. A slider with step 0.01 and a field in
   * percent needs 1 here, or the field would go in hundredths of a percent.
   */
  inputStep?: number
  formatInputValue?: (input: number) => string
  onValueChange?: (value: number) => void
  onValueCommit?: (value: number) => void
  ariaLabel?: string
  orientation?: 'horizontal' | 'vertical'
  disabled?: boolean
  className?: string
  labelRowClassName?: string
  sliderClassName?: string
}

const same = (value: number) => value

/** A slider for the hand and a number field for the exact value. */
export function RangeInput({
  label,
  value,
  min,
  max,
  step,
  suffix,
  valueToInput = same,
  inputToValue = same,
  inputMin = valueToInput(min),
  inputMax = valueToInput(max),
  inputStep = step,
  formatInputValue = formatStepNumber,
  onValueChange,
  onValueCommit,
  ariaLabel = typeof label === 'string' ? label : undefined,
  orientation = 'horizontal',
  disabled,
  className,
  labelRowClassName,
  sliderClassName,
}: RangeInputProps) {
  // The text while somebody types, or null when the field shows `value`. It is text because a
  // half-typed number such as "-" has no value yet.
  const [draft, setDraft] = useState<string | null>(null)

  const commitDraft = () => {
    // After Enter or Escape the draft is null, so the blur that follows does not commit again.
    if (draft === null) return
    // Cleared before the check, so that unusable text gives way to the current value.
    setDraft(null)
    // `Number('')` is 0, so without the first test an emptied field would be taken for a zero.
    if (draft.trim() === '' || !Number.isFinite(Number(draft))) return
    const input = snapToStep(Number(draft), inputMin, inputMax, inputStep)
    // Snapped again on the slider's scale, since a step of the field need not be one of the
    // slider. In percent, a typed 40 is snapped as 40, converted to 0.4 and then fitted to `min`,
    // `max` and `step`.
    const next = snapToStep(inputToValue(input), min, max, step)
    onValueChange?.(next)
    onValueCommit?.(next)
  }
  const onKeyDown = ({ key }: KeyboardEvent) => {
    if (key === 'Enter') commitDraft()
    if (key === 'Escape') setDraft(null)
  }

  return (
    <div
      className={mergeClassNames(
        'flex items-center gap-1',
        orientation === 'vertical' && 'w-fit flex-col',
        className,
      )}
    >
      <Slider
        {...{ min, max, step, value, orientation, disabled }}
        label={label && <span className={labelRowClassName}>{label}</span>}
        getAriaLabel={() => ariaLabel ?? ''}
        getAriaValueText={() => `${formatInputValue(valueToInput(value))}${suffix ?? ''}`}
        onValueChange={next => onValueChange?.(Number(next))}
        largeStep={step * 10}
        onValueCommitted={next => onValueCommit?.(Number(next))}
        className={mergeClassNames('flex-1', sliderClassName)}
      />
      <span className="range-field">
        <input
          type="number"
          aria-label={ariaLabel}
          min={inputMin}
          max={inputMax}
          step={inputStep}
          disabled={disabled}
          value={draft ?? formatInputValue(valueToInput(value))}
          onChange={event => setDraft(event.target.value)}
          onBlur={commitDraft}
          onKeyDown={onKeyDown}
          className="field-control number-field text-end tabular-nums"
        />
        {suffix}
      </span>
    </div>
  )
}

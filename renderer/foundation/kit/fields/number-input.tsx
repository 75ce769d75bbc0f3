import { type FocusEvent, type ReactNode, useImperativeHandle, useRef, useState } from 'react'
import { getCurrentLanguage } from '../../texts/interface-language'
import { useTranslation } from '../../texts/translate'
import { Button, type ButtonProps } from '../button'
import { mergeClassNames } from '../class-names'
import { Glyph } from '../glyph'
import type { PartProps } from '../part'
import { useHeldRepeat } from '../pointer/use-held-repeat'
import { Tooltip, TooltipContent, TooltipTrigger } from '../popups/tooltip'
import { Separator } from '../separator'
import { type Numeric, steppedText } from './number-steps'

type NumberValue = Numeric | readonly Numeric[] | null

interface NumberInputProps extends Omit<PartProps<'input'>, 'value' | 'defaultValue'> {
  value?: NumberValue
  defaultValue?: NumberValue
  /** How the number reads while nobody edits it; `true` for the interface language's way. */
  format?: true | ((value: number) => string)
  suffix?: string
  tooltip?: ReactNode
}

const textOf = (value: NumberValue | undefined) =>
  String((Array.isArray(value) ? value[0] : value) ?? '')

function formatted(text: string, format: NumberInputProps['format']) {
  if (!format || text.trim() === '' || !Number.isFinite(Number(text))) return null
  return format === true ? Number(text).toLocaleString(getCurrentLanguage()) : format(Number(text))
}

/** Sets the value as typing does, so that React and all listeners get an `input` event. */
function typeInto(field: HTMLInputElement, text: string) {
  const setValue = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set
  setValue?.call(field, text)
  field.dispatchEvent(new Event('input', { bubbles: true }))
  field.focus()
}

export function NumberInput({
  value,
  defaultValue,
  format,
  suffix,
  tooltip,
  className,
  onChange,
  onFocus,
  onBlur,
  ref,
  ...props
}: NumberInputProps) {
  const { t } = useTranslation()
  const field = useRef<HTMLInputElement>(null)
  useImperativeHandle(ref, () => field.current as HTMLInputElement)
  const [ownText, setOwnText] = useState(() => textOf(defaultValue))
  const [isFocused, setFocused] = useState(false)

  const text = value == null ? ownText : textOf(value)
  const shown = isFocused ? null : formatted(text, format)

  const stepBy = (direction: 1 | -1) => {
    if (props.disabled || !field.current) return
    typeInto(field.current, steppedText(field.current.value, direction, props))
  }
  const notice =
    (focused: boolean, tell: typeof onFocus) => (event: FocusEvent<HTMLInputElement>) => {
      setFocused(focused)
      tell?.(event)
    }

  const box = (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would be a border and a legend around one field
    <div
      role="group"
      data-slot="number-input"
      data-disabled={props.disabled || undefined}
      aria-disabled={props.disabled || undefined}
      className={mergeClassNames('field w-fit pe-0.5', className)}
    >
      <span className="relative flex h-full min-w-0 flex-1">
        <input
          ref={field}
          type="number"
          value={text}
          className={mergeClassNames(
            'field-control number-field w-20 max-w-full tabular-nums',
            shown !== null && 'text-transparent caret-transparent',
          )}
          onChange={event => {
            setOwnText(event.target.value)
            onChange?.(event)
          }}
          onFocus={notice(true, onFocus)}
          onBlur={notice(false, onBlur)}
          {...props}
        />
        {shown !== null && (
          <span
            aria-hidden="true"
            className="pointer-events-none absolute inset-0 flex items-center truncate tabular-nums"
          >
            {shown}
          </span>
        )}
      </span>
      {suffix && <span className="text-muted-foreground">{suffix}</span>}
      <span className="flex items-center">
        <StepButton
          glyph="minus"
          aria-label={t('ui.numberInput.decrease')}
          disabled={props.disabled}
          onStep={() => stepBy(-1)}
        />
        <Separator orientation="vertical" lineStyle="dashed" className="h-4 self-center" />
        <StepButton
          glyph="plus"
          aria-label={t('ui.numberInput.increase')}
          disabled={props.disabled}
          onStep={() => stepBy(1)}
        />
      </span>
    </div>
  )
  if (!tooltip) return box
  return (
    <Tooltip>
      <TooltipTrigger render={box} />
      <TooltipContent side="top">{tooltip}</TooltipContent>
    </Tooltip>
  )
}

interface StepButtonProps extends ButtonProps {
  glyph: 'minus' | 'plus'
  onStep: () => void
}

/** No stop for Tab: the arrow keys do the same in the field. */
const StepButton = ({ glyph, onStep, ...props }: StepButtonProps) => (
  <Button
    tabIndex={-1}
    variant="ghost"
    size="icon"
    className="size-6 hover:text-primary-text"
    {...useHeldRepeat(onStep, props.disabled)}
    {...props}
  >
    <Glyph name={glyph} size={14} />
  </Button>
)

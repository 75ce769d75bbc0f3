import { Button } from '@pages/foundation/kit/button'
import { useStoredField } from '@pages/foundation/kit/fields/use-stored-field'
import { giveFocusBack } from '@pages/foundation/kit/focus/steady-focus'
import { useTranslation } from '@pages/foundation/texts/translate'
import { clamp } from '@shared/utils/clamp'
import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'

type TimeFieldProps = {
  readonly label: string
  readonly value: number
  readonly max: number
  readonly padded?: boolean
  readonly disabled: boolean
  readonly onChange: (value: number) => void
}

const STEPS: Readonly<Record<string, number>> = { ArrowUp: 1, ArrowDown: -1 }

const twoDigits = (value: number) => String(value).padStart(2, '0')

/** Minutes or seconds: a button that turns into a field. */
export function TimeField({ label, value, max, padded, disabled, onChange }: TimeFieldProps) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  const button = useRef<HTMLButtonElement>(null)
  const field = useStoredField({
    value,
    read: text => (text === '' ? undefined : clamp(Number(text), 0, max)),
    write: twoDigits,
    store: onChange,
    leave: input => {
      flushSync(() => setIsOpen(false))
      giveFocusBack(input, button.current)
    },
  })
  if (!isOpen) {
    const shown = padded ? twoDigits(value) : value
    return (
      <Button
        ref={button}
        variant="ghost"
        disabled={disabled}
        className="px-1 text-xl font-normal text-foreground opacity-100"
        aria-label={`${label}: ${shown}. ${t(disabled ? 'timer.runningHint' : 'timer.editHint')}`}
        onClick={() => setIsOpen(true)}
      >
        {shown}
      </Button>
    )
  }
  return (
    <input
      {...field}
      // biome-ignore lint/a11y/noAutofocus: it replaces the button that had the focus
      autoFocus
      inputMode="numeric"
      aria-label={label}
      className="h-8 min-w-9 rounded-md px-1 text-center field-sizing-content"
      onFocus={event => event.target.select()}
      onChange={({ target }) => field.onChange({ target: { value: digitsOf(target.value, max) } })}
      onBlur={() => {
        setIsOpen(false)
        void field.onBlur()
      }}
      onKeyDown={event => {
        // Escape leaves the field, not the popover
        event.stopPropagation()
        const step = STEPS[event.key]
        if (step) {
          event.preventDefault()
          const next = clamp(value + step, 0, max)
          onChange(next)
          field.onChange({ target: { value: twoDigits(next) } })
        } else field.onKeyDown(event)
      }}
    />
  )
}

const digitsOf = (text: string, max: number) =>
  text.replaceAll(/\D/g, '').slice(0, String(max).length)

import { NumberInput } from '@pages/foundation/kit/fields/number-input'
import { type ComponentProps, useState } from 'react'

type LiveNumberFieldProps = Omit<ComponentProps<typeof NumberInput>, 'value' | 'onChange'> & {
  readonly label: string
  readonly value: number | null
  /** Called at every keystroke; null for an empty field. */
  readonly onChange: (value: number | null) => void
}

/** Keeps the typed text while it has the focus, so that "1." or "" is not replaced under the caret. */
export function LiveNumberField({ label, value, onChange, ...props }: LiveNumberFieldProps) {
  const [typed, setTyped] = useState<string | null>(null)
  return (
    <NumberInput
      aria-label={label}
      placeholder={label}
      value={typed ?? value ?? ''}
      onChange={({ target }) => {
        const number = Number.parseFloat(target.value)
        setTyped(target.value)
        onChange(Number.isFinite(number) ? number : null)
      }}
      onBlur={() => setTyped(null)}
      {...props}
    />
  )
}

import type { ComponentProps } from 'react'
import { NumberInput } from './number-input'
import { useStoredField } from './use-stored-field'

type LiveNumberFieldProps = Omit<ComponentProps<typeof NumberInput>, 'value' | 'onChange'> & {
  readonly label: string
  readonly value: number | null
  /** Called while somebody types; null for an empty field. */
  readonly onChange: (value: number | null) => void
}

/** A number whose effect shows while it is typed. */
export function LiveNumberField({ label, value, onChange, ...props }: LiveNumberFieldProps) {
  const field = useStoredField({ value, read: readNumber, store: onChange, pauseMs: 0 })
  return <NumberInput aria-label={label} placeholder={label} {...field} {...props} />
}

const readNumber = (text: string) => {
  const number = Number.parseFloat(text)
  return Number.isFinite(number) ? number : null
}

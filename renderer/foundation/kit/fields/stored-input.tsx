import type { PartProps } from '../part'
import { Input } from './input'
import { type StoredFieldOptions, useStoredField } from './use-stored-field'

type StoredInputProps<Value> = Omit<StoredFieldOptions<Value>, 'leave' | 'hasLines'> &
  Omit<PartProps<typeof Input>, 'value' | 'onChange' | 'onBlur' | 'onKeyDown'>

/** A field of a form that stores when it is left. */
export function StoredInput<Value>({
  value,
  read,
  write,
  store,
  pauseMs,
  ...props
}: StoredInputProps<Value>) {
  return <Input {...props} {...useStoredField({ value, read, write, store, pauseMs })} />
}

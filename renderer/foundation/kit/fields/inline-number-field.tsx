import { useState } from 'react'
import { useSaveOnLeave } from '../../saves/use-save-on-close'
import { mergeClassNames } from '../class-names'
import type { PartProps } from '../part'
import { Input } from './input'

type InlineNumberFieldProps = Omit<PartProps<typeof Input>, 'value' | 'defaultValue'> & {
  readonly value: number | null
  /** Gets the typed text on Enter, on blur or when its page closes, if it was changed. */
  readonly onSave: (text: string) => void
}

/** A number that is edited in its place. Outside an edit it shows `value`, so a refused entry is undone. */
export function InlineNumberField({ value, onSave, className, ...props }: InlineNumberFieldProps) {
  const [typed, setTyped] = useState<string | null>(null)
  const save = () => {
    if (typed !== null && typed !== String(value ?? '')) onSave(typed)
    setTyped(null)
  }
  useSaveOnLeave(save)
  return (
    <Input
      type="number"
      className={mergeClassNames('number-field text-end tabular-nums', className)}
      value={typed ?? value ?? ''}
      onChange={event => setTyped(event.target.value)}
      onBlur={save}
      onKeyDown={event => event.key === 'Enter' && save()}
      {...props}
    />
  )
}

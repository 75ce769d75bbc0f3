/*
 * Puts a labelled select over a list of options with string or number values. The given value is
 * looked up among the options before it reaches the select, and a choice goes back through
 * onChange, but never as null.
 */
import {
  Select,
  SelectContent,
  SelectItem,
  SelectTrigger,
  SelectValue,
} from '@pages/foundation/kit/fields/select'

type ChoiceSelectProps<Value> = {
  readonly label: string
  readonly options: readonly { readonly value: Value; readonly label: string }[]
  /** The placeholder shows while no option has this value. */
  readonly value: Value | null | undefined
  readonly onChange: (value: Value) => void
  /**
   * The label stands in when this is left out.
   */
  readonly placeholder?: string
  readonly className?: string
}

export function ChoiceSelect<Value extends string | number>(props: ChoiceSelectProps<Value>) {
  const { label, options, onChange } = props
  // Compares strictly, so the number 3 doesn't match an option '3'. No match gives undefined,
  // turned into null below.
  const chosen = options.find(option => option.value === props.value)
  return (
    <Select
      items={options}
      value={chosen?.value ?? null}
      onValueChange={value => value !== null && onChange(value as Value)}
    >
      <SelectTrigger aria-label={label} className={props.className}>
        <SelectValue placeholder={props.placeholder ?? label} />
      </SelectTrigger>
      <SelectContent alignItemWithTrigger={false} align="start" className="max-h-64">
        {options.map(option => (
          <SelectItem key={option.value} value={option.value}>
            {option.label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}

/*
 * Wraps the kit's select as a labelled control over plain value and label pairs. The caller owns
 * the value and hears of a new one through `onChange`.
 */
import {
  Select,
  SelectContent,
  SelectItem,
  SelectTrigger,
  SelectValue,
} from '@pages/foundation/kit/fields/select'

type LanguageSelectProps = {
  readonly label: string
  readonly value: string | null
  readonly options: readonly { readonly value: string; readonly label: string }[]
  readonly onChange: (value: string) => void
}

/**
 * A null or empty choice is dropped, so `onChange` can rely on a non-empty string.
 */
export const LanguageSelect = ({ label, value, options, onChange }: LanguageSelectProps) => (
  <Select items={options} value={value} onValueChange={chosen => chosen && onChange(chosen)}>
    <SelectTrigger aria-label={label} className="w-48">
      <SelectValue />
    </SelectTrigger>
    <SelectContent>
      {options.map(option => (
        <SelectItem key={option.value} value={option.value}>
          {option.label}
        </SelectItem>
      ))}
    </SelectContent>
  </Select>
)

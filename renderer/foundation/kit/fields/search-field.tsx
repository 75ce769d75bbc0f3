import { useTranslation } from '../../texts/translate'
import { Glyph } from '../glyph'
import { InputGroup, InputGroupAddon, InputGroupClear, InputGroupInput } from './input-group'

type SearchFieldProps = {
  readonly value: string
  readonly placeholder: string
  /** The accessible name, where the placeholder won't do. */
  readonly label?: string
  readonly clearLabel?: string
  readonly className?: string
  readonly onChange: (text: string) => void
}

/** A field with a magnifier, and a clear button while it holds text. */
export function SearchField({
  value,
  placeholder,
  label = placeholder,
  clearLabel,
  className,
  onChange,
}: SearchFieldProps) {
  const { t } = useTranslation()
  return (
    <InputGroup className={className}>
      <InputGroupInput
        value={value}
        placeholder={placeholder}
        aria-label={label}
        onChange={event => onChange(event.target.value)}
      />
      <InputGroupAddon>
        <Glyph name="search" size={16} className="opacity-50" />
      </InputGroupAddon>
      {value && (
        <InputGroupAddon align="inline-end">
          <InputGroupClear label={clearLabel ?? t('common.clear')} onClear={() => onChange('')} />
        </InputGroupAddon>
      )}
    </InputGroup>
  )
}

import { Field, FieldDescription, FieldLabel } from './field'
import { Switch } from './switch'

type SwitchRowProps = {
  readonly label: string
  readonly help?: string
  readonly checked: boolean
  readonly onChange: (checked: boolean) => void
}

/** A named switch in a popover. */
export const SwitchRow = ({ label, help, checked, onChange }: SwitchRowProps) => (
  <Field className="grid-cols-[1fr_auto] items-center gap-x-2 gap-y-0">
    <FieldLabel className="font-normal">{label}</FieldLabel>
    <Switch size="sm" checked={checked} onCheckedChange={isOn => onChange(isOn)} />
    {help && <FieldDescription>{help}</FieldDescription>}
  </Field>
)

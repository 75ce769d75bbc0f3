import {
  Select,
  SelectContent,
  SelectItem,
  SelectTrigger,
  SelectValue,
} from '@pages/foundation/kit/select'
import { Switch } from '@pages/foundation/kit/switch'
import type { ReactNode } from 'react'

const ROW = 'flex h-8 items-center justify-between gap-2'

export const RuleRow = ({
  label,
  children,
}: {
  readonly label: ReactNode
  readonly children: ReactNode
}) => (
  <div className={ROW}>
    <span className="flex items-center gap-1">{label}</span>
    {children}
  </div>
)

type SwitchProps = {
  readonly label: string
  readonly isOn: boolean
  readonly onChange: (isOn: boolean) => void
}

export const RuleSwitch = ({ label, isOn, onChange }: SwitchProps) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the switch brings its own
  <label className={ROW}>
    {label}
    <Switch size="sm" checked={isOn} onCheckedChange={onChange} />
  </label>
)

type SelectProps<Value extends string> = {
  readonly label: string
  readonly options: readonly Value[]
  readonly nameOf: (option: Value) => string
  readonly value: Value
  readonly onChange: (value: Value) => void
}

export const RuleSelect = <Value extends string>({
  label,
  options,
  nameOf,
  value,
  onChange,
}: SelectProps<Value>) => (
  <Select value={value} onValueChange={chosen => chosen && onChange(chosen)}>
    <SelectTrigger size="sm" aria-label={label} className="w-32">
      <SelectValue>{nameOf}</SelectValue>
    </SelectTrigger>
    <SelectContent>
      {options.map(option => (
        <SelectItem key={option} value={option}>
          {nameOf(option)}
        </SelectItem>
      ))}
    </SelectContent>
  </Select>
)

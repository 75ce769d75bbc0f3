/*
 * Lays out one line of a rules form, text at the left and control at the right. RuleSwitch makes
 * the row a label element, so a click on its text also reaches the switch; RuleRow stays a plain
 * div, so its label may hold a button of its own.
 */
import { Switch } from '@pages/foundation/kit/fields/switch'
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

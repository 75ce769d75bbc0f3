import { Button, type ButtonProps } from '@pages/foundation/kit/button'
import { Switch } from '@pages/foundation/kit/fields/switch'
import { Tooltip, TooltipContent, TooltipTrigger } from '@pages/foundation/kit/popups/tooltip'
import type { ReactNode } from 'react'

type RowProps = {
  readonly label: string
  /** Belongs to the row above it. */
  readonly indented?: boolean
}

/** A setting with several buttons. Not a `label`, since clicking that would press the first one. */
export const EditorSettingsRow = ({
  label,
  indented,
  children,
}: RowProps & { readonly children: ReactNode }) => (
  <fieldset className="editor-setting" aria-label={label} data-indented={indented || undefined}>
    <span>{label}</span>
    {children}
  </fieldset>
)

type SwitchProps = RowProps & {
  readonly tooltip?: string
  readonly isOn: boolean
  readonly onChange: (isOn: boolean) => void
}

/** A setting that is on or off; the whole row switches it. */
export function EditorSettingsSwitch({ label, indented, tooltip, isOn, onChange }: SwitchProps) {
  const row = (
    // biome-ignore lint/a11y/noLabelWithoutControl: the switch brings its own
    <label className="editor-setting" data-indented={indented || undefined}>
      <span>{label}</span>
      <Switch size="sm" checked={isOn} onCheckedChange={onChange} />
    </label>
  )
  if (!tooltip) return row
  return (
    <Tooltip>
      <TooltipTrigger render={row} />
      <TooltipContent side="right" className="max-w-60 text-pretty">
        {tooltip}
      </TooltipContent>
    </Tooltip>
  )
}

/** Focusable while busy, so that the keyboard focus isn't lost. */
export const EditorSettingsAction = (props: ButtonProps) => (
  <Button
    variant="ghost"
    focusableWhenDisabled
    className="w-full justify-start gap-2 rounded-sm px-2 font-normal text-foreground"
    {...props}
  />
)

export const SettingsGroup = ({
  title,
  children,
}: {
  readonly title?: string
  readonly children: ReactNode
}) => (
  <section className="editor-settings-group">
    {title && <h3>{title}</h3>}
    {children}
  </section>
)

import { Tooltip, TooltipContent, TooltipTrigger } from '@pages/foundation/kit/tooltip'
import type { ReactNode } from 'react'

type EditorSettingsRowProps = {
  readonly label: string
  readonly tooltip?: string
  /** Belongs to the row above it. */
  readonly indented?: boolean
  readonly children: ReactNode
}

/** One setting: its name, and the control that the name belongs to. */
export function EditorSettingsRow({ label, tooltip, indented, children }: EditorSettingsRowProps) {
  const row = (
    // biome-ignore lint/a11y/noLabelWithoutControl: the control is what the caller puts into it
    <label className="editor-setting" data-indented={indented || undefined}>
      <span>{label}</span>
      {children}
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

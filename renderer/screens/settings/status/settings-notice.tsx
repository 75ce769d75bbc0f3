import InformationCircleIcon from '@hugeicons/core-free-icons/InformationCircleIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import type { ComponentProps } from 'react'

/** Something that the writer should know before going on, with what can be done below it. */
export const SettingsNotice = ({
  label,
  children,
  ...props
}: ComponentProps<'div'> & { label: string }) => (
  <div className="flex gap-2 rounded-md bg-muted px-3 py-2 text-foreground" {...props}>
    <HugeiconsIcon icon={InformationCircleIcon} size={16} className="mt-0.5 flex-none" />
    <div className="grid gap-1">
      <p>{label}</p>
      {children && <div className="flex flex-wrap gap-3">{children}</div>}
    </div>
  </div>
)

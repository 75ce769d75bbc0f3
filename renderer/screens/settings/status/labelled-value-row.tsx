import type { ReactNode } from 'react'

interface LabelledValueRowProps {
  label: string
  value: ReactNode
  /** Shows the value as one that stands in for another. */
  muted?: boolean
  action?: ReactNode
}

/** A value under its name, in a list of definitions. Long paths break anywhere. */
export const LabelledValueRow = ({
  label,
  value,
  muted = false,
  action,
}: LabelledValueRowProps) => (
  <div className="flex items-end gap-4">
    <div className="min-w-0 flex-1">
      <dt className="text-xs text-muted-foreground">{label}</dt>
      <dd className={`wrap-anywhere ${muted ? 'text-muted-foreground' : ''}`}>{value}</dd>
    </div>
    {action}
  </div>
)

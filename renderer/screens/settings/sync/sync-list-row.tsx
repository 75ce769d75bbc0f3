/*
 * Lays out one list item with a name, an optional note and detail, and a control at the end; long
 * names are cut off and stay readable in the tooltip.
 */
import type { ReactNode } from 'react'

interface SyncListRowProps {
  name: string
  /** Stands beside the name. */
  note?: ReactNode
  /**
   * Null or an empty string leaves out the second line.
   */
  detail: string | null
  /** The control. */
  children: ReactNode
}

export const SyncListRow = ({ name, note, detail, children }: SyncListRowProps) => (
  <li className="flex items-center gap-4 py-1.5">
    <div className="min-w-0 flex-1">
      <div className="flex items-baseline gap-2">
        <span title={name} className="truncate">
          {name}
        </span>
        {note && <span className="flex-none text-xs text-muted-foreground">{note}</span>}
      </div>
      {detail && <p className="text-xs text-muted-foreground">{detail}</p>}
    </div>
    {children}
  </li>
)

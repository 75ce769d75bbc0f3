/*
 * Lays out a day of the calendar as a summary line with a toggle button, an actions menu and the
 * fields below. The open state belongs to the caller, and the button only reports the click. The
 * menu stands beside the button, not inside it, so using it doesn't toggle the row. Fields are
 * mounted only while the row is open, so closing it discards any state that they hold.
 */
import { Glyph } from '@pages/foundation/kit/glyph'
import type { Calendar } from '@shared/calendar/calendar'
import type { ReactNode } from 'react'
import { RowActionsMenu } from '../list/row-actions-menu'
import type { SectionProps } from './section-frame'

type Disclosure = { readonly isOpen: boolean; readonly onToggle: () => void }

/**
 * The day's type is a parameter, so rows for different kinds of day can take the same props.
 */
export type DayRowProps<Day> = SectionProps &
  Disclosure & { readonly calendar: Calendar; readonly day: Day; readonly isNew: boolean }

/**
 * These are the texts and actions of the frame itself; it knows nothing of the day or the project.
 */
type FrameProps = Disclosure & {
  readonly name: string
  readonly subtitle: string
  readonly status: string
  readonly onDelete: () => void
  readonly children: ReactNode
}

/** A special or custom day: one line that opens to its fields. */
export const DayRow = ({
  name,
  subtitle,
  status,
  isOpen,
  onToggle,
  onDelete,
  children,
}: FrameProps) => (
  <div className="border-border border-t">
    <div className="flex items-center gap-1">
      <button
        type="button"
        aria-expanded={isOpen}
        className="flex min-w-0 flex-1 items-center gap-3 rounded-sm py-2 text-start"
        onClick={onToggle}
      >
        <span className="min-w-0 flex-1">
          <span className="block min-h-5 truncate font-semibold">{name}</span>
          <span className="block truncate text-muted-foreground text-xs">{subtitle}</span>
        </span>
        <span className="max-w-2/5 truncate text-muted-foreground text-xs max-sm:hidden">
          {status}
        </span>
        <Glyph name={isOpen ? 'chevronUp' : 'chevronDown'} className="text-muted-foreground" />
      </button>
      <RowActionsMenu name={name} onDelete={onDelete} />
    </div>
    {isOpen && <div className="grid grid-cols-1 gap-3 pb-4">{children}</div>}
  </div>
)

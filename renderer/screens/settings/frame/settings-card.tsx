/*
 * Lays out a single setting as a row that wraps when it gets narrow.
 */
import type { ReactNode } from 'react'

/**
 * Only the icon is required. Without a title or control its wrapper is left out too, so no empty
 * heading or box remains. The icon is hidden from screen readers, so title and children must carry
 * the meaning.
 */
interface SettingsCardProps {
  icon: ReactNode
  title?: string
  control?: ReactNode
  children?: ReactNode
  testId?: string
}

/** One setting: what it is, a sentence about it, and its control at the right. */
export const SettingsCard = ({ icon, title, control, children, testId }: SettingsCardProps) => (
  <div data-testid={testId} className="flex flex-wrap items-center gap-4 py-4">
    <span
      aria-hidden="true"
      className="grid size-9 flex-none place-items-center self-start rounded-md bg-muted text-muted-foreground"
    >
      {icon}
    </span>
    <div className="min-w-48 flex-1 text-base text-muted-foreground">
      {title && <h3 className="font-serif text-foreground">{title}</h3>}
      {children}
    </div>
    {control && <div className="flex-none">{control}</div>}
  </div>
)

import type { ReactNode } from 'react'

type SettingsSectionProps = {
  readonly id?: string
  readonly title?: ReactNode
  readonly icon?: ReactNode
  readonly action?: ReactNode
  readonly children: ReactNode
}

export const SettingsSection = ({ id, title, icon, action, children }: SettingsSectionProps) => (
  <section id={id} className="flex flex-col gap-2">
    {(title || action) && (
      <header className="flex min-h-8 flex-wrap items-center gap-2">
        {icon}
        {title && <h2 className="font-medium font-serif text-lg">{title}</h2>}
        {action && <div className="ms-auto">{action}</div>}
      </header>
    )}
    <div className="divide-y divide-border">{children}</div>
  </section>
)

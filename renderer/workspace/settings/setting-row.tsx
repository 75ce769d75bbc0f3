import type { ReactNode } from 'react'

interface SettingRowProps {
  title: string
  description: string
  children: ReactNode
  testId?: string
}

export const SettingRow = ({ title, description, children, testId }: SettingRowProps) => (
  <div data-testid={testId} className="flex flex-wrap items-center gap-x-8 gap-y-2 py-4">
    <div className="min-w-56 flex-1">
      <h3 className="font-semibold">{title}</h3>
      <p className="text-base text-muted-foreground">{description}</p>
    </div>
    {children}
  </div>
)

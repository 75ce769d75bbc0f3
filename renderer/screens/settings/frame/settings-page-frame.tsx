import type { ReactNode } from 'react'
import { SettingsPageHeader } from './settings-page-header'

interface SettingsPageFrameProps {
  title: string
  width?: 'default' | 'wide'
  children: ReactNode
}

/** What every settings page stands in: its head, and a column of blocks that scrolls below it. */
export const SettingsPageFrame = ({
  title,
  width = 'default',
  children,
}: SettingsPageFrameProps) => (
  <div className="flex h-full flex-col">
    <SettingsPageHeader title={title} />
    <div className="min-h-0 flex-1 overflow-y-auto px-8 pt-6 pb-12 [scrollbar-gutter:stable]">
      <section
        className={`mx-auto grid grid-cols-1 gap-12 ${width === 'wide' ? 'max-w-[64rem]' : 'max-w-[48rem]'}`}
      >
        {children}
      </section>
    </div>
  </div>
)

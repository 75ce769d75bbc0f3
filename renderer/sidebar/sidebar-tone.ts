import { useThemeTokenValue } from '@pages/foundation/kit/theme-changes'
import { cssColorToHex } from '@pages/foundation/themes/page-colors'

/** The paper that the file tree lies on, or the slate below it. */
export type SidebarTone = 'default' | 'secondary-sidebar'

/** What the colours of a row must be readable on. */
export const useSidebarToneBackground = (tone: SidebarTone = 'default'): string =>
  cssColorToHex(useThemeTokenValue(tone === 'default' ? 'sidebar-background' : tone))

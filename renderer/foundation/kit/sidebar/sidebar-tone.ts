import { cssColorToHex } from '../../themes/page-colors'
import { useThemeTokenValue } from '../watch/theme-changes'

/** The paper that the file tree lies on, or the slate below it. */
export type SidebarTone = 'default' | 'secondary-sidebar'

/** What the colours of a row must be readable on. */
export const useSidebarToneBackground = (tone: SidebarTone = 'default'): string =>
  cssColorToHex(useThemeTokenValue(tone === 'default' ? 'sidebar-background' : tone))

import { cssColorToHex } from '../../themes/page-colors'
import { useThemeTokenValue } from '../watch/theme-changes'

/** The background of the file tree, or that of the panel below it. */
export type SidebarTone = 'default' | 'secondary-sidebar'

/** The background on which the colours of a row must be readable. */
export const useSidebarToneBackground = (tone: SidebarTone = 'default'): string =>
  cssColorToHex(useThemeTokenValue(tone === 'default' ? 'sidebar-background' : tone))

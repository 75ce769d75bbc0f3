import { useThemeTokenValue } from '../kit/watch/theme-changes'
import { readableSidebarColor } from '../themes/page-colors'

/** Makes colours that a writer chose readable on a popup, in the theme of the moment. */
export function useReadableColor() {
  useThemeTokenValue('background') // draws again with another theme
  return (color: string | null | undefined) =>
    readableSidebarColor(color, { sidebarBackgroundToken: '--popover' })
}

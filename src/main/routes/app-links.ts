import type { Shell } from '@desktop-shell'
import {
  getCapturedExternalLinks,
  openExternalLink,
  openResourceWindow,
} from '@main/windows/external-links'

export const createAppLinksIpcHandlers = (shell: Shell) => ({
  openExternalLink: (url: string) => openExternalLink(shell, url),
  openExternalLinkInBrowser: (url: string) => openExternalLink(shell, url),
  getCapturedExternalLinks,
  openResourceWindow: (url: string) => openResourceWindow(shell, url),
})

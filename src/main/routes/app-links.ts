/*
 * Passes URLs from pages to the functions that open them, with the shell already bound.
 */
import type { Shell } from '@desktop-shell'
import { checked } from '@main/ipc/handler-table'
import {
  getCapturedExternalLinks,
  openExternalLink,
  openResourceWindow,
} from '@main/windows/external-links'
import { z } from 'zod'

/** A bad URL returns a reason; nothing is thrown. */
const urlSchema = z.string().catch('')

/**
 * Both link handlers make the same call, so a URL is treated alike under either name.
 */
export const createAppLinksIpcHandlers = (shell: Shell) => ({
  openExternalLink: checked([urlSchema], url => openExternalLink(shell, url)),
  openExternalLinkInBrowser: checked([urlSchema], url => openExternalLink(shell, url)),
  getCapturedExternalLinks,
  openResourceWindow: checked([urlSchema], url => openResourceWindow(shell, url)),
})

/*
 * Opens web and mail addresses outside the program's own pages, either through the system or in a
 * separate window. Both openers pass through `openUrl`, which trims the address, checks its
 * scheme, runs the callback it was given and turns a failure into a result. Callers therefore read
 * `opened` and `reason` instead of catching errors.
 */
import { WEBSITE } from '@content/product'
import type { Shell } from '@desktop-shell'
import { debugLogger } from '@main/utils/logger'
import { testSwitch } from '@main/utils/test-switch'

export type LinkResult =
  | { readonly opened: true; readonly reason: null }
  | { readonly opened: false; readonly reason: Refusal | 'open-failed' }

type Refusal = 'invalid-url' | 'unsupported-protocol'

/**
 * Written with the colon, as `URL.protocol` returns it.
 */
const webProtocols = ['http:', 'https:']
const linkProtocols = [...webProtocols, 'mailto:']

const capturedExternalLinks: string[] = []

export const getCapturedExternalLinks = () => [...capturedExternalLinks]

/** Opens a link in the system's browser or mail program. */
export function openExternalLink(shell: Shell, value: string): Promise<LinkResult> {
  return openUrl(value, linkProtocols, async url => {
    // With this switch on, the address is only recorded, and the caller is still told that it was
    // opened.
    if (testSwitch('LARKSPINE_E2E_CAPTURE_EXTERNAL_LINKS') === '1') capturedExternalLinks.push(url)
    else await shell.openInSystem(url)
  })
}

/** Shows a web page in a window of its own, which can ask nothing of the program. */
export function openResourceWindow(shell: Shell, value: string): Promise<LinkResult> {
  return openUrl(value, webProtocols, url => shell.openExternalPage({ url, referrer: WEBSITE }))
}

async function openUrl(
  value: string,
  protocols: readonly string[],
  open: (url: string) => Promise<void>,
): Promise<LinkResult> {
  const url = value.trim()
  const reason = refuseUrl(url, protocols)
  if (reason === 'unsupported-protocol') {
    debugLogger.system('warn', 'Blocked unsupported external URL', { url })
  }
  if (reason) return { opened: false, reason }
  try {
    await open(url)
    return { opened: true, reason: null }
  } catch (error) {
    debugLogger.system('error', 'Failed to open external URL', { url, error })
    return { opened: false, reason: 'open-failed' }
  }
}

function refuseUrl(url: string, protocols: readonly string[]): Refusal | null {
  // Comes first because `new URL` throws on what it can't parse. Text without a scheme, such as
  // `page.html`, gives `invalid-url`, while a well-formed `ftp:` address gives
  // `unsupported-protocol`.
  if (!URL.canParse(url)) return 'invalid-url'
  return protocols.includes(new URL(url).protocol) ? null : 'unsupported-protocol'
}

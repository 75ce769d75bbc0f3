import type { Page, RequestContext, RequestRegistry } from '@desktop-shell'

const trustedDocuments = new WeakMap<Page, string>()

/** The address of a document without its fragment: pages route by the fragment. */
export function documentUrl(text: string): string | null {
  if (!URL.canParse(text)) return null
  const url = new URL(text)
  url.hash = ''
  return url.href
}

/** From now on the page may send requests, for as long as it shows this document. */
export function trustPage(page: Page, address: string): void {
  const url = documentUrl(address)
  if (url === null) throw new Error('Invalid application document URL')
  trustedDocuments.set(page, url)
}

export function isTrustedAddress(page: Page, address: string): boolean {
  const trusted = trustedDocuments.get(page)
  return trusted !== undefined && documentUrl(address) === trusted
}

/** Embedded frames are refused even when they show the same document. */
export function assertTrustedSender({ sender, senderFrame }: RequestContext): void {
  const isTrusted =
    senderFrame !== undefined &&
    senderFrame === sender.mainFrame &&
    isTrustedAddress(sender, senderFrame.url)
  if (!isTrusted) throw new Error('Untrusted IPC sender')
}

/** A registry whose every listener runs only after the sender was checked. */
export function createTrustedRequestRegistry(registry: RequestRegistry): RequestRegistry {
  return {
    handle: (channel, listener) =>
      registry.handle(channel, (context, ...args) => {
        assertTrustedSender(context)
        return listener(context, ...args)
      }),
  }
}

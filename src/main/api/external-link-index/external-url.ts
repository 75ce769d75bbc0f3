export type ExternalUrl = { readonly url: string; readonly domain: string }

const DOI_PATTERN = /^(?:doi:\s*)?(10\.\d{4,9}\/\S+)$/i

/**
 * One spelling for every address, by which links are compared. Writers also paste DOIs, and addresses
 * that a line break has torn apart.
 */
export function normalizeExternalUrl(address: string): ExternalUrl {
  const text = address.trim()
  if (!text) throw new Error('URL is required')
  const doi = DOI_PATTERN.exec(text)?.[1]
  const complete = doi ? `https://doi.org/${doi}` : text.replace(/\s+/g, '')
  if (!URL.canParse(complete)) throw new Error('Enter a valid https URL or DOI')
  const { protocol, href, hostname } = new URL(complete)
  if (protocol !== 'https:') throw new Error('External links must use https')
  return { url: href, domain: hostname }
}

/** For addresses found in documents: most of them lead elsewhere in the project. */
export function externalUrlOrNull(address: unknown): ExternalUrl | null {
  if (typeof address !== 'string' || !address) return null
  try {
    return normalizeExternalUrl(address)
  } catch {
    return null
  }
}

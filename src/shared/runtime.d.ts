/** What Node and the pages both have, for the rules that are compiled into both. */
declare const crypto: { getRandomValues<T extends Uint8Array>(array: T): T; randomUUID(): string }
declare const console: Record<'debug' | 'error' | 'info' | 'warn', (...values: unknown[]) => void>
declare function structuredClone<T>(value: T): T

declare class TextEncoder {
  encode(text: string): Uint8Array
}

declare class URL {
  constructor(url: string, base?: string)
  static canParse(url: string, base?: string): boolean
  href: string
  protocol: string
  host: string
  hostname: string
  pathname: string
  search: string
  hash: string
  origin: string
}

/** Where a page keeps its end of the bridge: nothing that a page's own scripts would stumble over. */
export const CONNECTION = Symbol.for('larkspine.connection')

/** A page posts a long message to this path, and gets the address where it waits. */
export const MESSAGES_PATH = '/-/message'

/**
 * The same, for a message whose first upload failed. The shell sends it again for as long as the network keeps
 * changing. To watch a request, the browser copies its whole upload to the shell, which is slow.
 */
export const WATCHED_MESSAGES_PATH = `${MESSAGES_PATH}?again`

/** What the main process leaves there for the script that builds the page's end. */
export type Preparation = {
  readonly send: (text: string) => void
  readonly platform: string
  readonly region?: string
  readonly channels: readonly string[]
}

/** What that script puts in its place. */
export type PageEnd = {
  readonly receive: (texts: readonly string[]) => void
  readonly fileOf: (id: number) => File | undefined
}

export type FromPage =
  | readonly [kind: 'request', id: number, channel: string, args: readonly unknown[]]
  /** A request that is long or holds bytes. It waits at the loopback server to be taken once. */
  | readonly [kind: 'requestAt', address: string]
  | readonly [kind: 'tell', channel: string, args: readonly unknown[]]
  /** Not for the program, but for the window layer itself. */
  | readonly [kind: 'notice', notice: PageNotice]

export type PageNotice =
  | { readonly type: 'bridgeFailed'; readonly message: string }
  | { readonly type: 'focus'; readonly isFocused: boolean }
  | {
      readonly type: 'contextMenu'
      readonly x: number
      readonly y: number
      readonly isEditable: boolean
    }

export type ToPage =
  | readonly [kind: 'result', id: number, value: unknown]
  | readonly [kind: 'failure', id: number, message: string]
  /** The result is long or holds bytes. It waits below the page's own address to be fetched once. */
  | readonly [kind: 'resultAt', id: number, address: string]
  | readonly [kind: 'event', channel: string, args: readonly unknown[]]
  | readonly [kind: 'mayUnload', isAllowed: boolean]

/** The request that turns a dropped file into its path. The bridge serves it itself. */
export const PATH_OF_FILE = 'shell:path-of-file'

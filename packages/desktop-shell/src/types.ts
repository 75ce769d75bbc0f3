/** A place on the desktop, in the pixels that the displays report. */
export type Rectangle = {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

/** One document in a page: the page's own, or one embedded in it. */
export type Frame = {
  readonly url: string
}

/** The contents of a window. */
export type Page = {
  readonly id: number
  /** The same object for as long as the page lives, whatever document it shows. */
  readonly mainFrame: Frame
}

/** Who is asking: `senderFrame` is absent when the frame has gone in the meantime. */
export type RequestContext = {
  readonly sender: Page
  readonly senderFrame?: Frame
}

export type RequestListener = (context: RequestContext, ...args: unknown[]) => unknown

/** Where requests of the pages arrive, one listener a channel. */
export type RequestRegistry = {
  handle(channel: string, listener: RequestListener): void
}

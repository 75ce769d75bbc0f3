/** A place on the desktop, in the pixels that the displays report. */
export type Rectangle = {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

export type Size = Pick<Rectangle, 'width' | 'height'>

/** Ends what was begun: a subscription. Calling it again does nothing. */
export type Unsubscribe = () => void

/** `Events` maps each event's name to what its listeners are given. */
export type Emitter<Events> = {
  on<Name extends keyof Events>(name: Name, listener: (event: Events[Name]) => void): Unsubscribe
}

/** One document in a page: the page's own, or one embedded in it. */
export type Frame = {
  readonly url: string
}

export type ConsoleMessage = {
  readonly level: 'debug' | 'info' | 'warning' | 'error'
  readonly text: string
  /** The file and line of an error that nothing caught. */
  readonly place?: string
}

export type LoadFailure = {
  readonly url: string
}

/** `killed` is an end that somebody wished; `crashed` and `oom` (out of memory) are not. */
export type PageGone = {
  readonly reason: 'clean-exit' | 'killed' | 'crashed' | 'oom'
  readonly exitCode: number
  /** The folder that holds the dumps of crashes. They stay on this computer. */
  readonly crashDumpsPath: string
}

/** The page doesn't want to go, as it still holds text that could not be saved. */
export type UnloadRefusal = {
  /** Closes the window all the same. May be called at any later time, or never: the page then stays. */
  closeAnyway(): void
}

/** The writer asked for a menu at this place, in the page's own units. No menu is shown by itself. */
export type ContextMenuRequest = {
  readonly x: number
  readonly y: number
  readonly isEditable: boolean
}

export type PageEvents = {
  /** The document is read; scripts may still be loading. */
  readonly domReady: undefined
  readonly loadFinished: undefined
  readonly loadFailed: LoadFailure
  readonly firstPaint: undefined
  readonly consoleMessage: ConsoleMessage
  /** The script that builds the page's side of the bridge failed; the page has no bridge. */
  readonly bridgeFailed: { readonly message: string }
  readonly contextMenu: ContextMenuRequest
  readonly gone: PageGone
  readonly unloadRefused: UnloadRefusal
  readonly destroyed: undefined
}

/** The contents of a window. */
export type Page = Emitter<PageEvents> & {
  readonly id: number
  /** The same object for as long as the page lives, whatever document it shows. */
  readonly mainFrame: Frame
  /** Its window has closed. */
  readonly isDestroyed: boolean
  /** Its process has died; `reload` brings it back. */
  readonly isCrashed: boolean
  /**
   * Shows a document of the program, such as `index.html#/overview`. From then on the page stays on
   * that document: it may change the fragment, and nothing else of its address.
   */
  load(document: string): Promise<void>
  /** Loads the document anew, past every cache and without asking the page. */
  reload(): Promise<void>
  /** Sends an event to the page. Dropped when the page is destroyed or has crashed. */
  send(channel: string, ...args: readonly unknown[]): void
  /** Hears one-way messages that this page's main frame sends. */
  onMessage(channel: string, listener: (...args: unknown[]) => void): Unsubscribe
  readonly zoomFactor: number
  /** Holds through reloads; the writer's own zoom keys don't change it. */
  setZoomFactor(factor: number): Promise<void>
  /** The page, or a part of it in its own units, as a PNG picture. */
  capture(area?: Rectangle): Promise<Uint8Array>
}

/** Who is asking: `senderFrame` is absent when the frame has gone in the meantime. */
export type RequestContext = {
  readonly sender: Page
  readonly senderFrame?: Frame
}

export type RequestListener = (context: RequestContext, ...args: unknown[]) => unknown

/** Where requests of the pages arrive, one listener per channel. */
export type RequestRegistry = {
  handle(channel: string, listener: RequestListener): void
}

export type WindowState = 'normal' | 'minimized' | 'maximized' | 'fullScreen'

/** Somebody wants the window closed: the writer, `close()`, or a quit. */
export type CloseAttempt = {
  /**
   * Keeps the window open, and ends the quit that this attempt belongs to. Must be called before the
   * listener returns; to close after all, call `close` or `quit` again.
   */
  hold(): void
}

export type WindowEvents = {
  readonly focus: undefined
  readonly blur: undefined
  /** Bounds or state are no longer what they were. */
  readonly changed: undefined
  readonly close: CloseAttempt
  readonly closed: undefined
}

export type WindowOptions = {
  /** Centred on the primary display when no place is given. */
  readonly bounds: Size & Partial<Rectangle>
  readonly state?: WindowState
  readonly minSize?: Size
  /** The writer cannot give the window another size. */
  readonly isFixedSize?: boolean
}

/** A window of the program. What it tells about itself is what was last heard, at no cost. */
export type ShellWindow = Emitter<WindowEvents> & {
  readonly page: Page
  readonly isDestroyed: boolean
  readonly isFocused: boolean
  readonly state: WindowState
  readonly bounds: Rectangle
  /** Where the window is, or was, when neither minimized, maximized nor in full screen. */
  readonly normalBounds: Rectangle
  setBounds(bounds: Rectangle): Promise<void>
  setState(state: WindowState): Promise<void>
  /** Brings the window forward, out of the task bar if need be, and gives it the keyboard. */
  focus(): Promise<void>
  /** Asks for the close like the writer's click does: it can be held, and the page can refuse. */
  close(): void
  /** Closes at once; nobody is asked. */
  destroy(): void
}

export type Display = {
  readonly id: number
  readonly bounds: Rectangle
  /** The display minus task bars and docks. */
  readonly workArea: Rectangle
  readonly scaleFactor: number
}

export type Displays = {
  readonly all: readonly Display[]
  readonly primary: Display
  /** The display that shows most of the rectangle, or lies nearest to it. */
  matching(area: Rectangle): Display
  /** A display was added or removed, or has other measures now. */
  onChanged(listener: () => void): Unsubscribe
}

/**
 * Returns the path of the file to serve for an address of a scheme (`uploaded-image://…`), or null to
 * refuse it. An error refuses it too.
 */
export type FileResolver = (url: string) => string | null | Promise<string | null>

export type SchemeRegistry = {
  /** Pages may show files below this scheme in pictures, backgrounds, audio and video. */
  serveFiles(scheme: string, resolve: FileResolver): void
  /** Another URL of the same file, for fonts: browsers load them over HTTP only. */
  httpUrlOf(url: string): string
}

export type FileFilter = { readonly name: string; readonly extensions: readonly string[] }

export type OpenDialogOptions = {
  readonly title: string
  readonly selects: 'file' | 'files' | 'folder'
  readonly defaultPath?: string
  readonly filters?: readonly FileFilter[]
}

export type OpenDialogResult = { readonly canceled: boolean; readonly filePaths: string[] }

export type SaveDialogOptions = {
  readonly title: string
  readonly defaultPath: string
  readonly filters?: readonly FileFilter[]
}

export type SaveDialogResult = { readonly canceled: boolean; readonly filePath?: string }

export type MessageBoxOptions = {
  readonly type: 'info' | 'warning' | 'error'
  readonly message: string
  readonly detail?: string
  /** The first is the default, and the answer when the box is dismissed. */
  readonly buttons: readonly string[]
}

/** The owner is the window that the dialog belongs to; null for none. */
export type Dialogs = {
  open(owner: ShellWindow | null, options: OpenDialogOptions): Promise<OpenDialogResult>
  save(owner: ShellWindow | null, options: SaveDialogOptions): Promise<SaveDialogResult>
  /** Resolves to the index of the button. */
  message(owner: ShellWindow | null, options: MessageBoxOptions): Promise<number>
}

export type PrintedFile = { readonly type: string; readonly bytes: Uint8Array }

export type PrintOptions = {
  /** In inches; a page size in the document's own style goes first. */
  readonly pageSize?: Size
  /** Reads what the document shows and doesn't carry. It is left out for null; a failure ends the printing. */
  readonly readFile?: (url: string) => Promise<PrintedFile | null>
}

export type ExternalPageOptions = {
  readonly url: string
  readonly referrer?: string
}

/** Somebody wants the program to end, and every window has closed. */
export type QuitAttempt = {
  /** Keeps the process alive. Must be called before the listener returns; call `quit` again later. */
  hold(): void
}

/**
 * A quit goes: `beforeQuit`; every window is asked to close, and one that holds its close ends the
 * quit; `willQuit` once all have closed; then the process ends.
 */
export type ShellEvents = {
  /** The program was started again, and that start has ended itself. Not during a quit: a new one follows it then. */
  readonly secondInstance: undefined
  readonly allWindowsClosed: undefined
  readonly beforeQuit: undefined
  readonly willQuit: QuitAttempt
}

/** What `createShell` wants to know. */
export type ShellOptions = {
  /** As windows and task bars name the program. */
  readonly name: string
  /** Of this user and this program alone; see `userDataFolder`. */
  readonly userDataFolder: string
  /** The folder of the documents that pages load. */
  readonly pagesFolder: string
  /** The script that runs in every page before the page's own. */
  readonly bridgeScript: string
}

export type Shell = Emitter<ShellEvents> & {
  /**
   * False when the program runs already: that one has been told, and this one should end. The browser
   * that draws the windows takes longest to start, and goes on with that after the answer.
   */
  start(): Promise<boolean>
  /** Windows can be opened without a wait, and the displays are known. */
  whenReady(): Promise<void>
  readonly requests: RequestRegistry
  readonly schemes: SchemeRegistry
  readonly dialogs: Dialogs
  /** Known once the shell is ready. */
  readonly displays: Displays
  /** The windows that are open, the oldest first; without external pages. */
  readonly windows: readonly ShellWindow[]
  readonly focusedWindow: ShellWindow | null
  windowOf(page: Page): ShellWindow | null
  /** What has to be installed before a window can open, as a sentence for the user. */
  findMissing(): string | null
  /** Shows an error in a dialog of the system, which needs no browser. Settles when it is dismissed. */
  showWithoutWindow(message: string): Promise<void>
  /** The window stands there empty until its page is told what to `load`. */
  openWindow(options: WindowOptions): Promise<ShellWindow>
  /** The address that a page has after `load(document)`. */
  addressOf(document: string): string
  /**
   * Shows a web page in a window that shares nothing with the program's own: no bridge, no sign-ins,
   * no permissions. Only http and https. Fails, with its window closed, when the page can't be loaded.
   */
  openExternalPage(options: ExternalPageOptions): Promise<void>
  /**
   * A whole HTML document as a PDF file with its title and author, in pieces: to join those of a book of
   * photos would take long.
   */
  printToPdf(html: string, options?: PrintOptions): Promise<readonly Uint8Array[]>
  /** Opens an address in the system's browser or mail program, or a file or folder in its program. */
  openInSystem(target: string): Promise<void>
  /** Shows a file or folder in the system's file manager, selected where that is possible. */
  showInFolder(path: string): Promise<void>
  /** Moves a file or folder to the system's trash, from where the user can put it back. */
  moveToTrash(path: string): Promise<void>
  quit(): void
  /**
   * From here on SIGTERM, SIGINT and SIGHUP ask for a quit. Until then they end the process at once, as a
   * program that does not follow its quits yet would go on with its start.
   */
  quitOnSignals(): void
  /** Ends the process at once: no window is asked, nothing is held. */
  exit(code: number): void
  /** Starts the program again once this process has ended: as it was started, unless told how. */
  relaunchOnExit(program?: Command): void
  /** For when the user, asked by a window, has decided to stay. */
  cancelRelaunch(): void
}

export type Command = { readonly command: string; readonly args: readonly string[] }

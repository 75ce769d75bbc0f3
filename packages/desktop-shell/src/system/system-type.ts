import type { OpenDialogOptions, SaveDialogOptions } from '../types'

/** All in which the operating systems differ for the shell; where browsers lie is in `find-browser`. */
export type System = {
  userDataFolder(name: string): string
  documentsFolder(): string
  /** An address that one process at a time can listen on. */
  lockAddress(name: string, userDataFolder: string): string
  /** Opens an address, a file or a folder in the program that the user has for it. */
  open(target: string): Promise<void>
  showInFolder(path: string): Promise<void>
  moveToTrash(path: string): Promise<void>
  /** Whether pages get their files from `chooseFiles` too, rather than from the browser's own dialog. */
  readonly replacesFileChooser: boolean
  /** The paths chosen, or none when the dialog was dismissed. */
  chooseFiles(options: OpenDialogOptions): Promise<string[]>
  chooseNewFile(options: SaveDialogOptions): Promise<string | null>
  /** Settles when the dialog is dismissed. */
  showError(title: string, message: string): Promise<void>
}

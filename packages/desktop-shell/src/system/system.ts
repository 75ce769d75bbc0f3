import type { OpenDialogOptions, SaveDialogOptions } from '../types'
import { linux } from './linux'
import { macos } from './macos'
import { windows } from './windows'

/** All in which the operating systems differ for the shell; where browsers lie is in `find-browser`. */
export type System = {
  userDataFolder(name: string): string
  /** An address that one process at a time can listen on. */
  lockAddress(name: string, userDataFolder: string): string
  /** Opens an address, a file or a folder in the program that the user has for it. */
  open(target: string): Promise<void>
  showInFolder(path: string): Promise<void>
  moveToTrash(path: string): Promise<void>
  /** The paths chosen, or none when the dialog was dismissed. */
  chooseFiles(options: OpenDialogOptions): Promise<string[]>
  chooseNewFile(options: SaveDialogOptions): Promise<string | null>
}

const systems: Partial<Record<NodeJS.Platform, System>> = { darwin: macos, win32: windows }

export const system: System = systems[process.platform] ?? linux

/** Where a program of this name keeps what belongs to the current user. */
export const userDataFolder = (name: string) => system.userDataFolder(name)

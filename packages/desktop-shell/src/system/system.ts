import { linux } from './linux'
import { macos } from './macos'
import type { System } from './system-type'
import { windows } from './windows'

const systems: Partial<Record<NodeJS.Platform, System>> = { darwin: macos, win32: windows }

export const system: System = systems[process.platform] ?? linux

/** Where a program of this name keeps what belongs to the current user. */
export const userDataFolder = (name: string) => system.userDataFolder(name)

/** Where the current user keeps documents. */
export const documentsFolder = () => system.documentsFolder()

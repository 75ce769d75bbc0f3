import { join } from 'node:path'
import { APP_NAME } from '@content/product'
import { createShell, userDataFolder } from '@desktop-shell'
import { findProgramFolder } from './utils/program-folder'

export const programFolder = findProgramFolder()
export const userData = process.env.LARKSPINE_USER_DATA_DIR || userDataFolder(APP_NAME)

export const shell = createShell({
  name: APP_NAME,
  userDataFolder: userData,
  pagesFolder: join(programFolder, 'dist', 'pages'),
  bridgeScript: join(programFolder, 'dist', 'preload', 'preload.js'),
})

/** Whether this is the only one that runs. `program.ts` reports a failure. */
export const shellStart = shell.start()

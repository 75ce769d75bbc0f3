import { homedir } from 'node:os'
import { join } from 'node:path'
import { appDirectoryName } from '../../storage/setup-record'

/* Early releases copied all that lay beside the database, and the set-up, into each backup. */

export const PROJECTS_FOLDER = 'projects'
export const LEGACY_SETUP_FILE = 'setup.json'

/** Early releases kept their set-up in the user's home. */
export const getRootDir = () => join(homedir(), appDirectoryName)

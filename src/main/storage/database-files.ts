import { WORKSPACE_DB_FILE } from './setup-record'

/** The live database, its log and the log's index. One without the others would lose text. */
export const DATABASE_RUNTIME_FILES: readonly string[] = [
  WORKSPACE_DB_FILE,
  `${WORKSPACE_DB_FILE}-wal`,
  `${WORKSPACE_DB_FILE}-shm`,
]

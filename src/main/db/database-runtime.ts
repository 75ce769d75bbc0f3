export type DataMigrationOptions = {
  /** The folder that holds the database file. */
  readonly projectDir: string
  /** A verified copy of the database as it was before this run. */
  readonly verifiedStartupBackupPath?: string
}

type MigrationDebugInfo = {
  readonly isDev: boolean
  readonly processCwd: string
  readonly appPath: string
  readonly __dirname: string
  readonly possiblePaths: Readonly<Record<string, string>>
}

/** What start-up knows about the shipped schema migrations. */
export type DatabaseRuntime = {
  /** None when they were not found anywhere. */
  readonly migrationsFolder: string | null
  /** Where they were looked for. */
  readonly migrationDebugInfo: Partial<MigrationDebugInfo>
  /** Handed in from above, since they need the areas' operations. A new workspace needs none. */
  readonly runDataMigrations?: (options: DataMigrationOptions) => void
}

let runtime: DatabaseRuntime | null = null

export function initializeDatabaseRuntime(databaseRuntime: DatabaseRuntime): void {
  runtime = databaseRuntime
}

export function getDatabaseRuntime(): DatabaseRuntime {
  if (!runtime) throw new Error('Database runtime has not been initialized')
  return runtime
}

export function getMigrationsFolder(): string {
  const { migrationsFolder } = getDatabaseRuntime()
  if (migrationsFolder) return migrationsFolder
  throw new Error('The schema migrations were not found, so the database was left alone.')
}

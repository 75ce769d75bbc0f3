/*
 * Tells drizzle-kit where the SQLite table definitions are and where migrations go.
 */
import { defineConfig } from 'drizzle-kit'

/**
 * The glob matches only .ts files directly inside schemas, so a table defined in a subfolder gets
 * no migration unless one of these files re-exports it.
 */
export default defineConfig({
  dialect: 'sqlite',
  schema: './src/shared/db/schemas/*.ts',
  out: './migrations',
})

import { type Database, getDb, inTransaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { workspaceProfileTable } from '@shared/db/schemas/workspace'
import { isRecord } from '@shared/utils/is-record'
import { parseJson } from '@shared/utils/parse-json'

/** By action: the key chords that replace the built-in ones, or null for none at all. */
export type ShortcutOverrides = Readonly<Record<string, readonly string[] | null>>
export type ShortcutPreferences = { readonly overrides: ShortcutOverrides }

/** The workspace has one profile row, which may not have been needed yet. */
export function ensureProfile(database: Database): void {
  database.insert(workspaceProfileTable).values({ id: 1 }).onConflictDoNothing().run()
}

const isOverride = (value: unknown) =>
  value === null || (Array.isArray(value) && value.every(chord => typeof chord === 'string'))

/** What can't be used is left out, so that a damaged entry never costs the writer the others. */
export function parseShortcutOverrides(stored: string | null): ShortcutOverrides {
  const overrides = parseJson(stored)
  if (!isRecord(overrides)) return {}
  const usable = Object.entries(overrides).filter(([, value]) => isOverride(value))
  return Object.fromEntries(usable) as ShortcutOverrides
}

/** Stores no row: sync and a running restore would count that as a change. */
export function getShortcutPreferences(): ShortcutPreferences {
  const profile = getDb().select().from(workspaceProfileTable).get()
  return { overrides: parseShortcutOverrides(profile?.shortcut_overrides ?? null) }
}

export function updateShortcutPreferences(overrides: ShortcutOverrides): ShortcutPreferences {
  return inTransaction(transaction => {
    ensureProfile(transaction)
    transaction
      .update(workspaceProfileTable)
      .set({ shortcut_overrides: JSON.stringify(overrides), updated_at: now })
      .run()
    return { overrides }
  })
}

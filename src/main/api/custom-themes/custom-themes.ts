/*
 * Stores the writer's own themes in the workspace database and turns their rows into `CustomTheme`
 * objects. Creating and updating pass the input through `normalizeInput`, which checks it and
 * serialises tokens and options to JSON. Both answer with the written row read through `fromDb`,
 * so the caller gets the stored form and not its own input back. Listing uses the same conversion
 * but drops rows that fail it.
 */
import { getDb, inTransaction } from '@main/db/database'
import { debugLogger } from '@main/utils/logger'
import { now } from '@shared/db/columns'
import { customThemesTable as themes } from '@shared/db/schemas/workspace'
import { byName } from '@shared/utils/by-name'
import { firstFree } from '@shared/utils/first-free'
import type { CustomTheme } from '@themes/theme/appearance'
import { isBundledThemeId } from '@themes/theme/built-in-themes'
import { assertValidThemeSlug, slugifyThemeName } from '@themes/theme/theme-names'
import { parseThemeOptions } from '@themes/theme/theme-options'
import { parseThemeTokens } from '@themes/theme/theme-tokens'
import { eq, ne } from 'drizzle-orm'

export type ThemeInput = {
  readonly name: string
  /** Made from the name when absent. */
  readonly slug?: string | null
  /**
   * The type promises nothing about the shape; `parseThemeTokens` checks it at run time.
   */
  readonly tokens: unknown
  readonly options?: unknown
}

/** One unreadable row, from a newer version perhaps, doesn't take the other themes away. */
export function listCustomThemes(): CustomTheme[] {
  const rows = getDb().select().from(themes).all().sort(byName)
  // A failing row answers with an empty list, which `flatMap` flattens away, so no gap is left in
  // the result.
  return rows.flatMap(row => {
    try {
      return [fromDb(row)]
    } catch (error) {
      debugLogger.database('warn', 'Skipped an unreadable custom theme', { slug: row.slug, error })
      return []
    }
  })
}

export function createCustomTheme(input: ThemeInput): CustomTheme {
  // Normalised before the transaction opens, so refused input doesn't start a write.
  const columns = normalizeInput(input)
  return fromDb(inTransaction(tx => tx.insert(themes).values(columns).returning().get()))
}

/** The slug never changes: projects and preferences name the theme by it. */
export function updateCustomTheme(id: number, input: ThemeInput): CustomTheme {
  return inTransaction(transaction => {
    // Read in the same transaction as the update, so the check and the write see the same row.
    const stored = transaction.select().from(themes).where(eq(themes.id, id)).get()
    if (!stored) throw new Error('Custom theme not found.')
    const columns = { ...normalizeInput({ ...input, slug: stored.slug }), updated_at: now }
    return fromDb(
      transaction.update(themes).set(columns).where(eq(themes.id, id)).returning().get(),
    )
  })
}

export function deleteCustomTheme(id: number): void {
  inTransaction(transaction => transaction.delete(themes).where(eq(themes.id, id)).run())
}

/** The slug under which a deleted theme comes back. */
export function freeThemeSlug(id: number, slug: string): string {
  // The theme's own row is left out, or its own slug would count as taken. If another row holds
  // 'fog', the candidates go on as 'fog-' and a number.
  const others = getDb().select().from(themes).where(ne(themes.id, id)).all()
  return firstFree(
    slug,
    slug => others.some(other => other.slug === slug),
    number => `${slug}-${number}`,
  )
}

function normalizeInput(input: ThemeInput) {
  const name = input.name.trim()
  const slug = slugifyThemeName(input.slug ?? name)
  // Comes before the slug check so that a blank name gets its own message. A name such as '!!!'
  // passes here and is refused there.
  if (!name) throw new Error('Theme name is required.')
  assertValidThemeSlug(slug)
  if (isBundledThemeId(slug)) throw new Error('Theme name conflicts with a bundled theme.')
  const tokens = JSON.stringify(parseThemeTokens(input.tokens))
  return { name, slug, tokens, options: JSON.stringify(parseThemeOptions(input.options)) }
}

/**
 * Tokens and options are parsed again on the way out, so a damaged column throws here and the
 * caller decides what that means.
 */
const fromDb = (row: typeof themes.$inferSelect): CustomTheme => ({
  id: row.id,
  name: row.name,
  slug: row.slug,
  tokens: parseThemeTokens(row.tokens),
  options: parseThemeOptions(row.options),
  createdAt: row.created_at.getTime(),
  updatedAt: row.updated_at.getTime(),
})

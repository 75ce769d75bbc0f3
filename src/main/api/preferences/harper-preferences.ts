/*
 * Keeps a JSON map of grammar rule overrides per project and checks it on reading as well as
 * before writing. A change reads the map, replaces one entry, stores the whole map and touches the
 * project, all in one transaction, so the map it builds on is the one it replaces.
 */
import { type DatabaseReader, getDb, inTransaction } from '@main/db/database'
import { harperPreferencesTable } from '@shared/db/schemas/editor-preferences'
import { projectsTable } from '@shared/db/schemas/project'
import { eq } from 'drizzle-orm'
import { z } from 'zod'
import { touchProjectInDatabase } from '../project-activity/touch-project'

/**
 * '1st' fails because the first character has to be a letter; digits and underscores may follow.
 */
const ruleSchema = z
  .string()
  .max(160)
  .regex(/^[a-z][a-z0-9_]*$/i, 'Invalid grammar rule')

const ruleOverridesSchema = z
  .record(ruleSchema, z.boolean())
  .refine(overrides => Object.keys(overrides).length <= 1000, 'Too many grammar rules')

export const harperRuleChangeSchema = z.strictObject({
  projectId: z.int().positive(),
  rule: ruleSchema,
  disabled: z.boolean(),
})

/** The rules of the grammar checker that a project has switched off. */
export type HarperPreferences = {
  readonly projectId: number
  readonly ruleOverrides: Readonly<Record<string, boolean>>
}

/**
 * Starts from the project and joins the preferences, so that a missing project (no row, an error)
 * differs from one without preferences (null, read as '{}'). Stored text that is not JSON or
 * breaks the schema throws too.
 */
function readRuleOverrides(projectId: number, database: DatabaseReader) {
  const row = database
    .select({ id: projectsTable.id, overrides: harperPreferencesTable.rule_overrides })
    .from(projectsTable)
    .leftJoin(harperPreferencesTable, eq(harperPreferencesTable.project_id, projectsTable.id))
    .where(eq(projectsTable.id, projectId))
    .get()
  if (!row) throw new Error('Project not found')
  return ruleOverridesSchema.parse(JSON.parse(row.overrides ?? '{}'))
}

export const getHarperPreferences = (projectId: number): HarperPreferences => ({
  projectId,
  ruleOverrides: readRuleOverrides(projectId, getDb()),
})

export function setHarperRule({
  projectId,
  rule,
  disabled,
}: z.output<typeof harperRuleChangeSchema>): HarperPreferences {
  return inTransaction(transaction => {
    // The rule is taken out first, so enabling it leaves no entry instead of a true: { A: false }
    // becomes {} once A is enabled.
    const { [rule]: _, ...others } = readRuleOverrides(projectId, transaction)
    // Checks the new map against the limit before anything is written: adding a rule to a map of
    // 1000 others throws.
    const ruleOverrides = ruleOverridesSchema.parse(
      disabled ? { ...others, [rule]: false } : others,
    )
    const rule_overrides = JSON.stringify(ruleOverrides)
    transaction
      .insert(harperPreferencesTable)
      .values({ project_id: projectId, rule_overrides })
      .onConflictDoUpdate({ target: harperPreferencesTable.project_id, set: { rule_overrides } })
      .run()
    touchProjectInDatabase(projectId, transaction)
    return { projectId, ruleOverrides }
  })
}

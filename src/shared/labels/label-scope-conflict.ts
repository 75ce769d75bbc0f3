/**
 * Describes a scope conflict: a fixed code to recognise it by, a total, and entries with a count
 * and sample names. The types themselves do not enforce the limit of 5.
 */
export const LABEL_SCOPE_CONFLICT_CODE = 'LABEL_SCOPE_CONFLICT'
export const LABEL_SCOPE_CONFLICT_SAMPLE_LIMIT = 5

export type LabelScopeConflictEntry = {
  readonly entityType: string
  readonly entityTypeLabel: string
  readonly count: number
  readonly sampleNames: readonly string[]
}

/** The assignments that a change of scopes would remove. */
export type LabelScopeConflict = {
  readonly code: typeof LABEL_SCOPE_CONFLICT_CODE
  readonly totalAffected: number
  readonly conflicts: readonly LabelScopeConflictEntry[]
}

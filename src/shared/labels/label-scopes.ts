export const LABEL_ASSIGNABLE_ENTITY_TYPES = [
  'segment',
  'image',
  'concept',
  'note',
  'kanban',
  'folder',
  'block',
] as const

/** What a label is meant for. Scopes filter and order the pickers; they forbid no assignment. */
export const LABEL_SCOPES = ['unscoped', ...LABEL_ASSIGNABLE_ENTITY_TYPES] as const

export type LabelScope = (typeof LABEL_SCOPES)[number]
export type LabelledEntityType = (typeof LABEL_ASSIGNABLE_ENTITY_TYPES)[number]

export const isLabelScope = (value: unknown): value is LabelScope =>
  LABEL_SCOPES.includes(value as LabelScope)

export const isAssignableEntityType = (value: unknown): value is LabelledEntityType =>
  LABEL_ASSIGNABLE_ENTITY_TYPES.includes(value as LabelledEntityType)

/** Takes a list or comma-separated text. "unscoped" excludes all others and is the default. */
export function normalizeLabelScopes(value: unknown): LabelScope[] {
  const trimmed = extractRawLabelScopes(value).map(item => String(item).trim())
  const scopes = [...new Set(trimmed.filter(isLabelScope))]
  return scopes.length === 0 || scopes.includes('unscoped') ? ['unscoped'] : scopes
}

export function labelScopeAllows(scopes: unknown, entityType: string): boolean {
  return normalizeLabelScopes(scopes).some(scope => scope === 'unscoped' || scope === entityType)
}

function extractRawLabelScopes(value: unknown): readonly unknown[] {
  if (Array.isArray(value)) return value
  return typeof value === 'string' ? value.split(',') : []
}

import type { labelsTable } from '../db/schemas/label'
import type { LabelScope } from './label-scopes'

export const DEFAULT_LABEL_COLOR = '#6b7280'

/** The writer sees labels as "tags". */
export type LabelRecord = typeof labelsTable.$inferSelect & {
  readonly scopes: readonly LabelScope[]
  /** The scopes joined by commas. */
  readonly scope: string
}

/** A label on an entity; `id` is the assignment's own. */
export type EntityLabelRecord = {
  readonly id: number
  readonly label_id: number
  readonly label: Pick<LabelRecord, 'id' | 'name' | 'color' | 'description' | 'scopes' | 'scope'>
}

export const normalizeLabelColor = (color: string | null | undefined) =>
  color?.trim().toLowerCase() || DEFAULT_LABEL_COLOR

/*
 * Cache keys of tags: a project's list, its usage counts and one entity's own tags.
 */
import { type Id, keysUnder } from '../keys-under'

export const labelKeys = {
  projectLabels: (projectId: Id) => ['project', projectId, 'labels'] as const,
  projectLabelUsage: (projectId: Id) => ['project', projectId, 'label-usage'] as const,
  entityLabels: keysUnder<[entityType: string, entityId: Id]>('entityLabels'),
}

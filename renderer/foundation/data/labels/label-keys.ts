import type { Id } from '../keys-under'

export const labelKeys = {
  projectLabels: (projectId: Id, ...scope: [scope?: string]) =>
    ['project', projectId, 'labels', ...scope] as const,
  projectLabelUsage: (projectId: Id) => ['project', projectId, 'label-usage'] as const,
}

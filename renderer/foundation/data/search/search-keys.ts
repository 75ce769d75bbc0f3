import { type Id, keysUnder } from '../keys-under'

export const searchKeys = {
  entityLinkTargets: keysUnder<[projectId: Id, query: string]>('entityLinkPreviewSearch'),
  entitySearch: (projectId: Id, ...query: readonly unknown[]) =>
    ['entitySearch', projectId, ...query] as const,
  globalSearch: keysUnder<[projectId: Id, text: string]>('globalSearch'),
  mentionSearch: keysUnder<[projectId: Id, query: string, limit: number | string]>('mentionSearch'),
}

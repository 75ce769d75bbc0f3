import { type Id, keysUnder } from '../keys-under'

export const searchKeys = {
  entityLinkTargets: keysUnder<[projectId: Id, query: string]>('entityLinkPreviewSearch'),
  entitySearch: (...query: readonly [] | readonly [projectId: Id, ...rest: unknown[]]) =>
    ['entitySearch', ...query] as const,
  globalSearch: keysUnder<[projectId: Id, text: string]>('globalSearch'),
  mentionSearch: keysUnder<[projectId: Id, query: string, limit: number | string]>('mentionSearch'),
}

/*
 * Turns whatever is stored for a project's optional modules into a complete set of booleans. The
 * module list is the one source: ids, types and defaults are derived from it. Serializing, the
 * single check and the filter all pass through `resolveProjectFeatureFlags`, so they agree on how
 * faulty or absent values are read.
 */
import { isRecord } from '../utils/is-record'
import { parseJson } from '../utils/parse-json'

/** The optional modules of a project. Switching one off hides its screens and deletes nothing. */
export const FEATURE_MODULES = [
  { id: 'harper', defaultEnabled: false },
  { id: 'timeline', defaultEnabled: true },
  { id: 'manuscript', defaultEnabled: true },
  { id: 'storygraph', defaultEnabled: true },
  { id: 'kanban', defaultEnabled: false },
  { id: 'map', defaultEnabled: true },
  { id: 'music', defaultEnabled: false },
] as const satisfies readonly FeatureModule[]

type FeatureModule = {
  readonly id: string
  readonly defaultEnabled: boolean
}

export type FeatureModuleId = (typeof FEATURE_MODULES)[number]['id']
export type FeatureFlags = Readonly<Record<FeatureModuleId, boolean>>

export const FEATURE_MODULE_IDS: readonly FeatureModuleId[] = FEATURE_MODULES.map(({ id }) => id)

/**
 * `Object.fromEntries` forgets the key names; the cast holds because the loop visits each module
 * in the list.
 */
const mapFlags = (flagOf: (module: (typeof FEATURE_MODULES)[number]) => boolean) =>
  Object.fromEntries(FEATURE_MODULES.map(module => [module.id, flagOf(module)])) as FeatureFlags

export const DEFAULT_FEATURE_FLAGS = mapFlags(module => module.defaultEnabled)

/** All seven switches of a project, from its `feature_flags` as a map or as stored text. */
export function resolveProjectFeatureFlags(stored: unknown): FeatureFlags {
  const flags = typeof stored === 'string' ? parseJson(stored) : stored
  // A copy, so that callers do not share the default object.
  if (!isRecord(flags)) return { ...DEFAULT_FEATURE_FLAGS }
  return mapFlags(({ id, defaultEnabled }) => {
    const flag = flags[id]
    // Only a real boolean counts: a stored "off" or 0 gives the module's own default. Ids outside
    // the list are never looked up and so disappear.
    return typeof flag === 'boolean' ? flag : defaultEnabled
  })
}

/**
 * Without an argument this writes the defaults.
 */
export function serializeProjectFeatureFlags(flags?: unknown): string {
  return JSON.stringify(resolveProjectFeatureFlags(flags))
}

export function isFeatureEnabled(flags: unknown, moduleId: FeatureModuleId): boolean {
  return resolveProjectFeatureFlags(flags)[moduleId]
}

export function filterByEnabledModules<Item extends { readonly moduleId?: FeatureModuleId | null }>(
  items: readonly Item[],
  flags: unknown,
): Item[] {
  // Resolved once for the whole list, since stored text would otherwise be parsed again for each
  // item.
  const enabled = resolveProjectFeatureFlags(flags)
  // An item without a module belongs to none that could be off, so it stays.
  return items.filter(({ moduleId }) => !moduleId || enabled[moduleId])
}

import { isRecord } from '@shared/utils/is-record'
import { parseJson } from '@shared/utils/parse-json'

/** How the side panel of one entity is arranged. */
export interface SidebarSectionLayout {
  order: string[]
  hidden: string[]
  collapsed: string[]
}

/** Reads a stored layout against the sections a screen knows; an older form is the order alone. */
export function parseSidebarSectionLayout(
  stored: string | null | undefined,
  defaults: readonly string[],
): SidebarSectionLayout {
  const knownIn = (value: unknown) =>
    Array.isArray(value) ? [...new Set(value)].filter(id => defaults.includes(id)) : []

  const value = parseJson(stored || 'null')
  const fields = Array.isArray(value) ? { order: value } : isRecord(value) ? value : {}
  return {
    order: [...new Set([...knownIn(fields.order), ...defaults])],
    hidden: knownIn(fields.hidden),
    collapsed: knownIn(fields.collapsed),
  }
}

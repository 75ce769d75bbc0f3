import { readFileSync, renameSync } from 'node:fs'
import { join } from 'node:path'
import type { z } from 'zod'
import { debugLogger } from '../utils/logger'
import { writeFileAtomicSync } from './atomic-write'
import { isNotFoundError } from './folder-access'

/** Small settings of this computer, by key. What was read stays in memory, so reading costs nothing. */
export type SettingsStore<Settings> = {
  get<Key extends keyof Settings>(key: Key): Settings[Key] | undefined
  /** On disk when it returns; a value that breaks the schema throws and changes nothing. */
  set<Key extends keyof Settings>(key: Key, value: Settings[Key]): void
  delete(key: keyof Settings): void
}

type Schemas = Readonly<Record<string, z.ZodType>>
export type SettingsOf<S extends Schemas> = { readonly [Key in keyof S]: z.output<S[Key]> }

/** Opens the store `<folder>/<name>.json`. Keys that no schema names are kept as they are. */
export function openSettingsStore<S extends Schemas>(
  folder: string,
  name: string,
  schemas: S,
): SettingsStore<SettingsOf<S>> {
  const file = join(folder, `${name}.json`)
  let settings = withoutMisfits(readSettings(file), schemas, name)

  const replace = (changed: Record<string, unknown>) => {
    writeFileAtomicSync(file, `${JSON.stringify(changed, null, 2)}\n`)
    settings = changed
  }

  return {
    get: key => settings[key as string] as SettingsOf<S>[typeof key] | undefined,
    set: (key, value) => replace({ ...settings, [key]: schemas[key as string]?.parse(value) }),
    delete: key => {
      const { [key as string]: _removed, ...rest } = settings
      replace(rest)
    },
  }
}

function readSettings(file: string): Record<string, unknown> {
  let text: string
  try {
    text = readFileSync(file, 'utf8')
  } catch (error) {
    if (isNotFoundError(error)) return {}
    throw error
  }
  try {
    const settings: unknown = JSON.parse(text)
    if (typeof settings === 'object' && settings !== null) return { ...settings }
  } catch {}
  // kept beside the new one: it may be the only place that still names the writer's workspace
  const aside = `${file}.damaged-${Date.now()}`
  renameSync(file, aside)
  debugLogger.system('error', 'A settings file was not readable and has been set aside', { aside })
  return {}
}

function withoutMisfits(settings: Record<string, unknown>, schemas: Schemas, name: string) {
  const fitting = { ...settings }
  for (const [key, schema] of Object.entries(schemas)) {
    if (!(key in settings)) continue
    const outcome = schema.safeParse(settings[key])
    if (outcome.success) {
      fitting[key] = outcome.data
      continue
    }
    delete fitting[key]
    debugLogger.system('warn', `The setting ${key} of ${name} is not usable`, outcome.error)
  }
  return fitting
}

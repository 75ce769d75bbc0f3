import { spawnSync } from 'node:child_process'

/**
 * Variables under which programs on Linux read and answer paths with letters such as "ö". Many go by
 * the locale, and one that is not installed counts as "C", which has only those of English.
 */
export function utf8Locale(): Readonly<Record<string, string>> {
  if (process.platform !== 'linux') return {}
  const charmap = spawnSync('locale', ['charmap'], { encoding: 'utf8' }).stdout?.trim()
  if (!charmap || charmap === 'UTF-8') return {}
  const { LANGUAGE, LC_ALL, LC_MESSAGES, LANG } = process.env
  return { LC_ALL: 'C.UTF-8', LANGUAGE: LANGUAGE || LC_ALL || LC_MESSAGES || LANG || '' }
}

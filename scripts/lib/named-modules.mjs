import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { buildProgram, buildTool } from './build.mjs'
import { ensurePackages } from './packages.mjs'
import { projectFolder } from './run.mjs'
import { giveUp } from './say.mjs'

/**
 * Builds the files `<folder>/NAME.<kind>.ts` and imports them one after the other: those that were
 * named, or all of them.
 */
export async function* namedModules(folder, kind, names) {
  await ensurePackages()
  await buildProgram()
  const suffix = `.${kind}.ts`
  const known = readdirSync(join(projectFolder, folder))
    .filter(file => file.endsWith(suffix))
    .map(file => file.slice(0, -suffix.length))
  for (const name of names) {
    if (known.includes(name)) continue
    giveUp(`no ${kind} is called "${name}"; there are: ${known.join(', ') || 'none yet'}`)
  }
  for (const each of names.length > 0 ? names : known) {
    const file = await buildTool(join(folder, `${each}${suffix}`))
    yield { name: each, module: await import(pathToFileURL(file).href) }
  }
}

/** `NAME --flag value --switch` as `{ names: ['NAME'], flag: 'value', switch: true }`. */
export function readArguments(args) {
  const read = { names: [] }
  const rest = [...args]
  while (rest[0] && !rest[0].startsWith('--')) read.names.push(rest.shift())
  while (rest.length > 0) {
    const flag = rest.shift().replace(/^--/, '')
    read[flag] = rest[0] && !rest[0].startsWith('--') ? rest.shift() : true
  }
  return read
}

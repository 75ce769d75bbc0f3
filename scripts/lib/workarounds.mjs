import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { listSources } from './imports.mjs'
import { projectFolder } from './run.mjs'

const TAG = /@workaround (\S+)(?: (\S+))?/

/** Comments with `@workaround PACKAGE VERSION` mark code that is only needed because of a fault in that package. */
export const findWorkarounds = (file, source) =>
  source.split('\n').flatMap((line, index) => {
    const [, name, version] = TAG.exec(line) ?? []
    return name ? [{ place: `${file}:${index + 1}`, name, version }] : []
  })

/** Those that were written for another version than the installed one, and may have become needless. */
export const findOutdatedWorkarounds = (workarounds, installed) =>
  workarounds.flatMap(({ place, name, version }) =>
    installed[name] === version
      ? []
      : [
          `${place}: a workaround for ${name} ${version}; ${installed[name] ?? 'none'} is installed. Is it still needed?`,
        ],
  )

export function checkWorkarounds() {
  const read = file => readFileSync(join(projectFolder, file), 'utf8')
  const { packages } = JSON.parse(read('package-lock.json'))
  const installed = Object.fromEntries(
    Object.entries(packages).map(([path, { version }]) => [
      path.replace('node_modules/', ''),
      version,
    ]),
  )
  const workarounds = listSources().flatMap(file => findWorkarounds(file, read(file)))
  return findOutdatedWorkarounds(workarounds, installed)
}

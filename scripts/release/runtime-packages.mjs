import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'
import { projectFolder } from '../lib/run.mjs'

const manifestOf = folder => JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'))

/** The folders of the packages that the main process loads, with all that they need in their turn. */
export function findRuntimePackages() {
  const bundle = join(projectFolder, 'dist', 'main')
  const code = readdirSync(bundle, { recursive: true })
    .filter(file => file.endsWith('.js'))
    .map(file => readFileSync(join(bundle, file), 'utf8'))
    .join('\n')
  const imported = [
    ...code.matchAll(/(?:\bfrom|\bimport\(?|\brequire\(|\bresolve\() ?["']([^"']+)["']/g),
  ].map(([, name]) => name)
  // the speller puts the names of its dictionaries together at run time
  const isLoaded = name =>
    name.startsWith('dictionary-') ||
    imported.some(each => each === name || each.startsWith(`${name}/`))
  const found = new Set()
  for (const name of Object.keys(manifestOf(projectFolder).dependencies).filter(isLoaded))
    collect(name, projectFolder, found)
  return [...found].map(folder => relative(projectFolder, folder))
}

function collect(name, from, found) {
  const folder = findPackage(name, from)
  // optional packages are installed only for their own system
  if (!folder || found.has(folder)) return
  found.add(folder)
  const { dependencies, optionalDependencies, peerDependencies, peerDependenciesMeta } =
    manifestOf(folder)
  const peers = Object.keys(peerDependencies ?? {}).filter(
    peer => !peerDependenciesMeta?.[peer]?.optional,
  )
  for (const needed of [...Object.keys({ ...dependencies, ...optionalDependencies }), ...peers])
    collect(needed, folder, found)
}

function findPackage(name, from) {
  const folder = join(from, 'node_modules', name)
  if (existsSync(folder)) return folder
  return dirname(from) === from ? null : findPackage(name, dirname(from))
}

import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { projectFolder } from '../run.mjs'
import { collectIcons } from './collect-icons.mjs'

/** A group loads as a whole when one of its icons is drawn. */
const GROUP_LENGTH = 48_000

/**
 * Reading fifteen thousand icons takes seconds. They change only with the packages, and installing
 * those removes this file.
 */
const cacheFile = join(projectFolder, 'node_modules', '.cache', 'larkspine', 'icons.json')

export async function readIcons() {
  if (existsSync(cacheFile)) return JSON.parse(readFileSync(cacheFile, 'utf8'))
  const icons = await collectIcons()
  mkdirSync(dirname(cacheFile), { recursive: true })
  const pending = `${cacheFile}.${process.pid}`
  writeFileSync(pending, JSON.stringify(icons))
  renameSync(pending, cacheFile) // another build or test run may read it meanwhile
  return icons
}

let served

/** Read once, when a page first needs an icon. */
const servedIcons = () => {
  served ??= readIcons().then(({ drawings, ...names }) => ({
    groups: toGroups(drawings),
    ...names,
  }))
  return served
}

/** Neighbours in the alphabet share a group, so that a page of the icon picker needs only a few. */
function toGroups(drawings) {
  const groups = []
  let length = GROUP_LENGTH
  for (const name of Object.keys(drawings).sort()) {
    if (length >= GROUP_LENGTH) {
      groups.push({})
      length = 0
    }
    groups.at(-1)[name] = drawings[name]
    length += drawings[name].length
  }
  return groups
}

const asJson = value => `JSON.parse(${JSON.stringify(JSON.stringify(value))})`

const modules = {
  /** Where each group begins, and how to load it. */
  groups: ({ groups }) => {
    const loaders = groups.map((_, index) => `() => import('virtual:icons/${index}')`)
    return `export const firstNames = ${asJson(groups.map(group => Object.keys(group)[0]))}
export const loadGroup = [${loaders.join(',\n')}]`
  },
  pickable: ({ pickable }) => `export const names = ${asJson(pickable)}`,
  marks: ({ marks }) => `export const names = ${asJson(marks)}`,
}

/** Serves the icon sets of the packages as modules that pages load piece by piece. */
export const iconModules = () => ({
  name: 'icon-modules',
  resolveId: id => (id.startsWith('virtual:icons/') ? `\0${id}` : null),
  async load(id) {
    if (!id.startsWith('\0virtual:icons/')) return null
    const part = id.slice('\0virtual:icons/'.length)
    const icons = await servedIcons()
    return modules[part]?.(icons) ?? `export default ${asJson(icons.groups[Number(part)])}`
  },
})

import { execFileSync } from 'node:child_process'
import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'
import { aliases } from './aliases.mjs'
import { projectFolder } from './run.mjs'

const belowPages = ['src/shared', 'packages/themes', 'packages/content']

const pageRoom = (name, knows) => ({
  folder: `renderer/${name}`,
  knows: [...belowPages, ...knows.map(room => `renderer/${room}`)],
})

/**
 * Which room may import which, the most exact folder first. A room may always import itself; `types`
 * are rooms of which only types may be known.
 */
const rooms = [
  { folder: 'src/shared', knows: [] },
  { folder: 'packages/themes', knows: [] },
  { folder: 'packages/content', knows: [] },
  { folder: 'packages/desktop-shell', knows: [] },
  {
    folder: 'src/preload',
    knows: ['packages/desktop-shell', 'src/shared'],
    types: ['src/main/routes'],
  },
  { folder: 'src/main/storage', knows: ['src/shared', 'src/main/utils'] },
  { folder: 'src/main/utils', knows: ['src/shared'] },
  {
    folder: 'src/main/ipc',
    knows: ['packages/desktop-shell', 'src/shared', 'src/main/utils'],
  },
  {
    folder: 'src/main/db',
    knows: [
      'src/shared',
      'packages/themes',
      'src/main/storage',
      'src/main/utils',
      'src/main/api',
      'src/main/document-history',
    ],
  },
  { folder: 'src/main', knows: ['src/shared', 'packages', 'src/preload'] },
  {
    folder: 'renderer/foundation',
    knows: belowPages,
    types: ['src/preload', 'src/main/ipc', 'src/main/routes'],
  },
  pageRoom('workspace', ['foundation']),
  pageRoom('editor', ['foundation', 'workspace']),
  pageRoom('features', ['foundation', 'workspace', 'editor']),
  pageRoom('sidebar', ['foundation', 'workspace', 'editor', 'features']),
  // each screen is a room of its own: what two of them need belongs in `features`
  ...readdirSync(join(projectFolder, 'renderer/screens')).map(screen =>
    pageRoom(`screens/${screen}`, ['foundation', 'workspace', 'editor', 'features', 'sidebar']),
  ),
  { folder: 'renderer', knows: belowPages },
]

const isBelow = (path, folder) => path === folder || path.startsWith(`${folder}/`)
const roomOf = path => rooms.find(room => isBelow(path, room.folder))

const importPattern =
  /^\s*(?:import|export)\s+(type\s+)?(?:[^'"]*?\sfrom\s+)?['"]([^'"]+)['"]|import\(\s*['"]([^'"]+)['"]\s*\)/gm

function resolveImport(file, name) {
  if (name.startsWith('.')) return relative(projectFolder, join(projectFolder, dirname(file), name))
  for (const { find, replacement } of aliases) {
    const isMatch = typeof find === 'string' ? name === find : find.test(name)
    if (isMatch) return relative(projectFolder, name.replace(find, replacement))
  }
  return null
}

/** One line for each import that crosses a border it may not cross. */
export function findForbiddenImports() {
  const files = execFileSync(
    'git',
    ['ls-files', '--cached', '--others', '--exclude-standard', '*.ts', '*.tsx'],
    { cwd: projectFolder, encoding: 'utf8' },
  )
  return files
    .split('\n')
    .filter(file => file && !/\.test\.tsx?$|\/testing\//.test(file))
    .flatMap(forbiddenImportsOf)
}

function forbiddenImportsOf(file) {
  const room = roomOf(file)
  if (!room) return []
  const source = readFileSync(join(projectFolder, file), 'utf8')
  const found = []
  for (const [, typeOnly, from, dynamic] of source.matchAll(importPattern)) {
    const target = resolveImport(file, from ?? dynamic)
    if (target === null) continue
    const known = [room.folder, ...room.knows, ...(typeOnly ? (room.types ?? []) : [])]
    if (!known.some(folder => isBelow(target, folder)))
      found.push(`${file} must not import ${target}`)
  }
  return found
}

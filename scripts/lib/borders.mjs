import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { projectFolder } from './run.mjs'

const belowPages = ['src/shared', 'packages/themes', 'packages/content', 'packages/word-layout']

const pageRoom = (name, knows) => ({
  folder: `renderer/${name}`,
  knows: [...belowPages, ...knows.map(room => `renderer/${room}`)],
})

/**
 * Which room may import which, the most exact folder first. A room may always import itself; `types`
 * are rooms of which only types may be known, and `except` are folders that it must not know after all.
 */
const rooms = [
  { folder: 'src/shared/docx', knows: ['src/shared', 'packages/themes'] },
  { folder: 'src/shared', knows: [] },
  { folder: 'packages/themes', knows: [] },
  { folder: 'packages/content', knows: [] },
  { folder: 'packages/word-layout', knows: [] },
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
    knows: ['src/shared', 'packages/themes', 'src/main/storage', 'src/main/utils'],
  },
  { folder: 'src/main/program.ts', knows: ['src/shared', 'packages', 'src/main'] },
  { folder: 'src/main/routes', knows: ['src/shared', 'packages', 'src/main'] },
  {
    folder: 'src/main/windows',
    knows: ['src/shared', 'packages', 'src/main'],
    except: ['src/main/routes'],
  },
  {
    folder: 'src/main',
    knows: ['src/shared', 'packages'],
    except: ['src/main/routes', 'src/main/ipc'],
  },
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

/** One line for each import that crosses a border it may not cross. */
export function findForbiddenImports(imports) {
  return imports
    .filter(each => !isAllowed(each))
    .map(({ file, target }) => `${file} must not import ${target}`)
}

function isAllowed({ file, target, isTypeOnly }) {
  const room = roomOf(file)
  if (!room) return true
  const isIn = folders => folders?.some(folder => isBelow(target, folder))
  if (isIn(room.except)) return false
  return isIn([room.folder, ...room.knows]) || (isTypeOnly && isIn(room.types))
}

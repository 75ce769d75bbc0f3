import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { listSources } from './imports.mjs'
import { projectFolder } from './run.mjs'

const OWN_SEARCH = /LowerCase\(\)\s*\.includes\(/g

/** Lists that look for names in a way of their own: there, Enter took Brook for Rook, and nobody found Łukasz. */
export const findOwnSearches = (file, source) =>
  Array.from(source.matchAll(OWN_SEARCH), ({ index }) => {
    const line = source.slice(0, index).split('\n').length
    return `${file}:${line}: use \`findNames\` or \`isTypedIn\` of src/shared/search/find-names.ts`
  })

export const checkSearches = () =>
  listSources()
    .filter(file => file.startsWith('renderer/') && !/\.test\.tsx?$/.test(file))
    .flatMap(file => findOwnSearches(file, readFileSync(join(projectFolder, file), 'utf8')))

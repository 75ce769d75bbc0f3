import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { projectFolder } from './run.mjs'

const MODULE_ID = 'virtual:help-titles'
const pagesFolder = join(projectFolder, 'packages/content/help/pages')

/** Slug and title of every help page; the first line of each holds the title. */
export const readHelpTitles = () =>
  Object.fromEntries(
    readdirSync(pagesFolder, { recursive: true })
      .map(path => path.replaceAll('\\', '/'))
      .filter(path => path.endsWith('.md'))
      .sort()
      .map(path => [
        path.replace(/\.md$/, ''),
        /^# (.+)/.exec(readFileSync(join(pagesFolder, path), 'utf8'))?.[1].trim() ?? path,
      ]),
  )

/** Serves the titles alone: tabs name help pages long before anybody opens one. */
export const helpTitles = () => ({
  name: 'help-titles',
  resolveId: id => (id === MODULE_ID ? `\0${id}` : null),
  load: id =>
    id === `\0${MODULE_ID}`
      ? `export const helpTitles = ${JSON.stringify(readHelpTitles())}`
      : null,
})

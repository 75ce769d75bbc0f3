/*
 * Gathers the licence texts of the packages that a release holds and serves them to pages as a
 * virtual module. The lock file says which packages there are, and their installed folders supply
 * the texts. Fonts, dictionaries and `harper.js` get entries of their own, and what remains is
 * joined as software. All of it is read when the module is loaded, so the packages have to be
 * installed by then.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { projectFolder } from './run.mjs'

const MODULE_ID = 'virtual:license-notices'
const LICENSE_FILE = /^(licen[sc]e|copying|notice)/i
const FONT_LICENSES = { 'OFL-1.1': 'SIL OFL 1.1', 'UFL-1.0': 'Ubuntu Font Licence 1.0' }

/** Development packages whose own code ends up in the pages. */
const SHIPPED_TOOLS = ['tailwindcss']

const readJson = (...path) => JSON.parse(readFileSync(join(...path), 'utf8'))

/** Every installed package of the lock file that a release holds, once for each version. */
function shippedPackages() {
  const { packages } = readJson(projectFolder, 'package-lock.json')
  const shipped = Object.entries(packages).flatMap(([path, { version, license, ...entry }]) => {
    const dev = entry.dev || entry.devOptional
    const name = path.split('node_modules/').at(-1)
    const folder = join(projectFolder, path)
    // The empty path is the project itself. Entries without a folder are skipped, as their texts
    // could not be read.
    const isShipped = path !== '' && (!dev || SHIPPED_TOOLS.includes(name)) && existsSync(folder)
    return isShipped ? [[`${name} ${version}`, { name, version, license, folder }]] : []
  })
  // Copies of one version in several folders share a key, so the last one stays; other versions
  // keep their own entries.
  return [...new Map(shipped).values()].sort((a, b) => a.name.localeCompare(b.name, 'en'))
}

function licenseText({ folder, license }) {
  // A folder called `licenses` matches the pattern too, and reading it as a file would throw.
  const files = readdirSync(folder, { withFileTypes: true }).filter(
    entry => entry.isFile() && LICENSE_FILE.test(entry.name),
  )
  if (files.length > 0) {
    return files.map(({ name }) => readFileSync(join(folder, name), 'utf8').trim()).join('\n\n')
  }
  // Without a licence file, a short notice is put together from `package.json`, where author and
  // repository may each be a string or an object.
  const { author, repository, homepage } = readJson(folder, 'package.json')
  const lines = [
    author && `By ${author.name ?? author}`,
    `Licensed under ${license}: https://spdx.org/licenses/${license}.html`,
    `Source: ${repository?.url ?? repository ?? homepage}`,
  ]
  return lines.filter(Boolean).join('\n')
}

const joinNotices = notices => notices.join(`\n\n${'-'.repeat(60)}\n\n`)

const noticesOf = packages =>
  joinNotices(packages.map(each => `${each.name} ${each.version}\n\n${licenseText(each)}`))

const ownDictionaries = () =>
  readFileSync(join(projectFolder, 'resources/spelling/dictionaries/NOTICE.txt'), 'utf8').trim()

function fontNotice(font) {
  const { family, license } = readJson(font.folder, 'metadata.json')
  const title = `${family} · ${FONT_LICENSES[license.type] ?? license.type}`
  return { title, text: licenseText(font) }
}

export function collectLicenseNotices() {
  const packages = shippedPackages()
  const fonts = packages.filter(({ name }) => name.startsWith('@fontsource'))
  const dictionaries = packages.filter(({ name }) => name.startsWith('dictionary-'))
  const harper = packages.find(({ name }) => name === 'harper.js')
  // Compares by identity, which works because these lists hold the same objects as `packages`.
  const credited = new Set([...fonts, ...dictionaries, harper])
  return {
    harper: { version: harper.version, text: licenseText(harper) },
    fonts: fonts.map(fontNotice).sort((a, b) => a.title.localeCompare(b.title, 'en')),
    dictionaries: joinNotices([ownDictionaries(), noticesOf(dictionaries)]),
    software: noticesOf(packages.filter(each => !credited.has(each))),
  }
}

/** Serves the licences of the shipped packages to the licences page. */
export const licenseNotices = () => ({
  name: 'license-notices',
  // The `\0` prefix marks the id as virtual, so that other plugins leave it alone; `load` answers
  // only to the prefixed form.
  resolveId: id => (id === MODULE_ID ? `\0${id}` : null),
  load: id =>
    id === `\0${MODULE_ID}`
      ? `export const notices = ${JSON.stringify(collectLicenseNotices())}`
      : null,
})

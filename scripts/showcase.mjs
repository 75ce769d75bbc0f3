/*
 * Shows the parts of the pages in their themes, served live unless --screenshot names a folder,
 * which then gets pictures of the themes listed in --themes.
 */
import { readArguments } from './lib/named-modules.mjs'
import { ensurePackages } from './lib/packages.mjs'
import { giveUp, say } from './lib/say.mjs'
import { photographShowcase, serveLiveShowcase } from './lib/showcase.mjs'

await ensurePackages()

const { screenshot, themes = 'beta,beta-dark,inkspill,bauhaus' } = readArguments(
  process.argv.slice(2),
)
if (!screenshot) {
  say(`every part of the pages, in any theme: ${await serveLiveShowcase()}`)
} else if (screenshot === true) {
  // A bare --screenshot arrives as true and names no folder.
  giveUp('name a folder for the pictures: npm run showcase -- --screenshot FOLDER')
} else {
  await photographShowcase(screenshot, themes.split(','))
  say(`the pictures are in ${screenshot}`)
}

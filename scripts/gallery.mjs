/*
 * Shows the gallery of page parts, either live in a browser or as pictures of the chosen themes in
 * a folder.
 */
import { photographGallery, serveLiveGallery } from './lib/gallery.mjs'
import { readArguments } from './lib/named-modules.mjs'
import { ensurePackages } from './lib/packages.mjs'
import { giveUp, say } from './lib/say.mjs'

// Comes before both branches, because the gallery module loads vite only when its functions are
// called.
await ensurePackages()

const { screenshot, themes = 'beta,beta-dark,inkspill,bauhaus' } = readArguments(
  process.argv.slice(2),
)
if (!screenshot) {
  say(`every part of the pages, in any theme: ${await serveLiveGallery()}`)
} else if (screenshot === true) {
  giveUp('name a folder for the pictures: npm run gallery -- --screenshot FOLDER')
} else {
  await photographGallery(screenshot, themes.split(','))
  say(`the pictures are in ${screenshot}`)
}

/*
 * Builds the program, then holds two sizes against their limits: the compressed script of the
 * first page and the media of the help. Packages are ensured before the build starts.
 */
import { buildProgram } from './lib/build.mjs'
import { FIRST_PAGE_LIMIT_KB, firstPageKilobytes } from './lib/first-page-size.mjs'
import { HELP_MEDIA_LIMIT_MB, helpMediaMegabytes } from './lib/help-media-size.mjs'
import { ensurePackages } from './lib/packages.mjs'
import { giveUp, say } from './lib/say.mjs'

await ensurePackages()
await buildProgram()

const size = firstPageKilobytes()
say(`the first page loads ${size} kB of compressed script; ${FIRST_PAGE_LIMIT_KB} are allowed`)
// A size equal to the limit still passes.
if (size > FIRST_PAGE_LIMIT_KB) {
  giveUp('load what the first page does not show with import(), as the screens are')
}

const mediaSize = helpMediaMegabytes()
if (mediaSize > HELP_MEDIA_LIMIT_MB) {
  giveUp(`the media of the help take ${mediaSize} MB; ${HELP_MEDIA_LIMIT_MB} are allowed`)
}

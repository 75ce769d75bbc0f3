import { buildProgram } from './lib/build.mjs'
import { FIRST_PAGE_LIMIT_KB, firstPageKilobytes } from './lib/first-page-size.mjs'
import { ensurePackages } from './lib/packages.mjs'
import { giveUp, say } from './lib/say.mjs'

await ensurePackages()
await buildProgram()

const size = firstPageKilobytes()
say(`the first page loads ${size} kB of compressed script; ${FIRST_PAGE_LIMIT_KB} are allowed`)
if (size > FIRST_PAGE_LIMIT_KB) {
  giveUp('load what the first page does not show with import(), as the screens are')
}

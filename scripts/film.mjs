/*
 * Runs the recording modules one after another, prints the seconds each one reports, then the size
 * of all help media beside its limit.
 */
import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { HELP_MEDIA_LIMIT_MB, helpMediaMegabytes } from './lib/help-media-size.mjs'
import { namedModules, readArguments } from './lib/named-modules.mjs'
import { projectFolder } from './lib/run.mjs'

/** Records the films of the help and the tutorial anew, or those that are named. */
const { names } = readArguments(process.argv.slice(2))
for (const folder of ['documentation', 'tutorial'])
  mkdirSync(join(projectFolder, 'packages/content/help', folder), { recursive: true })

for await (const { name: each, module } of namedModules('recordings', 'film', names)) {
  try {
    console.log(`${each}: ${(await module.default()).toFixed(1)} s`)
  } catch (error) {
    console.error(error.message)
    // Lets the remaining films run after a failure; process.exit() at the end has no argument, so
    // it keeps this 1.
    process.exitCode = 1
  }
}
console.log(`all media: ${helpMediaMegabytes()} of ${HELP_MEDIA_LIMIT_MB} MB`)
process.exit()

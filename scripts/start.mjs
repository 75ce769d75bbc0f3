/*
 * Prepares what the program needs to run, builds it, then starts it and passes on its exit code.
 */
import { ensureBrowser, ensureDisplay, ensureFileDialogs } from './lib/browser.mjs'
import { buildProgram } from './lib/build.mjs'
import { ensurePackages } from './lib/packages.mjs'
import { run } from './lib/run.mjs'

ensureDisplay()
await ensureBrowser()
await ensureFileDialogs()
await ensurePackages()
await buildProgram()
process.exitCode = await run(process.execPath, ['--enable-source-maps', 'dist/main/main.js'])

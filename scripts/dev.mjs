import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { watch } from 'node:fs'
import { join } from 'node:path'
import { ensureBrowser, ensureDisplay, ensureFileDialogs } from './lib/browser.mjs'
import { buildProgram, sourcePaths } from './lib/build.mjs'
import { ensurePackages } from './lib/packages.mjs'
import { projectFolder } from './lib/run.mjs'
import { say } from './lib/say.mjs'

/** Editors and git write several files in a row; build once they have paused. */
const QUIET_MS = 200

const env = {
  // settings of its own, so that unfinished code never opens the developer's real workspace
  LARKSPINE_USER_DATA_DIR: join(projectFolder, '.dev-data'),
  LARKSPINE_DEVTOOLS: '1',
  ...process.env,
}

let program
let queue = Promise.resolve()
let timer

/** SIGTERM is an orderly quit: the pages save first, and the next start reopens their tabs. */
async function stop() {
  if (!program || program.exitCode !== null || program.signalCode !== null) return
  program.kill('SIGTERM')
  await once(program, 'exit')
}

async function rebuildAndRestart() {
  try {
    await buildProgram({ forDebugging: true })
  } catch (error) {
    console.error(error.message)
    return say('the build failed; waiting for the next change')
  }
  await stop()
  const args = ['--enable-source-maps', '--inspect=0', 'dist/main/main.js']
  program = spawn(process.execPath, args, { cwd: projectFolder, stdio: 'inherit', env })
  say('watching for changes; Ctrl+C ends')
}

function schedule() {
  clearTimeout(timer)
  timer = setTimeout(() => {
    queue = queue.then(rebuildAndRestart)
  }, QUIET_MS)
}

ensureDisplay()
await ensureBrowser()
await ensureFileDialogs()
await ensurePackages()
for (const path of sourcePaths) {
  watch(join(projectFolder, path), { recursive: true }, (_, file) => {
    if (!/\.(test\.tsx?|md)$/.test(file ?? '')) schedule()
  })
}
for (const signal of ['SIGINT', 'SIGTERM']) {
  process.once(signal, () => stop().then(() => process.exit()))
}
schedule()

// Lies beside `versions/` and `current` in an unpacked release. No update replaces it, so it stays small.
import { spawn } from 'node:child_process'
import { readFileSync, renameSync, writeFileSync } from 'node:fs'
import { basename, join } from 'node:path'

const root = import.meta.dirname
const currentFile = join(root, 'current')
const readCurrent = () => JSON.parse(readFileSync(currentFile, 'utf8'))

let isEnding = false

/** Returns the exit code. */
function run(version) {
  const folder = join(root, 'versions', version)
  const program = spawn(
    join(folder, basename(process.execPath)),
    [join(folder, 'dist', 'main', 'main.js')],
    { stdio: 'inherit' },
  )
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) {
    process.on(signal, () => {
      isEnding = true
      program.kill(signal)
    })
  }
  return new Promise(resolve =>
    program.once('error', () => resolve(1)).once('exit', code => resolve(code ?? 1)),
  )
}

const { version } = readCurrent()
process.exitCode = await run(version)

// A new version ends its trial before it opens the workspace; until then the old one can take over.
const after = readCurrent()
if (process.exitCode !== 0 && !isEnding && after.onTrial && after.version === version) {
  console.error(`Larkspine ${version} did not start; going back to ${after.previous}`)
  writeFileSync(`${currentFile}.pending`, JSON.stringify({ version: after.previous }), {
    flush: true,
  })
  renameSync(`${currentFile}.pending`, currentFile)
  process.exitCode = await run(after.previous)
}

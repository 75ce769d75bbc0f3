// Lies beside `versions/` and `current` in an unpacked release. No update replaces it, so it stays small.
import { spawn } from 'node:child_process'
import { readFileSync, renameSync, writeFileSync } from 'node:fs'
import { uptime } from 'node:os'
import { basename, join } from 'node:path'

const root = import.meta.dirname
const currentFile = join(root, 'current')
const readCurrent = () => JSON.parse(readFileSync(currentFile, 'utf8'))

function writeCurrent(current) {
  try {
    writeFileSync(`${currentFile}.pending`, JSON.stringify(current), { flush: true })
    renameSync(`${currentFile}.pending`, currentFile)
  } catch (error) {
    // the disk is full, or the installation belongs to another user: the next start tries again
    console.error(error.message)
  }
}

/** A trial ends before any window opens, which takes a few seconds on a slow computer. */
const TRIAL_MS = 60_000

let isEnding = false

/**
 * A new version ends its trial before it opens the workspace; until then the one before can take over.
 * It may have done so already, when the program was started twice.
 */
function isOnTrial(version) {
  try {
    const current = readCurrent()
    return current.failed === version || (current.version === version && current.onTrial === true)
  } catch {
    // the folder was moved or deleted while the program ran
    return false
  }
}

function recordTrial(version, process) {
  const current = readCurrent()
  if (current.version !== version || !current.onTrial) return
  // the program may be started twice: the first one counts
  if (current.trial && !wasBrokenOff(current)) return
  const trial = { process, startedAt: Date.now(), isSecond: current.trial !== undefined }
  writeCurrent({ ...current, trial })
}

/** Whether the computer was shut down, or the version killed, before its trial was over. */
function wasBrokenOff({ onTrial, trial }) {
  if (!onTrial || !trial) return false
  if (trial.startedAt < Date.now() - uptime() * 1000) return true
  try {
    process.kill(trial.process, 0)
    return false
  } catch (error) {
    return error.code === 'ESRCH'
  }
}

/** Returns the exit code. */
function run(version) {
  const folder = join(root, 'versions', version)
  const program = spawn(
    join(folder, basename(process.execPath)),
    [join(folder, 'dist', 'main', 'main.js')],
    { stdio: 'inherit' },
  )
  recordTrial(version, program.pid)
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) {
    process.on(signal, () => {
      isEnding = true
      program.kill(signal)
    })
  }
  const limit = setTimeout(() => isOnTrial(version) && program.kill('SIGKILL'), TRIAL_MS)
  return new Promise(resolve =>
    program.once('error', () => resolve(1)).once('exit', code => resolve(code ?? 1)),
  ).finally(() => clearTimeout(limit))
}

const current = readCurrent()
const { version, previous } = current
// That happens to a good version once. One that hangs would make the writer wait at every start.
const isGivenUp = wasBrokenOff(current) && current.trial.isSecond
if (!isGivenUp) process.exitCode = await run(version)

if (isGivenUp || (process.exitCode !== 0 && !isEnding && isOnTrial(version))) {
  console.error(`Larkspine ${version} did not start; going back to ${previous}`)
  writeCurrent({ version: previous, failed: version })
  process.exitCode = await run(previous)
}

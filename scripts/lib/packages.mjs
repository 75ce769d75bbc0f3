import { execFileSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { projectFolder, run } from './run.mjs'
import { giveUp, say } from './say.mjs'

const stamp = join(projectFolder, 'node_modules', '.larkspine-lock')

const lockDigest = () =>
  createHash('sha256')
    .update(readFileSync(join(projectFolder, 'package-lock.json')))
    .update(process.version)
    .digest('hex')

const isInstalled = () => existsSync(stamp) && readFileSync(stamp, 'utf8') === lockDigest()

/** Installs the packages of the lock file unless they are there already. */
export async function ensurePackages() {
  if (isInstalled()) return
  await ensureCompiler()
  say('installing packages; the first time this takes about two minutes')
  const npm = process.platform === 'win32' ? 'npm.cmd' : 'npm'
  const code = await run(npm, ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    env: { JOBS: 'max', ...process.env },
    shell: process.platform === 'win32',
    stdio: ['ignore', 2, 2],
  })
  if (code !== 0) giveUp('the packages could not be installed; the lines above say why')
  writeFileSync(stamp, lockDigest())
}

const has = (command, args = ['--version']) => {
  try {
    execFileSync(command, args, { stdio: 'ignore' })
    return true
  } catch {
    return false
  }
}

/** Two packages are compiled while they are installed: the database and the compression. */
async function ensureCompiler() {
  if (process.platform === 'win32') return
  const missing = ['python3', 'make', 'g++'].filter(command => !has(command))
  if (missing.length === 0) return
  if (await installSystemPackages(missing)) return
  giveUp(
    process.platform === 'darwin'
      ? 'a compiler is needed once; run: xcode-select --install'
      : `a compiler is needed once; run: sudo apt-get install ${missing.join(' ')}`,
  )
}

/** The words before a command that only an administrator may run; null when we are none. */
function asAdministrator() {
  if (process.getuid?.() === 0) return []
  return has('sudo', ['-n', 'true']) ? ['sudo', '-n'] : null
}

/** Through Debian's and Ubuntu's package manager. False when there is none, or we may not. */
export async function installSystemPackages(names, { withRecommended = true } = {}) {
  const administrator = asAdministrator()
  if (process.platform !== 'linux' || !has('apt-get') || administrator === null) return false
  say(`installing ${names.join(', ')} through the system's package manager`)
  const [command, ...before] = [...administrator, 'env', 'DEBIAN_FRONTEND=noninteractive']
  // the system's own updates may hold the package manager for a few minutes
  const patient = ['-o', 'DPkg::Lock::Timeout=600']
  const apt = (...args) =>
    run(command, [...before, 'apt-get', ...patient, ...args], { stdio: ['ignore', 'ignore', 2] })
  await apt('update', '-qq')
  const options = withRecommended ? [] : ['--no-install-recommends']
  return (await apt('install', '-y', '-qq', ...options, ...names)) === 0
}

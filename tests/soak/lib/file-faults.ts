import fs from 'node:fs'
import { syncBuiltinESMExports } from 'node:module'
import { Worker } from 'node:worker_threads'

/** Which operation goes wrong, counted from 1, and how. */
export type Fault = {
  readonly at: number
  readonly kind: 'fails' | 'kills'
}

let fault: Fault | null = null
let count = 0

/**
 * Runs the program's own work, and lets one thing go wrong that it asks of the disk or of its database
 * thread. Returns how many it asked for.
 */
export async function withFault(planned: Fault, work: () => Promise<unknown>): Promise<number> {
  fault = planned
  count = 0
  try {
    await work()
    return count
  } finally {
    fault = null
  }
}

function isStruck(): boolean {
  if (!fault) return false
  count += 1
  return count === fault.at
}

function strike(name: string): never {
  if (fault?.kind === 'kills') process.kill(process.pid, 'SIGKILL')
  throw Object.assign(new Error(`EIO: i/o error, ${name}`), { code: 'EIO' })
}

type Callable = (...args: unknown[]) => unknown

function disturb(owner: object, names: readonly string[]) {
  for (const name of names) {
    const original = Reflect.get(owner, name) as Callable
    const disturbed: Callable = function (this: unknown, ...args) {
      if (!isStruck()) return original.apply(this, args)
      if (name === 'copyFile') writeHalf(String(args[0]), String(args[1]))
      return name.endsWith('Sync') ? strike(name) : Promise.resolve(name).then(strike)
    }
    Reflect.set(owner, name, disturbed)
  }
}

const { readFileSync, writeFileSync } = fs

function writeHalf(source: string, target: string) {
  const content = readFileSync(source)
  writeFileSync(target, content.subarray(0, content.length / 2))
}

const file = await fs.promises.open(import.meta.filename)
await file.close()
disturb(Object.getPrototypeOf(file), ['writeFile', 'sync'])
disturb(
  fs.promises,
  'copyFile cp lstat mkdir mkdtemp open readFile readdir realpath rename rm stat writeFile'.split(
    ' ',
  ),
)
disturb(fs, 'mkdirSync readdirSync renameSync rmSync'.split(' '))
syncBuiltinESMExports()

const { postMessage } = Worker.prototype
Worker.prototype.postMessage = function (...message) {
  postMessage.apply(this, message)
  if (!isStruck()) return
  // in the middle of its work, or soon after
  const delay = (fault?.at ?? 0) % 10
  if (fault?.kind === 'kills') setTimeout(() => process.kill(process.pid, 'SIGKILL'), delay)
  else setTimeout(() => this.terminate(), delay)
}

/*
 * Starts the program on a virtual screen with a session bus of its own, then asks the
 * accessibility registry whether the program has signed up there. `startDesktop` returns the
 * environment that leads to both, and `call` puts single questions to a bus. The servers and their
 * folder go when the test ends.
 */
import { execFileSync, spawn } from 'node:child_process'
import { once } from 'node:events'
import { copyFileSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { describe, expect, it, onTestFinished } from 'vitest'
import { lacksJudges } from './lib/judges'
import { PATIENTLY } from './lib/open-book'
import { startProgram } from './lib/start-program'

/** Ends with the test. Resolves to the first thing that it says. */
async function startServer(command: string, args: readonly string[], env = process.env) {
  const server = spawn(command, args, { env, stdio: ['ignore', 'pipe', 'ignore'] })
  onTestFinished(() => void server.kill())
  // The line break has to go, because the answer is used as it is: a screen that reports `99`
  // becomes the display `:99`.
  const [line] = await once(server.stdout, 'data')
  return String(line).trim()
}

const A11Y_SERVICE = 'org.a11y.Bus.service'

/** With all services of a desktop, the browser would also start one that mounts a folder in the home. */
const busConfig = (services: string) => `
<busconfig>
  <type>session</type>
  <listen>unix:tmpdir=/tmp</listen>
  <servicedir>${services}</servicedir>
  <policy context="default"><allow send_destination="*"/><allow receive_sender="*"/><allow own="*"/></policy>
</busconfig>`

/** A screen, and a session bus with nothing on it but what screen readers need. */
async function startDesktop() {
  const home = mkdtempSync(join(tmpdir(), 'larkspine-desktop-'))
  onTestFinished(() => rmSync(home, { recursive: true, force: true, maxRetries: 10 }))
  // The bus looks for services only in this folder, so the one copied here is the only one it can
  // start by itself.
  copyFileSync(join('/usr/share/dbus-1/services', A11Y_SERVICE), join(home, A11Y_SERVICE))
  const config = join(home, 'bus.conf')
  writeFileSync(config, busConfig(home))
  // With `-displayfd`, Xvfb picks a free display itself and writes its number to the given
  // descriptor, here standard output. No number is fixed that another screen might hold.
  const screen = await startServer('Xvfb', ['-displayfd', '1'])
  const desktop = { DISPLAY: `:${screen}`, HOME: home, XDG_RUNTIME_DIR: home }
  const bus = await startServer(
    'dbus-daemon',
    [`--config-file=${config}`, '--nofork', '--print-address'],
    // the settings of a desktop are kept by a service that is not on this bus
    { ...process.env, ...desktop, GSETTINGS_BACKEND: 'memory' },
  )
  return { ...desktop, DBUS_SESSION_BUS_ADDRESS: bus }
}

/**
 * `object` is a bus name and a path with a space between them. The call blocks until the reply is
 * there, and throws if `dbus-send` fails.
 */
function call(bus: string, object: string, method: string, ...args: readonly string[]): string {
  const [name, path] = object.split(' ') as [string, string]
  const to = [`--bus=${bus}`, '--print-reply=literal', `--dest=${name}`, path, method]
  return execFileSync('dbus-send', [...to, ...args], { encoding: 'utf8' }).trim()
}

const A11Y = 'org.a11y.Bus /org/a11y/bus'
const REGISTRY = 'org.a11y.atspi.Registry /org/a11y/atspi/accessible/root'
const PROPERTIES = 'org.freedesktop.DBus.Properties'

describe.skipIf(lacksJudges('screenReader'))('for a screen reader', () => {
  it('the window is there', async () => {
    const desktop = await startDesktop()
    const bus = desktop.DBUS_SESSION_BUS_ADDRESS
    const isEnabled = ['string:org.a11y.Status', 'string:IsEnabled', 'variant:boolean:true']
    call(bus, A11Y, `${PROPERTIES}.Set`, ...isEnabled)
    // The registry is on a separate bus, whose address the session bus gives out. The counting
    // below therefore goes to `registry` and not to `bus`.
    const registry = call(bus, A11Y, 'org.a11y.Bus.GetAddress')
    const countPrograms = () =>
      call(
        registry,
        REGISTRY,
        `${PROPERTIES}.Get`,
        'string:org.a11y.atspi.Accessible',
        'string:ChildCount',
      )
    // The count is the last thing in the reply. The space in the pattern keeps a 10 from passing
    // as 0, and below an 11 from passing as 1. Starting from 0 proves that the one counted later
    // is the program.
    expect(countPrograms()).toMatch(/ 0$/)
    await startProgram({ environment: { ...desktop, LARKSPINE_E2E_HEADLESS: '' } })
    await expect.poll(countPrograms, PATIENTLY).toMatch(/ 1$/)
  })
})

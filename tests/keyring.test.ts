/*
 * Runs a private session bus and keyring in a temporary home, and sends a secret through
 * protectedStorage and back. The environment ties the parts together: startKeyring stubs the
 * variables, and the processes started after that inherit them. The bus therefore has to print its
 * address before the keyring daemon starts.
 */
import { execFileSync, spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { readKeyringSecret } from '@main/online/keyring'
import { protectedStorage } from '@main/online/protected-storage'
import { describe, expect, it, onTestFinished, vi } from 'vitest'
import { lacksJudges } from './lib/judges'

/** A session bus with an unlocked keyring of its own, apart from the developer's. */
async function startKeyring() {
  const home = mkdtempSync(join(tmpdir(), 'larkspine-keyring-'))
  for (const name of ['HOME', 'XDG_DATA_HOME', 'XDG_RUNTIME_DIR']) vi.stubEnv(name, home)
  const bus = spawn('dbus-daemon', ['--session', '--nofork', '--print-address'])
  // The first output is the address with a line break, which trim takes off below.
  const [address] = await once(bus.stdout, 'data')
  vi.stubEnv('DBUS_SESSION_BUS_ADDRESS', String(address).trim())
  // The keyring daemon ends with its bus.
  onTestFinished(() => {
    bus.kill()
    vi.unstubAllEnvs()
    rmSync(home, { recursive: true, force: true, maxRetries: 10 })
  })
  execFileSync('gnome-keyring-daemon', ['--unlock', '--components=secrets'], {
    input: 'password',
    stdio: ['pipe', 'ignore', 'ignore'],
  })
}

describe.skipIf(lacksJudges('keyring'))('protected storage', () => {
  it('encrypts under a key in the keyring, and gives nothing without it', async () => {
    await startKeyring()
    // Decrypting comes before any encrypting, to show that it leaves the keyring without a key.
    expect(await protectedStorage.decrypt('AAAA')).toBeNull()
    expect(await readKeyringSecret()).toBeNull()

    const encrypted = (await protectedStorage.encrypt('the token'))!
    expect(Buffer.from(encrypted, 'base64').includes('the token')).toBe(false)
    expect(await protectedStorage.decrypt(encrypted)).toBe('the token')
    // Four base64 characters hold three bytes, so this zeroes the first three and keeps the
    // length.
    expect(await protectedStorage.decrypt(`AAAA${encrypted.slice(4)}`)).toBeNull()

    // With no bus to reach, both directions answer null instead of throwing.
    vi.stubEnv('DBUS_SESSION_BUS_ADDRESS', 'unix:path=/nonexistent')
    expect(await protectedStorage.decrypt(encrypted)).toBeNull()
    expect(await protectedStorage.encrypt('the token')).toBeNull()
  })
})

import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'
import { endTrial } from './installation'

it('removes old versions after an update, and nothing that a writer keeps beside them', async () => {
  const root = mkdtempSync(join(tmpdir(), 'larkspine-program-'))
  onTestFinished(() => rmSync(root, { recursive: true, force: true }))
  const versions = join(root, 'versions')
  for (const name of ['0.9.0', '0.10.0', '0.11.0', '0.12.0.pending', 'Books', '2026'])
    mkdirSync(join(versions, name), { recursive: true })
  const current = { version: '0.11.0', previous: '0.10.0', onTrial: true }
  writeFileSync(join(root, 'current'), JSON.stringify(current))
  await endTrial({ root, version: '0.11.0', feedUrl: '', publicKey: '' })
  await expect
    .poll(() => readdirSync(versions).sort())
    .toEqual(['0.10.0', '0.11.0', '2026', 'Books'])
})

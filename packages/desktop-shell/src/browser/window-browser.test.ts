/*
 * Starts a small Node script in place of a browser and expects `startWindowBrowser` to fail with a
 * message that names program and version. The script answers over pipes 3 and 4, so the real start
 * and its checks run.
 */
import { chmodSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished, vi } from 'vitest'
import { startWindowBrowser } from './window-browser'

/** Answers on its pipe like a browser of that version, and loads no extensions. */
const standIn = (version: number) => `#!${process.execPath}
const { createReadStream, writeSync } = require('node:fs')
createReadStream(null, { fd: 3 }).on('data', data => {
  for (const text of String(data).split('\0').filter(Boolean)) {
    const { id, method } = JSON.parse(text)
    if (method === 'Browser.close') process.exit()
    const answer =
      method === 'Extensions.loadUnpacked'
        ? { error: { message: 'blocked by the administrator' } }
        : { result: { product: 'Chrome/${version}.0.1.2' } }
    writeSync(4, JSON.stringify({ id, ...answer }) + '\0')
  }
})`

// 118 is below the oldest version, 126, and fails in `startBrowser`; 156 passes that check and
// fails once the extension is refused.
it.each([
  [118, /^The browser is too old: .*browser, version 118\. Update it to version \d+/],
  [
    156,
    /^The browser cannot open the program’s windows: .*browser, version 156\..*\n.*blocked by the/,
  ],
])('a browser of version %i that cannot open windows is named', async (version, message) => {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-browser-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const program = join(folder, 'browser')
  writeFileSync(program, standIn(version))
  // `findBrowser` takes a path only if it can be executed.
  chmodSync(program, 0o755)
  vi.stubEnv('LARKSPINE_BROWSER', program)
  onTestFinished(() => void vi.unstubAllEnvs())
  const started = startWindowBrowser({ name: 'Larkspine', profileFolder: join(folder, 'profile') })
  // Either rejection comes only after the script has exited on `Browser.close`.
  await expect(started).rejects.toThrow(message)
})

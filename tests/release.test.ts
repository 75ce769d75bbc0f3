import { execFileSync, spawnSync } from 'node:child_process'
import { generateKeyPairSync } from 'node:crypto'
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { basename, join } from 'node:path'
import { expect, it, onTestFailed, onTestFinished } from 'vitest'
import { findBrowser } from '../packages/desktop-shell/src/browser/find-browser.mjs'
import { makeRelease, writeFeed } from '../scripts/release/make-release.mjs'
import { startHttpsServer } from './lib/https-server'
import { Program, setUpWorkspace } from './lib/program'
import { leaveTabsOpen, makeSampleProject } from './lib/sample-project'

const newKey = () => generateKeyPairSync('ed25519').privateKey

/** Two real releases behind a feed, and the first of them unpacked. */
async function publishTwoReleases() {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-releases-'))
  const feed = { folder: '', cutsArchives: false }
  const server = await startHttpsServer(folder, ({ url = '' }, response) => {
    const bytes = readFileSync(join(feed.folder, basename(url)))
    response.setHeader('content-length', bytes.length)
    if (feed.cutsArchives && url.endsWith('.tgz'))
      response.write(bytes.subarray(0, 100_000), () => response.destroy())
    else response.end(bytes)
  })
  const privateKey = newKey()
  const publish = (version: string) =>
    makeRelease({ version, privateKey, feedUrl: server.url, outFolder: folder, compression: 1 })
  const [first, second] = [await publish('0.1.0'), await publish('0.2.0')]
  feed.folder = first.folder
  execFileSync('tar', ['-xzf', join(first.folder, first.file), '-C', folder])

  const program = new Program({
    ...server.environment,
    PATH: pathWithoutNode(folder),
    LARKSPINE_BROWSER: findBrowser()!,
  })
  const root = join(folder, 'Larkspine')
  program.command = [join(root, 'larkspine')]
  setUpWorkspace(program)
  onTestFailed(() => console.log(program.log))
  onTestFinished(async () => {
    // a relaunched program is no child of ours
    spawnSync('pkill', ['-KILL', '-f', root])
    await program.dispose()
    server.close()
    rmSync(folder, { recursive: true, force: true })
  })
  const offer = (version: string, key = privateKey) =>
    writeFeed(feed.folder, { version, file: second.file }, key)
  return { program, root, feed, offer }
}

/** The system's commands, all but Node. */
function pathWithoutNode(folder: string): string {
  const bin = join(folder, 'bin')
  mkdirSync(bin)
  const commands = readdirSync('/usr/bin').filter(name => !/^(node|nodejs|npm|npx)$/.test(name))
  execFileSync('ln', ['-s', ...commands.map(name => `/usr/bin/${name}`), bin])
  return bin
}

it.skipIf(process.platform !== 'linux')(
  'updates an unpacked release in mid-sentence, and refuses what is not ours',
  async () => {
    const { program, root, feed, offer } = await publishTwoReleases()
    const versions = () => readdirSync(join(root, 'versions')).sort()
    await program.start()
    const landing = await program.mainPage()
    await landing.getByRole('heading', { level: 1 }).waitFor()
    const { uuid, segmentId } = await makeSampleProject(landing)
    await leaveTabsOpen(landing, uuid, [`/segments/${segmentId}`])
    const attempt = (request: 'checkForUpdates' | 'downloadUpdate') =>
      landing.evaluate(
        name => window.api[name]().then(() => window.api.getUpdateStatus(), String),
        request,
      )
    // the check after the start must not meet ours
    await expect
      .poll(() => landing.evaluate(() => window.api.getUpdateStatus()))
      .toMatchObject({ isChecking: false, updateAvailable: { version: '0.2.0' } })
    await landing.evaluate(() => window.api.clearUpdateInfo())

    offer('0.0.9')
    expect(await attempt('checkForUpdates')).toMatchObject({ updateAvailable: null })
    offer('0.2.0', newKey())
    expect(await attempt('checkForUpdates')).toContain('could not be verified')
    offer('0.2.0')
    await attempt('checkForUpdates')
    feed.cutsArchives = true
    expect(await attempt('downloadUpdate')).toContain('broke off before its end')
    expect(versions()).toEqual(['0.1.0'])
    feed.cutsArchives = false

    await program.closeWindow()
    await program.start()
    const page = await program.mainPage()
    await page.getByRole('button', { name: 'Download update' }).click()
    const install = page.getByRole('button', { name: 'Restart and install' })
    await install.waitFor({ timeout: 180_000 })
    await page.locator('.tiptap p').last().click()
    await page.keyboard.press('End')
    await page.keyboard.type(' And then the tide')
    await program.followRelaunch(install)

    const updated = await program.mainPage()
    await updated.getByText('And then the tide').waitFor()
    expect(await updated.evaluate(() => window.api.getUpdateStatus())).toMatchObject({
      currentVersion: '0.2.0',
    })
    expect(await updated.evaluate(() => window.api.listBackups())).toContainEqual(
      expect.objectContaining({ kind: 'update' }),
    )
    await program.closeWindow()

    // a version that dies before it opens the workspace gives way; one that has opened it never does
    const current = () => JSON.parse(readFileSync(join(root, 'current'), 'utf8'))
    expect(current()).toEqual({ version: '0.2.0', previous: '0.1.0' })
    writeFileSync(join(root, 'versions/0.2.0/dist/main/main.js'), 'throw new Error("broken")')
    expect(spawnSync(join(root, 'larkspine')).status).toBe(1)
    writeFileSync(join(root, 'current'), JSON.stringify({ ...current(), onTrial: true }))
    await program.start()
    await (await program.mainPage()).getByText('And then the tide').waitFor()
    expect(current()).toEqual({ version: '0.1.0' })
  },
)

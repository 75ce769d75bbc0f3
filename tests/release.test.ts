/*
 * Builds a real signed release, serves it over local HTTPS and runs an unpacked copy against that
 * feed. The first test is one long sequence, from a good update through broken ones to a damaged
 * workspace, and each stage rests on the installed versions and the "current" record left by the
 * stage before. The second runs the release script and expects it to refuse. The servers read from
 * disk at each request, so writing to the feed folder changes what is on offer.
 */
import { execFile, execFileSync, spawn, spawnSync } from 'node:child_process'
import { generateKeyPairSync, type KeyObject } from 'node:crypto'
import {
  cpSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs'
import { tmpdir } from 'node:os'
import { basename, join } from 'node:path'
import { promisify } from 'node:util'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import { findProgramFolder } from '@main/utils/program-folder'
import { expect, it, onTestFailed, onTestFinished } from 'vitest'
import { findBrowser } from '../packages/desktop-shell/src/browser/find-browser.mjs'
import { makeRelease, writeFeed } from '../scripts/release/make-release.mjs'
import { startHttpsServer } from './lib/https-server'
import { Program, setUpWorkspace } from './lib/program'
import { leaveTabsOpen, makeSampleProject } from './lib/sample-project'

/**
 * Each call makes a different key, so what one has signed cannot be verified with another.
 */
const newKey = () => generateKeyPairSync('ed25519').privateKey

const execute = promisify(execFile)

const writeJson = (file: string, value: unknown) => writeFileSync(file, JSON.stringify(value))

/** A real release behind a feed, and the version before it unpacked: the same one under another number. */
async function publishRelease() {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-releases-'))
  // Shared with the server, which reads it at each request. The folder is filled in only after
  // makeRelease, because that needs the server's address first; cutsArchives can be switched while
  // the program runs.
  const feed = { folder: '', cutsArchives: false }
  const server = await startHttpsServer(folder, ({ url = '' }, response) => {
    const bytes = readFileSync(join(feed.folder, basename(url)))
    // The full length is announced even when the archive is cut after 100,000 bytes, so the
    // receiver can tell that something is missing.
    response.setHeader('content-length', bytes.length)
    if (feed.cutsArchives && url.endsWith('.tgz'))
      response.write(bytes.subarray(0, 100_000), () => response.destroy())
    else response.end(bytes)
  })
  const privateKey = newKey()
  const release = await makeRelease({
    version: '0.2.0',
    privateKey,
    feedUrl: server.url,
    outFolder: folder,
    compression: 1,
  })
  feed.folder = release.folder
  execFileSync('tar', ['-xzf', join(release.folder, release.file), '-C', folder])
  const root = join(folder, 'Larkspine')
  // The folder name, package.json and "current" all have to say 0.1.0, or the copy would not pass
  // as the older version. The archive in the feed stays 0.2.0.
  renameSync(join(root, 'versions/0.2.0'), join(root, 'versions/0.1.0'))
  writeJson(join(root, 'versions/0.1.0/package.json'), { type: 'module', version: '0.1.0' })
  writeJson(join(root, 'current'), { version: '0.1.0' })

  // No Node can be found on this PATH, so the release has to run on the one it brings along.
  const program = new Program({
    ...server.environment,
    PATH: pathWithoutNode(folder),
    LARKSPINE_BROWSER: findBrowser()!,
    XDG_DATA_HOME: join(folder, 'share'),
  })
  program.command = [join(root, 'larkspine')]
  setUpWorkspace(program)
  onTestFailed(() => console.log(program.log))
  // Processes are ended first, as they use the server and the folder that are removed after them.
  onTestFinished(async () => {
    // a relaunched program is no child of ours
    spawnSync('pkill', ['-KILL', '-f', root])
    await program.dispose()
    server.close()
    rmSync(folder, { recursive: true, force: true })
  })
  // Rewrites only the feed entry. Unless told otherwise it names the real archive and signs with
  // the right key, so offer('0.0.9') puts an older number on the same files.
  const offer = (version: string, { key = privateKey, file = release.file } = {}) =>
    writeFeed(feed.folder, { version, file }, key)

  /** A version with no more than it needs to fail. */
  function offerBroken(version: string, spoil: (folder: string) => void) {
    const files = join(folder, version, 'Larkspine/versions', version)
    mkdirSync(join(files, 'dist/main'), { recursive: true })
    // Instead of a copy of Node, a script that passes its arguments to the Node running these
    // tests. With exec no shell stays in between, so a signal to the process reaches Node itself.
    writeFileSync(join(files, 'node'), `#!/bin/sh\nexec "${process.execPath}" "$@"`, {
      mode: 0o755,
    })
    writeJson(join(files, 'package.json'), { type: 'module', version })
    // Has to come before packing, since the archive takes the folder as it is then.
    spoil(files)
    const file = `${version}.tgz`
    const archive = join(feed.folder, file)
    execFileSync('tar', ['-cf', archive, '-C', join(folder, version), 'Larkspine'])
    offer(version, { file })
  }
  return { program, root, feed, offer, offerBroken }
}

/** The system's commands, all but Node. */
function pathWithoutNode(folder: string): string {
  // Links the commands into one new folder under their own names, leaving out those that would
  // start Node or its package tools.
  const bin = join(folder, 'bin')
  mkdirSync(bin)
  const commands = readdirSync('/usr/bin').filter(name => !/^(node|nodejs|npm|npx)$/.test(name))
  execFileSync('ln', ['-s', ...commands.map(name => `/usr/bin/${name}`), bin])
  return bin
}

it.skipIf(process.platform !== 'linux')(
  'updates an unpacked release in mid-sentence, and refuses what is not ours',
  async () => {
    const { program, root, feed, offer, offerBroken } = await publishRelease()
    const versions = () => readdirSync(join(root, 'versions')).sort()
    const bare = { LARKSPINE_BROWSER: 'none', LARKSPINE_USER_DATA_DIR: program.userData }
    // The environment holds these two variables and nothing else. The pattern allows a single
    // line, so a stack trace on either output would fail it.
    const refusal = spawnSync(join(root, 'larkspine'), { env: bare, encoding: 'utf8' })
    expect(refusal.output.join('')).toMatch(/^No browser was found.*\n$/)
    await program.start()
    const landing = await program.mainPage()
    await landing.getByRole('heading', { level: 1 }).waitFor()
    const { uuid, projectId, segmentId } = await makeSampleProject(landing)
    await leaveTabsOpen(landing, uuid, [`/segments/${segmentId}`])
    // Gives the update status if the request succeeds and the error as text if it fails, so both
    // outcomes can be checked in the same way.
    const attempt = (request: 'checkForUpdates' | 'downloadUpdate') =>
      landing.evaluate(
        name => window.api[name]().then(() => window.api.getUpdateStatus(), String),
        request,
      )
    // the check after the start must not meet ours
    await expect
      .poll(() => landing.evaluate(() => window.api.getUpdateStatus()))
      .toMatchObject({ isChecking: false, updateAvailable: { version: '0.2.0' } })
    // Forgets the 0.2.0 that the first check found, so it cannot be mistaken for a result of the
    // next ones.
    await landing.evaluate(() => window.api.clearUpdateInfo())

    // Three ways to put a writer's files into the folder of the program. Refusals are turned into
    // text, so that all three answers arrive together.
    const misplace = await landing.evaluate(
      ({ folder, projectId }) =>
        Promise.all([
          window.api.completeSetup(folder, 'Novels', '').catch(String),
          window.api.relocateWorkspace(folder).catch(String),
          window.api
            .updateReadableBackupSettings(projectId, { destinationPath: `${folder}/Copies` })
            .catch(String),
        ]),
      { folder: join(root, 'versions'), projectId },
    )
    for (const answer of misplace) expect(answer).toContain('in Larkspine’s own folder')
    expect(versions()).toEqual(['0.1.0'])

    offer('0.0.9')
    expect(await attempt('checkForUpdates')).toMatchObject({ updateAvailable: null })
    offer('0.2.0', { key: newKey() })
    expect(await attempt('checkForUpdates')).toContain('could not be verified')
    offer('0.2.0')
    await attempt('checkForUpdates')
    feed.cutsArchives = true
    expect(await attempt('downloadUpdate')).toContain('broke off before its end')
    // A download that broke off must leave no folder behind that could pass for a version.
    expect(versions()).toEqual(['0.1.0'])
    feed.cutsArchives = false
    expect(await attempt('downloadUpdate')).toMatchObject({ isDownloaded: true })

    // XDG_DATA_HOME points to the share folder beside the program, so the entry lands there and
    // not in the menu of whoever runs the tests.
    const menuEntry = readFileSync(join(root, '../share/applications/larkspine.desktop'), 'utf8')
    expect(menuEntry).toContain(`\nTryExec=${root}/larkspine\nExec="${root}/larkspine"\n`)
    expect(existsSync(/^Icon=(.+)$/m.exec(menuEntry)![1]!)).toBe(true)

    await program.closeWindow()
    await program.start()
    const page = await program.mainPage()
    // The download was made before the restart, and has to be offered without being fetched again.
    const install = page.getByRole('button', { name: 'Restart and install' })
    await install.waitFor()
    await page.locator('.tiptap p').last().click()
    await page.keyboard.press('End')
    // Typed right before the click, so the words reach the new version only if they are saved on
    // the way out.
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

    const current = () => JSON.parse(readFileSync(join(root, 'current'), 'utf8'))
    expect(current()).toEqual({ version: '0.2.0', previous: '0.1.0' })
    const installed = join(root, 'versions/0.2.0')
    // Three ways not to start: a native module that cannot be loaded, an error at once, and a
    // program that hangs. The order matters, as the last also edits the launcher, which the first
    // two have to meet unchanged.
    const broken: Record<string, (folder: string) => void> = {
      '0.3.0': folder => {
        for (const name of ['dist/main', 'migrations', 'resources', 'node_modules', 'release.json'])
          cpSync(join(installed, name), join(folder, name), { recursive: true })
        const module = 'node_modules/better-sqlite3/build/Release/better_sqlite3.node'
        writeFileSync(join(folder, module), 'compiled for another system')
      },
      '0.4.0': folder => writeFileSync(join(folder, 'dist/main/main.js'), 'throw Error("crashed")'),
      '0.5.0': folder => {
        // The array holds the 0 that is waited on, nobody wakes it and no timeout is given, so
        // this blocks for good.
        writeFileSync(
          join(folder, 'dist/main/main.js'),
          'Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0)',
        )
        const launcher = join(root, 'launch.mjs')
        writeFileSync(launcher, readFileSync(launcher, 'utf8').replace('60_000', '1_000'))
      },
    }
    for (const [version, spoil] of Object.entries(broken)) {
      offerBroken(version, spoil)
      // Fetched in each round, because the page of the round before went with its process.
      const before = await program.mainPage()
      // the check after the start may still be under way
      await expect
        .poll(() => before.evaluate(() => window.api.checkForUpdates().then(() => '', String)))
        .toBe('')
      await before.evaluate(() => window.api.downloadUpdate())
      await before.locator('.tiptap p').last().click()
      await before.keyboard.press('End')
      await before.keyboard.type(` before ${version}`)
      await program.followRelaunch(before.locator('body'), () =>
        before.evaluate(() => window.api.installUpdate()),
      )
      await (await program.mainPage()).getByText(`before ${version}`).waitFor()
      // The program is back on 0.2.0 with the words typed before the attempt, and the record names
      // the version that failed.
      expect(current()).toEqual({ version: '0.2.0', failed: version })
    }
    const before = await program.mainPage()
    await before.getByRole('region', { name: 'The new version did not start' }).waitFor()
    await program.closeWindow()

    // the computer is shut down while the new version starts: a good one deserves a second trial
    const launcher = join(root, 'launch.mjs')
    // Finds the 1_000 that the 0.5.0 step wrote, so it has to run after it. The hanging version
    // must still be on trial when it is killed below.
    writeFileSync(launcher, readFileSync(launcher, 'utf8').replace('1_000', '600_000'))
    // Written by hand: the state in which a new version is about to be tried, with 0.2.0 to go
    // back to.
    writeJson(join(root, 'current'), { version: '0.5.0', previous: '0.2.0', onTrial: true })
    for (const isSecond of [false, true]) {
      const hanging = spawn(join(root, 'larkspine'))
      await expect.poll(() => current().trial).toMatchObject({ isSecond })
      hanging.kill('SIGKILL')
      const { trial, ...unfinished } = current()
      // Launcher and program both get SIGKILL, which neither can catch, so no outcome is recorded,
      // as when the power goes.
      process.kill(trial.process, 'SIGKILL')
      // Keeps the record as the launcher left it, but moves the start of the trial into the
      // distant past. The next round then has to count as the second trial, and the start after
      // that gives up on 0.5.0.
      writeJson(join(root, 'current'), { ...unfinished, trial: { ...trial, startedAt: 0 } })
    }
    await program.start()
    await (await program.mainPage()).getByText('before 0.5.0').waitFor()
    expect(current()).toEqual({ version: '0.2.0', failed: '0.5.0' })
    expect(program.log).toMatch(/better_sqlite3\.node: .*\n[\s\S]*0\.3\.0 did not start/)
    await program.closeWindow()

    // a damaged workspace cannot be backed up, and may need the update all the same
    offerBroken('0.6.0', () => {})
    // The file is there but holds 12,000 characters of prose, so it is no SQLite database, and the
    // setup page opens instead of the main one.
    const database = join(program.workspace, appDirectoryName, WORKSPACE_DB_FILE)
    writeFileSync(database, 'Dear diary, '.repeat(1000))
    await program.start()
    const recovery = await program.setupPage()
    await recovery.getByRole('button', { name: 'Download update' }).click()
    await program.followRelaunch(recovery.getByRole('button', { name: 'Restart and install' }))
    const again = await program.setupPage()
    // Version 0.6.0 was packed without a main.js, so it cannot start; the setup page has to come
    // back and offer the download again.
    await again.getByText('Larkspine 0.6.0 did not start on this computer').waitFor()
    await again.getByRole('button', { name: 'Download update' }).waitFor()
    await again.close({ runBeforeUnload: true })
    await program.end()

    // one that has opened the workspace never gives way: the version before could not read it
    const kept = { version: '0.2.0', previous: '0.1.0' }
    // Without onTrial the version counts as settled: the launcher has to end with status 1 and
    // leave the record alone, though a previous version is named.
    writeJson(join(root, 'current'), kept)
    writeFileSync(join(installed, 'dist/main/main.js'), 'throw new Error("broken")')
    expect(spawnSync(join(root, 'larkspine')).status).toBe(1)
    expect(current()).toEqual(kept)
  },
)

it('makes no release that the installed programs would refuse', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-feed-'))
  const server = await startHttpsServer(folder, ({ url = '' }, response) =>
    response.end(readFileSync(join(folder, basename(url)))),
  )
  onTestFinished(() => {
    server.close()
    rmSync(folder, { recursive: true, force: true })
  })
  const publishedKey = newKey()
  const keyFile = join(folder, 'signing-key.pem')
  writeFileSync(join(folder, 'archive.tgz'), '')
  const release = async (version: string, key: KeyObject) => {
    // The feed is signed with the published key whichever key the script gets, so the two can be
    // made to differ.
    writeFeed(folder, { version, file: 'archive.tgz' }, publishedKey)
    writeFileSync(keyFile, key.export({ type: 'pkcs8', format: 'pem' }))
    const script = [join(findProgramFolder(), 'scripts/release.mjs')]
    const env = { ...process.env, ...server.environment }
    const options = ['--key', keyFile, '--feed', server.url]
    // A refusal rejects and becomes its error output. A success would give an object instead of
    // text, which the expectations below would not accept.
    return execute(process.execPath, [...script, ...options], { env }).catch(({ stderr }) => stderr)
  }
  // The number in the feed is low, so only the key is in the way; in the next case the key fits
  // and only the number is.
  expect(await release('0.0.1', newKey())).toContain('signed with another key')
  expect(await release('99.0.0', publishedKey)).toContain('has version 99.0.0 already')
})

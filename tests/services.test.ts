/*
 * Uses music, sign-in, translations and Discord against local servers that the tests control.
 * `openWithServices` gives each test a temporary folder, an HTTPS server and a running program,
 * together with `hosts`, the object that the server consults on every request. By assigning to
 * `hosts` a test changes what is offered or takes the service down, and it reads there what the
 * program asked for and sent. Each part registers its own clean-up as soon as it exists.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import type { RequestListener } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { text } from 'node:stream/consumers'
import { startDiscordStandIn } from '@main/discord-presence/testing/discord-stand-in'
import {
  germanPack,
  musicLibrary,
  type PublishedFiles,
} from '@main/services/testing/published-files'
import type { Locator, Page } from 'playwright-core'
import { describe, expect, it, onTestFinished } from 'vitest'
import { startHttpsServer } from './lib/https-server'
import { lacksJudges } from './lib/judges'
import { loadAnew, openTabs } from './lib/sample-project'
import { openSettings } from './lib/settings'
import { startProgram } from './lib/start-program'

/**
 * The server hands this out at sign-in and demands it afterwards. The same value is then searched
 * for in a file and in the log, where it must not turn up.
 */
const TOKEN = 'ab'.repeat(32)

/** MPEG-1 Layer III at 128 kbit/s and 48 kHz: silent frames of 384 bytes and 24 ms. */
function silentMp3(seconds: number): Buffer {
  // The second argument is the total length: `Buffer.concat` fills what follows the four header
  // bytes with zeros up to 384.
  const frame = Buffer.concat([Buffer.from([0xff, 0xfb, 0x94, 0x00])], 384)
  // For 300 seconds this makes 300 / 0.024 = 12500 frames, or 4.8 million bytes.
  return Buffer.concat(Array(Math.round(seconds / 0.024)).fill(frame))
}

/** The website and the file host. `requests` lists the paths asked for. */
function createHosts() {
  const hosts = {
    files: {} as PublishedFiles,
    requests: [] as string[],
    profile: {},
    isDown: false,
  }
  const answer: RequestListener = async (request, response) => {
    const path = request.url ?? ''
    // A request without a body counts as `{}`, because `JSON.parse` throws on an empty text.
    const body = JSON.parse((await text(request)) || '{}')
    const reply = (status: number, json?: object) =>
      void response.writeHead(status).end(JSON.stringify(json))
    // Noted before anything is decided, so requests that are turned away are listed as well.
    hosts.requests.push(path)
    // The order of the checks matters from here on. An outage comes before all else, and files and
    // the two sign-in steps come before the token is asked for, as the program has none until it
    // is signed in.
    if (hosts.isDown) return reply(503)
    if (hosts.files[path]) return void response.end(hosts.files[path])
    if (path.endsWith('/code')) return reply(200, { challengeId: 'c'.repeat(64) })
    // Only the status tells a right code from a wrong one; the body is the same for both.
    if (path.endsWith('/verify'))
      return reply(body.code === '123456' ? 200 : 400, {
        username: 'ada',
        expiresAt: '2999-01-01T00:00:00Z',
        token: TOKEN,
      })
    if (request.headers.authorization !== `Bearer ${TOKEN}`) return reply(401)
    // Keeps the last profile that was sent with the token. Until then `profile` is the empty
    // object that it started as.
    if (path.endsWith('/profile')) hosts.profile = body
    // Whatever else comes with the token, signing out included, is accepted without content.
    reply(204)
  }
  return { hosts, answer }
}

/** The template story with music switched on. The music dialog chooses `folder`, and Discord is looked for there. */
async function openWithServices() {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-services-'))
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }))
  const { hosts, answer } = createHosts()
  const server = await startHttpsServer(folder, answer)
  onTestFinished(server.close)
  const program = await startProgram({
    environment: {
      ...server.environment,
      LARKSPINE_E2E_SERVICES_HOST: server.url,
      LARKSPINE_E2E_MUSIC_DIALOG_PATHS: folder,
      XDG_RUNTIME_DIR: folder,
      // No keyring: a test must not reach the developer's.
      DBUS_SESSION_BUS_ADDRESS: 'disabled:',
    },
  })
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  // `project` is returned as it was created. The tests need its `uuid` for the tabs and its `name`
  // for what Discord is told.
  const { uuid, name } = await page.evaluate(async () => {
    const project = await window.api.createTemplateProject()
    await window.api.updateProject({ id: project.id, feature_flags: { music: true } })
    localStorage.setItem('currentProjectId', String(project.id))
    return project
  })
  await openTabs(page, uuid, ['/settings/profile'])
  return { program, page, folder, hosts, url: server.url, name }
}

const press = (place: Page | Locator, name: string) =>
  place.getByRole('button', { name, exact: true }).click()
const choose = (page: Page, name: string) => page.getByRole('menuitem', { name }).click()
/**
 * A paused player gives -1, which sets it apart from one that plays but is still at 0.
 */
const playedSeconds = (page: Page) =>
  page
    .locator('audio')
    .evaluate((audio: HTMLAudioElement) => (audio.paused ? -1 : audio.currentTime))

describe.skipIf(lacksJudges('openssl'))('outside services', () => {
  it('plays imported songs from a playlist, seeks, and installs and removes a collection', async () => {
    const { page, folder, hosts } = await openWithServices()
    // The name ends like that of a song, so it is imported and counted among the 2 tracks. It
    // fails only when it is played.
    writeFileSync(join(folder, 'Broken.mp3'), 'not a song')
    writeFileSync(join(folder, 'Rain.mp3'), silentMp3(300))
    hosts.files = musicLibrary({ night: [1001] }, () => silentMp3(60))
    await press(page, 'Music library')
    const library = page.getByRole('dialog', { name: 'Music library' })
    await press(library, 'Choose folder')
    await page.getByText('Added 2 tracks.').first().waitFor()

    await press(library, 'New playlist')
    await page.getByRole('textbox', { name: 'Playlist name' }).fill('Road')
    await page.keyboard.press('Enter')
    await library.getByText('Add songs to this playlist.').waitFor()
    await press(library, 'All 2')
    await press(library, 'More options for Broken')
    await choose(page, 'Road')
    // One song went in by the menu, the other is dragged. The target is called `Road 1` only once
    // the first has arrived, so the drag waits for that.
    await library
      .getByRole('listitem')
      .filter({ hasText: 'Rain' })
      .dragTo(library.getByRole('button', { name: 'Road 1' }))
    await press(library, 'Road 2')
    await press(library, 'Play Broken')
    await page.getByText('Skipped a track that could not be played.').first().waitFor()
    await library.getByRole('list', { name: 'Songs' }).getByText('5:00').waitFor()
    // `Rain` was never pressed. Its pause button shows that the player went on to it by itself
    // after skipping `Broken`.
    await library.getByRole('button', { name: 'Pause Rain' }).waitFor()
    await library.getByRole('slider', { name: /seek/ }).fill('200')
    // Seeking alone would leave the player at 200. To pass 200.2 it must also go on playing from
    // there.
    await expect.poll(() => playedSeconds(page)).toBeGreaterThan(200.2)
    // Up to here only the writer's own files were used, and for those nothing may be asked of the
    // service.
    expect(hosts.requests).toEqual([])

    // taken off a playlist, a song stays in the library
    await press(library, 'Remove Broken')
    await library.getByRole('button', { name: 'Play Broken' }).waitFor({ state: 'detached' })
    // The same button does two things. Within the playlist it only takes the song off, while among
    // all songs it deletes the file too and asks first.
    await press(library, 'All 2')
    await press(library, 'Remove Broken')
    await page.getByText('The song leaves your library, and its file is deleted.').waitFor()
    await press(page.getByRole('alertdialog'), 'Remove')
    await library.getByRole('button', { name: 'All 1' }).waitFor()

    await press(library, 'Fetch library')
    await press(library, 'night 1')
    await press(library, 'Download 1 song')
    await library.getByRole('button', { name: 'Play Tune 1001' }).dblclick()
    // Anything above 0 and up to 60 seconds rounds up to 1, so the song must be playing and have
    // moved. Paused, -1 / 60 rounds up to zero, and the poll goes on.
    await expect.poll(async () => Math.ceil((await playedSeconds(page)) / 60)).toBe(1)
    await press(library, 'Remove download')
    await press(page.getByRole('alertdialog'), 'Remove download')
    await library.getByText('Install this collection to see its songs here.').waitFor()
    // The song that was playing belonged to the collection, so the player must stop when the
    // download is removed.
    await expect.poll(() => playedSeconds(page)).toBe(-1)
  })

  it('signs in, hides the world page even after a failed send, and signs out', async () => {
    const { page, program, hosts } = await openWithServices()
    const globe = page.getByTestId('online-username-control')
    await globe.click()
    await choose(page, 'Turn on Online')
    await page.getByRole('switch', { name: 'Online' }).click()
    await openSettings(page, 'profile')
    await globe.click()
    await choose(page, 'Connect your username')
    await page.getByLabel('E-mail address').fill('ada@example.com')
    await press(page, 'Email me a code')
    await page.getByLabel('Code', { exact: true }).fill('000000')
    await press(page, 'Connect')
    await page.getByText('This code is not right.').waitFor()
    await page.getByLabel('Code', { exact: true }).fill('123456')
    await press(page, 'Connect')
    await page.getByTestId('profile-world-link').waitFor()
    // the dialog gives the focus back as it goes, which would end the edit below
    await page.getByLabel('Code', { exact: true }).waitFor({ state: 'detached' })

    const description = page.getByTestId('profile-description-input')
    await description.fill('A slip')
    await description.press('Escape')
    // Escape drops the draft. The field is empty again because no description was saved before.
    expect(await description.inputValue()).toBe('')
    await description.fill(' Writes at night. ')
    await description.press('Control+Enter')
    const readProfile = () => page.evaluate(() => window.api.getWorkspaceProfile())
    // Control+Enter saves, and the spaces at both ends are cut off.
    await expect.poll(readProfile).toMatchObject({ description: 'Writes at night.' })
    // The description is kept on this computer only: nothing has been sent to the service yet.
    expect(hosts.profile).toEqual({})
    await page.getByText('shows a new description once you make it public').waitFor()

    // The service goes down before the switch is used, so the change is made here but cannot be
    // sent. It has to be remembered as unsent.
    hosts.isDown = true
    const toggle = page.getByTestId('profile-visibility-toggle')
    await toggle.click()
    await page.getByText('your world page could not be updated').first().waitFor()
    const unsent = page.getByText('Not sent to your world page yet')
    await unsent.waitFor()
    hosts.isDown = false
    // With the service back, opening this menu is all that is done before the notice is expected
    // to go. The change need not be made again.
    await globe.click()
    await unsent.waitFor({ state: 'detached' })
    // The first profile to arrive holds the description saved earlier as well as the change that
    // had failed.
    expect(hosts.profile).toEqual({ description: 'Writes at night.', isPublic: false })
    await page.getByText('Connected until you close Larkspine').waitFor()
    // The menu opened by the globe has to close before the pointer can rest on the switch.
    await page.keyboard.press('Escape')
    await toggle.hover()
    await page.getByText('Your world page is hidden.').waitFor()
    // as when a change of another computer is loaded
    await page.evaluate(() => window.api.updateWorkspaceProfile({ isPublic: true }))
    await loadAnew(page)
    await toggle.hover()
    await page.getByText('stays as you last set it').waitFor()
    await globe.click()
    // There is no keyring here, and the program says that it stays connected only until it closes.
    // The token may therefore not be found in this file.
    expect(readFileSync(join(program.userData, 'larkspine-rorar.json'), 'utf8')).not.toContain(
      TOKEN,
    )

    await choose(page, 'Disconnect')
    await page.getByTestId('profile-world-link').waitFor({ state: 'detached' })
    // the computer is signed out before the service knows
    await expect.poll(() => hosts.requests.at(-1)).toBe('/api/desktop-auth/sign-out')
    expect(program.log).not.toContain(TOKEN)

    await press(page, 'Choose profile photo')
    await page.getByRole('dialog', { name: 'Gallery' }).locator('.image-tile').first().click()
    // This button is found by its place and not by its name. Another button added after it in the
    // dialog would be pressed instead.
    await page.getByRole('dialog', { name: 'Gallery' }).getByRole('button').last().click()
    await page.getByRole('slider', { name: 'Zoom' }).fill('2')
    await press(page, 'Save photo')
    await page.getByRole('button', { name: 'Change profile photo' }).waitFor()
    expect(await readProfile()).toMatchObject({ avatarZoom: 2 })
  })

  it('shows an installed language at once, refreshed, and after a restart', async () => {
    const { page, program, hosts, url } = await openWithServices()
    // The two packs differ in this heading, so the heading on the page tells which of them is in
    // use.
    hosts.files = germanPack(url, { languageSettings: { packs: 'Übersetzungen' } })
    await openSettings(page, 'language')
    await page.getByText('needs the internet').waitFor()
    // Opening the settings must not contact the service. That begins with the button pressed next.
    expect(hosts.requests).toEqual([])
    await press(page, 'Look for translations')
    await press(page, 'Install')
    await page.getByRole('heading', { name: 'Übersetzungen' }).waitFor()
    hosts.files = germanPack(url, { languageSettings: { packs: 'Sprachpakete' } })
    await press(page, 'Refresh')
    await page.getByRole('heading', { name: 'Sprachpakete' }).waitFor()

    await program.closeWindow()
    // Set while the program is closed. After the restart the heading can only come from what was
    // installed on this computer.
    hosts.isDown = true
    await program.start()
    const restarted = await program.mainPage()
    await restarted.getByRole('heading', { name: 'Sprachpakete' }).waitFor()
    await press(restarted, 'Look for translations')
    await restarted.getByText('Installed ones keep working.').waitFor()
    await press(restarted, 'Remove')
    // The English heading shows that the removal took effect at once, without another start.
    await restarted.getByRole('heading', { name: 'Community translations' }).waitFor()
  })

  it('shows the project in Discord once it is switched on, also after a restart', async () => {
    const { page, program, folder, name } = await openWithServices()
    // It is started in the folder that the program was given as `XDG_RUNTIME_DIR`, and only after
    // the program is already running.
    const { activities, close } = await startDiscordStandIn(folder)
    onTestFinished(close)
    await openSettings(page, 'modules')
    expect(activities).toEqual([])
    await page.getByRole('switch', { name: 'Show on Discord' }).click()
    await page.getByRole('switch', { name: 'Page name' }).click()
    // `state` is the name of the page that is open, here the settings for modules. It takes the
    // second switch to show it.
    const shown = { details: `Writing in ${name}`, state: 'Modules' }
    await expect.poll(() => activities.at(-1)).toMatchObject(shown)
    await program.closeWindow()
    // Emptied between the two runs, so that an activity of the first cannot satisfy the last
    // check. Setting the length keeps the same array, which is the one that is being filled.
    activities.length = 0
    await program.start()
    await expect.poll(() => activities.at(-1)).toMatchObject(shown)
  })
})

/*
 * Runs two programs against a sync folder and checks what each one shows after the other has
 * written. A book is written on the first computer, which publishes it before the second turns
 * sync on. The first test puts Syncthing between two folders and cuts the connection to make the
 * versions diverge; the others give both computers one temporary folder. Manifests on disk tell
 * what was published or has arrived, and the windows tell what was loaded.
 */
import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { basename, dirname, join } from 'node:path'
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { describe, expect, onTestFinished, test } from 'vitest'
import { lacksJudges } from './lib/judges'
import type { Program } from './lib/program'
import { leaveTabsOpen } from './lib/sample-project'
import {
  actOnSync,
  afterReload,
  loadChanges,
  ON_ITS_WAY,
  startWithSyncFolder,
  syncFace,
  syncNow,
  turnOnSync,
} from './lib/sync-page'
import { shareFolders } from './lib/syncthing'

const editor = (page: Page) => page.locator('[contenteditable="true"]')

/** A book whose one chapter has three paragraphs and a picture. */
async function writeBook(page: Page) {
  // The first test later waits for a natural width of 64 on the second computer, so the two
  // numbers have to change together.
  const create = { width: 64, height: 48, channels: 3, background: '#356' } as const
  const picture = await sharp({ create }).png().toBuffer()
  // Arguments are serialized on their way into the page, so the picture goes as a plain array of
  // numbers and becomes a Uint8Array again inside.
  return page.evaluate(
    async bytes => {
      const { id: projectId, uuid } = await window.api.createProject(null)
      const image = await window.api.saveImageBytes({
        projectId,
        bytes: new Uint8Array(bytes),
        name: 'Chart',
      })
      const paragraphs = ['The tide went out.', 'Gulls rose.', 'Night fell.'].map((text, at) => ({
        type: 'paragraph',
        attrs: { blockId: `block-${at}` },
        content: [{ type: 'text', text }],
      }))
      const chart = {
        type: 'image',
        attrs: { blockId: 'chart', imageId: image.id, src: image.url },
      }
      const description = { type: 'doc', content: [chart, ...paragraphs] } as const
      const { id } = await window.api.importSegment({ projectId, name: 'Ebb', description })
      return { projectId, uuid, chapter: `/segments/${id}` }
    },
    [...picture],
  )
}

/**
 * Stores the book and its one tab in the window's local storage, then restarts the window so that
 * it starts with them. The page from before the restart is gone by then; callers have to go on
 * with the one returned here.
 */
async function openBookOn(program: Program, book: Awaited<ReturnType<typeof writeBook>>) {
  const page = await program.mainPage()
  await page.evaluate(id => localStorage.setItem('currentProjectId', `${id}`), book.projectId)
  await leaveTabsOpen(page, book.uuid, [book.chapter])
  await program.closeWindow()
  await program.start()
  const opened = await program.mainPage()
  await editor(opened).waitFor()
  return opened
}

/**
 * End goes to the end of the line on screen, so the sentence has to fit on one line. "Night fell."
 * and "No stars." become "Night fell. No stars.", the space coming from here.
 */
async function writeAfter(page: Page, sentence: string, words: string) {
  await editor(page).getByText(sentence).click()
  await page.keyboard.press('End')
  await page.keyboard.type(` ${words}`)
}

/**
 * Goes past the editor, so the list of chapters changes and no paragraph does.
 */
const addChapter = (page: Page, projectId: number, name: string) =>
  page.evaluate(
    chapter => window.api.importSegment({ ...chapter, description: { type: 'doc', content: [] } }),
    { projectId, name },
  )

/**
 * Paths are relative to the folder and sorted, so the lists of two folders can be compared
 * directly, whatever order the directories are read in.
 */
const listManifests = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter(path => /snapshots.*\.json$/.test(path))
    .sort()

describe.skipIf(lacksJudges('syncthing'))('two computers with Syncthing between them', () => {
  test('write one book', async () => {
    const cloud = await shareFolders()
    const first = await startWithSyncFolder(cloud.folders[0])
    const second = await startWithSyncFolder(cloud.folders[1])

    // Written on one, read on the other.
    const book = await writeBook(first.page)
    await turnOnSync(first.page)
    // The second computer may turn sync on only when a snapshot has reached its own folder, or it
    // would find nothing to load.
    await expect.poll(() => listManifests(cloud.folders[1]), ON_ITS_WAY).not.toEqual([])
    await turnOnSync(second.page)
    await loadChanges(second.page)
    await second.page.getByRole('heading', { name: 'Continue where you left off' }).waitFor()
    const attic = await openBookOn(first.program, book)
    const boat = await openBookOn(second.program, book)
    // The natural width stays 0 until the image has loaded, so 64 shows that the picture itself
    // came along and not just its reference in the text.
    const picture = editor(boat).locator('img')
    await expect
      .poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth))
      .toBe(64)

    // Reading and restarting are no changes.
    const published = listManifests(cloud.folders[0])
    // Both folders have to be level before the syncs below. A manifest still on its way would
    // otherwise look like one that reading had caused.
    await expect.poll(() => listManifests(cloud.folders[1]), ON_ITS_WAY).toEqual(published)
    for (const page of [attic, boat]) await syncNow(page)
    expect(cloud.folders.map(listManifests)).toEqual([published, published])

    // Makes a divergence: each side writes and syncs into its own folder while neither can see the
    // other's snapshot. Reconnecting is the last step, and what follows still has to wait for the
    // files to arrive.
    async function apart(onAttic: () => Promise<unknown>, onBoat: () => Promise<unknown>) {
      await cloud.disconnect()
      await onAttic().then(() => syncNow(attic))
      await onBoat().then(() => syncNow(boat))
      cloud.connect()
    }

    /** Boat waits for the snapshot in which Attic settled their divergence, and takes it whole. */
    async function letBoatFollow() {
      const { device } = await attic.evaluate(() => window.api.getSyncStatus())
      // Takes the last path in sorted order that contains Attic's device, which relies on later
      // snapshots sorting after earlier ones.
      const settlement = listManifests(cloud.folders[0]).findLast(path =>
        path.includes(`${device}`),
      )
      const readWaiting = () => boat.evaluate(() => window.api.getSyncStatus())
      // Attic's snapshot from before the settlement can arrive first, and loading that one would
      // have Boat settle the divergence too. With nothing waiting the text is "undefined.json",
      // and with no settlement the expected name is empty, so the two cannot match by accident.
      await expect
        .poll(async () => `${(await readWaiting()).pull.waiting?.snapshotId}.json`, ON_ITS_WAY)
        .toBe(basename(settlement ?? ''))
      await loadChanges(boat)
    }

    // Different paragraphs are merged.
    await apart(
      () => writeAfter(attic, 'The tide went out.', 'Far out.'),
      () => writeAfter(boat, 'Night fell.', 'No stars.'),
    )
    // Attic alone settles the divergence, and Boat then takes the result. The order is the same
    // for the conflict below.
    await loadChanges(attic)
    await letBoatFollow()
    for (const page of [attic, boat]) {
      await editor(page).getByText('The tide went out. Far out.').waitFor()
      await editor(page).getByText('Night fell. No stars.').waitFor()
    }
    // The backups of the versions before have the picture.
    const countLacking = async () => {
      const backups = await attic.evaluate(() => window.api.listBackups())
      // Whatever is not exactly 0 counts as lacking, also a value that is not known yet, so the
      // poll goes on until each backup reports 0.
      return backups.filter(({ missingMedia }) => missingMedia !== 0).length
    }
    await expect.poll(countLacking, { timeout: 30_000 }).toBe(0)

    // The same paragraph is a conflict, shown with both texts, on both computers.
    await apart(
      () => writeAfter(attic, 'Gulls rose.', 'From the roof.'),
      () => writeAfter(boat, 'Gulls rose.', 'From the mast.'),
    )
    await loadChanges(attic)
    await letBoatFollow()
    // The label depends on who reads it. Boat has to see "this computer", while the lookahead
    // makes Attic's label name some other one.
    for (const [page, computer] of [
      [attic, /The one from (?!this computer)/],
      [boat, 'The one from this computer'],
    ] as const) {
      await page.getByRole('button', { name: /^Notices/ }).click()
      await page.getByText('“Ebb” was also changed on').waitFor()
      await page.getByText(computer).waitFor()
      expect(await page.getByText('Your daily backups are only on this computer').count()).toBe(0)
      await page.getByRole('button', { name: 'Compare' }).click()
      // The dialog is found by one text and searched for the other, so both have to stand in the
      // same comparison.
      const comparison = page.getByRole('dialog').filter({ hasText: 'mast' })
      await comparison.getByText('roof').first().waitFor()
      await page.keyboard.press('Escape')
      await comparison.waitFor({ state: 'detached' })
    }

    // A new chapter on each is the writer's choice, and the other version can be restored.
    await apart(
      () => addChapter(attic, book.projectId, 'Rafters'),
      () => addChapter(boat, book.projectId, 'Keel'),
    )
    await syncFace(attic).locator('[data-connectivity-state="sync-attention"]').waitFor(ON_ITS_WAY)
    // the writer goes on for a while before the choice
    await addChapter(attic, book.projectId, 'Gable')
    await actOnSync(attic, 'sync-attention', 'Choose a version')
    // Gable was added after the divergence had shown itself. Its name beside Rafters proves that
    // the offer reflects the chapters as they are now.
    const loadOther = attic.getByRole('button', {
      name: /^Load the version of .*New: Rafters, Gable/,
    })
    await afterReload(attic, () => loadOther.click())
    await attic.getByText('Keel').first().waitFor()
    // Counting does not wait, so it comes after Keel has appeared and the other version is in
    // view.
    expect(await attic.getByText('Rafters').count()).toBe(0)
    await syncFace(boat).locator('[data-connectivity-state="idle"]').waitFor(ON_ITS_WAY)

    await syncFace(attic).click()
    const sign = attic.getByRole('dialog')
    await sign.getByText('Sync folder', { exact: true }).waitFor()
    await sign.getByRole('button', { name: 'settings' }).click()
    // The choice above set Attic's own version aside as a backup, and restoring it is what brings
    // Rafters back.
    const setAside = attic.getByRole('row', { name: "This computer's version, set aside" })
    await setAside.getByRole('button', { name: 'Restore backup' }).click()
    await attic.getByRole('alertdialog').getByRole('button', { name: 'Restore backup' }).click()
    await attic.getByText('Backup restored.').waitFor()
    await first.program.closeWindow()
    await loadChanges(boat)
    await boat.getByText('Rafters').first().waitFor()
    await syncFace(boat).locator('[data-connectivity-state="sync-restored"]').waitFor()
    // also when the program ends before the writer has read it
    await second.program.closeWindow()
    await second.program.start()
    const reopened = await second.program.mainPage()
    await syncFace(reopened).locator('[data-connectivity-state="sync-restored"]').waitFor()
  })
})

test('a computer on which something was begun opens the workspace of the others beside its own', async () => {
  const cloud = mkdtempSync(join(tmpdir(), 'larkspine-cloud-'))
  // Registered at once, so the folder is removed even when a later step fails.
  onTestFinished(() => rmSync(cloud, { recursive: true, force: true }))
  const first = await startWithSyncFolder(cloud)
  await writeBook(first.page)
  await turnOnSync(first.page)
  const hasPublished = () => listManifests(cloud).length > 0
  await expect.poll(hasPublished, ON_ITS_WAY).toBe(true)

  // easily picked there: it bears the name that the dialog asks for
  const { page, program } = await startWithSyncFolder(join(cloud, 'Larkspine sync'))
  // Two projects here against one on the first computer: the count of 1 further down can then only
  // come from the others' workspace.
  for (let begun = 0; begun < 2; begun += 1) {
    await page.evaluate(() => window.api.createProject(null))
  }
  await turnOnSync(page)
  const readFolder = (on: Page) =>
    on.evaluate(async () => (await window.api.getSetup()).projectPath)
  const openHere = (on: Page) =>
    on.getByRole('button', { name: /^Open the workspace with .* here$/ }).click()
  const begunIn = await readFolder(page)
  await openHere(page)
  // Ends the program straight after the click. The next start has to open the others' workspace
  // all the same, in a second folder beside the first.
  await program.end()
  expect(readdirSync(dirname(begunIn))).toHaveLength(2)
  await program.start()
  const opened = await program.mainPage()
  const listProjects = () => opened.evaluate(async () => (await window.api.getAllProjects()).length)
  await expect.poll(listProjects, ON_ITS_WAY).toBe(1)

  // The way back from what was begun leads to the same folder.
  const openedIn = await readFolder(opened)
  await opened.evaluate(folder => window.api.updateWorkspaceLocation(folder), begunIn)
  await program.quit()
  await program.start()
  const begun = await program.mainPage()
  expect(await readFolder(begun)).toBe(begunIn)
  await begun.getByRole('link', { name: 'Settings' }).click()
  await begun.getByRole('link', { name: 'Backups' }).click()
  // Opening it again has to lead back to the folder from the first time, not to a third one.
  await openHere(begun)
  await expect.poll(() => readFolder(begun)).toBe(openedIn)
})

test('what is typed and pasted while another computer’s changes are loaded is in the text, with its form', async () => {
  const cloud = mkdtempSync(join(tmpdir(), 'larkspine-cloud-'))
  onTestFinished(() => rmSync(cloud, { recursive: true, force: true }))
  const first = await startWithSyncFolder(cloud)
  const book = await writeBook(first.page)
  await turnOnSync(first.page)
  const second = await startWithSyncFolder(cloud)
  await turnOnSync(second.page)
  await loadChanges(second.page)
  // while no book is open
  await syncFace(second.page).waitFor()
  const attic = await openBookOn(first.program, book)
  const boat = await openBookOn(second.program, book)
  await writeAfter(boat, 'Night fell.', 'No stars.')
  await syncNow(boat)

  // Leaves "Gulls rose. " in the paragraph and a bold "Roof" on the clipboard: the word is typed,
  // selected backwards, made bold and cut. Typing "From the ", pasting and adding a full stop then
  // gives "Gulls rose. From the Roof."
  await editor(attic).getByText('Gulls rose.').click()
  await attic.keyboard.press('End')
  await attic.keyboard.type(' Roof')
  await attic.keyboard.press('Control+Shift+ArrowLeft')
  await attic.keyboard.press('Control+b')
  await attic.keyboard.press('Control+x')
  await afterReload(attic, async () => {
    await actOnSync(attic, 'sync-ready', 'Load changes')
    // Without this wait the keys could land before the loading has begun, and the test would show
    // nothing about text typed meanwhile.
    await attic.waitForFunction(() => document.querySelector('.saves-held-cover'))
    await attic.keyboard.type('From the ')
    await attic.keyboard.press('Control+v')
    await attic.keyboard.type('.')
  })
  await editor(attic).getByText('Night fell. No stars.').waitFor()
  await editor(attic).getByText('Gulls rose. From the Roof.').waitFor()
  // The sentence alone would also pass if the paste had come in as plain text.
  await editor(attic).locator('strong').getByText('Roof').waitFor()
})

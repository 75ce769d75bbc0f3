/*
 * Opens each page in the contents of the help and checks that its heading, pictures and videos are
 * really there. Errors thrown by the page and addresses that fail to load gather in one list,
 * which must be empty at the end. The search is tried last, because it shortens the list of links
 * that the loop goes through by position.
 */
import { navigationTexts } from '@content/english/navigation'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { makeSampleProject, openTabs } from './lib/sample-project'
import { startProgram } from './lib/start-program'

const texts = navigationTexts.navigation

async function openHelp(): Promise<Page> {
  const program = await startProgram()
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  const book = await makeSampleProject(page)
  await openTabs(page, book.uuid, ['/docs'])
  return page
}

/** What the page shows but could not load, by its address. */
const findBrokenMedia = (page: Page) =>
  page.getByTestId('docs-page').evaluate(async help => {
    // Resolves in both cases, to an empty list or to the address that failed, so one broken file
    // does not hide the others. Flattened, [], ["a.png"] and [] become ["a.png"].
    const load = (medium: HTMLVideoElement | HTMLImageElement, ready: string) =>
      new Promise<string[]>(resolve => {
        medium.addEventListener(ready, () => resolve([]))
        medium.addEventListener('error', () => resolve([medium.src]))
      })
    // A picture in the page may have finished before a listener is attached. A fresh image reports
    // its own load or error, and does so only after this code has attached the listeners.
    const asImage = (address: string) => Object.assign(new Image(), { src: address })
    const pictures = [
      ...[...help.querySelectorAll('img')].map(({ src }) => src),
      ...[...help.querySelectorAll('image')].map(({ href }) => href.baseVal),
      ...[...help.querySelectorAll('video')].map(({ poster }) => poster),
    ]
    const videos = [...help.querySelectorAll('video')].map(video => {
      video.preload = 'metadata'
      const loaded = load(video, 'loadedmetadata')
      // Starts the loading over once the listeners are in place, so the event also comes for a
      // video whose metadata had been read before.
      video.load()
      return loaded
    })
    const loaded = pictures.map(address => load(asImage(address), 'load'))
    return (await Promise.all([...videos, ...loaded])).flat()
  })

test('every help page opens from the contents, with its pictures and its film', async () => {
  const page = await openHelp()
  const failures: string[] = []
  page.on('pageerror', ({ message }) => failures.push(message))
  const contents = page.getByRole('navigation', { name: texts.docsTab, exact: true })
  const links = contents.getByRole('link')
  await links.first().waitFor()
  const titles = await links.allInnerTexts()
  // Guards the loop below, which would pass without checking anything if the contents were empty.
  expect(titles.length).toBeGreaterThan(28)
  for (const [at, title] of titles.entries()) {
    await links.nth(at).click()
    await page.getByRole('heading', { level: 1, name: title.trim(), exact: true }).waitFor()
    failures.push(...(await findBrokenMedia(page)))
  }
  expect(failures).toEqual([])

  const search = page.getByRole('searchbox', { name: texts.searchDocs })
  await search.fill('Chronology')
  await expect.poll(() => links.count()).toBeLessThan(titles.length)
  await links.getByText('Events and chronology', { exact: true }).waitFor()
  await search.fill('xyzzy')
  await page.getByText(texts.noDocsFound.replace('{{query}}', 'xyzzy')).waitFor()
})

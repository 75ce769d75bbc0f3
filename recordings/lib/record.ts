import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import { launchProgram } from '../../tests/lib/program'
import { leaveTabsOpen } from '../../tests/lib/sample-project'
import { Camera, type Size } from './camera'
import { Hand } from './hand'
import { showPointer } from './pointer'
import { type StoryPart, writeStory } from './story'

export type Film = {
  /** `documentation` for a page of the help, `tutorial` for the first-run tutorial. */
  readonly folder: 'documentation' | 'tutorial'
  /** What the example project holds when the film begins; null when there is no project yet. */
  readonly story: readonly StoryPart[] | null
  /** The tab that is open: `/dashboard`, or the name of a chapter or concept of the story. */
  readonly open?: string
  /** Done before the camera runs: unfolding a panel, placing the caret. */
  readonly prepare?: (hand: Hand, page: Page) => Promise<unknown>
  readonly act: (hand: Hand, page: Page) => Promise<unknown>
}

const WINDOW: Size = { width: 1280, height: 800 }
const HELP_SIZE: Size = { width: 1024, height: 640 }

/** Plays a film in the real program and stores it, with its stills, among the help's media. */
export async function record(name: string, film: Film) {
  const exports = mkdtempSync(join(tmpdir(), 'larkspine-film-exports-'))
  const program = await launchProgram({
    environment: {
      LARKSPINE_E2E_SAVE_DIALOG_PATH: `${exports}/`,
      LARKSPINE_E2E_IMAGE_DIALOG_PATHS: resolve('resources/template-banners/banner-3.jpg'),
    },
  })
  let page: Page | undefined
  try {
    page = await openStory(program, film)
    const devtools = await program.devtools(page)
    const metrics = { ...WINDOW, deviceScaleFactor: 1, mobile: false }
    await devtools.send('Emulation.setDeviceMetricsOverride', metrics)
    await showPointer(page)
    const hand = new Hand(page)
    await hand.moveTo({ x: 620, y: 560 })
    await film.prepare?.(hand, page)
    await hand.rest(1)
    const isHelp = film.folder === 'documentation'
    const camera = new Camera(devtools, isHelp ? HELP_SIZE : WINDOW, hand.clock)
    await camera.start()
    await hand.rest(0.8)
    await film.act(hand, page)
    // until the last words are stored, and the sidebar shows them
    await hand.clock.spend(1.6, sleep(4000))
    await camera.stop()
    const target = join('packages/content/help', film.folder, name)
    if (isHelp) {
      await camera.film(`${target}.mp4`)
      await camera.lastStill(`${target}.webp`)
    } else {
      await camera.film(`${target}.webm`)
      await camera.firstStill(`${target}-initial.webp`)
      await camera.lastStill(`${target}-final.webp`)
    }
    const { seconds } = camera
    camera.dispose()
    return seconds
  } catch (error) {
    if (page) await keepTrace(page, `dist/film-${name}`)
    console.error(`${name} stopped; dist/film-${name}.png and .txt show where.\n${program.log}`)
    throw error
  } finally {
    await program.dispose()
    rmSync(exports, { recursive: true, force: true })
  }
}

/** What the page showed, and the roles and names by which the hand can find it. */
async function keepTrace(page: Page, target: string) {
  await page.screenshot({ path: `${target}.png` })
  writeFileSync(`${target}.txt`, await page.locator('body').ariaSnapshot())
}

export async function openStory(
  program: Awaited<ReturnType<typeof launchProgram>>,
  { story, open = '/dashboard' }: Pick<Film, 'story' | 'open'>,
): Promise<Page> {
  const landing = await program.mainPage()
  await landing.getByRole('heading', { level: 1 }).waitFor()
  if (!story) return landing
  const { uuid, ids, chapters } = await writeStory(landing, story)
  const kind = chapters.includes(open) ? 'segments' : 'concepts'
  const url = open.startsWith('/') ? open : `/${kind}/${ids[open]}`
  await leaveTabsOpen(landing, uuid, [url])
  await program.closeWindow()
  await program.start()
  const page = await program.mainPage()
  // a film begins with the page, not with its loading
  await page.getByRole('heading', { level: 1 }).first().waitFor()
  await page.locator('[aria-busy="true"]').first().waitFor({ state: 'detached' })
  return page
}

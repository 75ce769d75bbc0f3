import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import { launchProgram } from '../lib/program'
import { openSampleSegment } from '../lib/sample-project'
import { type Random, type Soak, type SoakOptions, seededRandom } from './lib/soak'

/**
 * Kills the whole program while a writer types, again and again. Whatever the page had called saved must
 * be there at the next start: at most the words since the writer's last rest may be missing.
 */
const soak: Soak = { usualTimes: 100, run }
export default soak

const LONGEST_SITTING_MS = 6000
const KEY_MS = 15

async function run({ times, seed }: SoakOptions) {
  const random = seededRandom(seed)
  const program = await launchProgram()
  try {
    await openSampleSegment(program)
    const text = new Manuscript()
    await writePassage(await program.mainPage(), text, random)
    for (let kill = 1; kill <= times; kill += 1) {
      const page = await program.mainPage()
      const writing = writeOn(page, text, random)
      await Promise.race([writing, sleep(random.integer(LONGEST_SITTING_MS))])
      await program.killWithBrowser()
      await writing.catch(() => {})
      await program.start()
      text.compare(await readChapter(await program.mainPage()))
    }
  } finally {
    await program.dispose()
  }
}

/** What the writer has typed, and how much of it the page has called saved. */
class Manuscript {
  words = 0
  typed = ''
  saved = ''

  /** Takes what a new start shows for what there is: the writer goes on from there. */
  compare(found: string) {
    if (!this.typed.startsWith(found) || !found.startsWith(this.saved)) {
      const [typed, saved, shown] = [this.typed, this.saved, found].map(text => text.slice(-200))
      throw new Error(`Typed "…${typed}", saved "…${saved}", found "…${shown}"`)
    }
    this.typed = found
  }
}

const chapterOn = (page: Page) => page.getByRole('main').locator('[contenteditable="true"]')

/** Everything below the title. */
async function readChapter(page: Page): Promise<string> {
  await chapterOn(page).waitFor()
  const paragraphs = await chapterOn(page).getByRole('paragraph').allTextContents()
  return paragraphs.join('\n')
}

/** Types until the program is gone. */
async function writeOn(page: Page, text: Manuscript, random: Random): Promise<never> {
  while (true) await writePassage(page, text, random)
}

/** A few words at the end, and a rest in which they are saved. */
async function writePassage(page: Page, text: Manuscript, random: Random) {
  await chapterOn(page).click()
  await page.keyboard.press('ControlOrMeta+End')
  for (let words = random.integer(20); words >= 0; words -= 1) {
    text.words += 1
    const word = `${text.words}${random.integer(12) === 0 ? '\n' : ' '}`
    text.typed += word
    await page.keyboard.type(word, { delay: KEY_MS })
  }
  await page.getByRole('status').getByText('Saved', { exact: true }).waitFor()
  text.saved = text.typed
}

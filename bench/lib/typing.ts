import type { RichContentNode } from '@shared/content/rich-content'
import type { Page } from 'playwright-core'
import { launchProgram, type Program } from '../../tests/lib/program'
import { seededRandom } from '../../tests/soak/lib/soak'
import { writeChapter } from './chapter'
import { type Measurement, median, percentile } from './compare'
import { openFilledBook } from './filled-book'
import { meterWork } from './page-work'

const BURST = [...'the bell rang '].map(letter => (letter === ' ' ? 'Space' : letter))
const TURNS = 3
const BURSTS_IN_A_TURN = 3

/**
 * What the writer waits for at a key: from the key to the letter on screen. Each text is open in a
 * program of its own. A key meets the screen's rhythm at any moment, as it does when somebody types.
 */
export class TypingDesk {
  private readonly programs: Program[] = []

  close = () => Promise.all(this.programs.map(program => program.dispose()))

  /** A segment's page, with its autosave. `statements` fill the book around it. */
  async openSegment(text: RichContentNode, statements = ''): Promise<TypedText> {
    const stored = JSON.stringify(text).replaceAll("'", "''")
    const page = await this.openBook(`UPDATE segments SET description = '${stored}'; ${statements}`)
    return TypedText.in(page, '.tiptap > p')
  }

  /** The same words in a page that can be edited, and nothing else. */
  async openPlainPage(text: RichContentNode): Promise<TypedText> {
    const page = await this.openBook('')
    await page.locator('.tiptap').waitFor()
    await page.evaluate(showPlainText, plainParagraphs(text))
    return TypedText.in(page, '[contenteditable] > p')
  }

  private async openBook(statements: string): Promise<Page> {
    const program = await launchProgram()
    this.programs.push(program)
    return openFilledBook(program, '/segments/1', statements)
  }
}

type KeyCost = {
  /** Until the letter is drawn, with the wait for the screen's next frame. */
  readonly waits: readonly number[]
  /** What the page's main thread had to do for each key. */
  readonly workMs: number
}

export class TypedText {
  private constructor(
    private readonly page: Page,
    private readonly busyTime: () => Promise<number>,
  ) {}

  /** Puts the caret into the middle of the text. */
  static async in(page: Page, paragraphs: string): Promise<TypedText> {
    const busyTime = await meterWork(page)
    const all = page.locator(paragraphs)
    await all.first().waitFor()
    await all.nth(Math.floor((await all.count()) / 2)).click()
    await page.evaluate(timeKeys)
    const text = new TypedText(page, busyTime)
    await text.typeBurst()
    return text
  }

  async typeBurst(): Promise<KeyCost> {
    // about as long as the autosave waits, so that saves and first keys meet
    await this.page.waitForTimeout(700 + 400 * Math.random())
    const before = await this.busyTime()
    for (const key of BURST) {
      await this.page.keyboard.press(key)
      await this.page.waitForTimeout(60 + 50 * Math.random())
    }
    const workMs = ((await this.busyTime()) - before) / BURST.length
    return { waits: await this.page.evaluate(takeTimes), workMs }
  }
}

/** How many times longer a key takes in one text than in another. They take turns, as `compare` does. */
export async function compareTyping(subject: TypedText, baseline: TypedText): Promise<Measurement> {
  const ours: KeyCost[] = []
  const plain: KeyCost[] = []
  for (let turn = 0; turn < TURNS; turn += 1) {
    for (let burst = 0; burst < BURSTS_IN_A_TURN; burst += 1) plain.push(await baseline.typeBurst())
    for (let burst = 0; burst < BURSTS_IN_A_TURN; burst += 1) ours.push(await subject.typeBurst())
  }
  const wait = (costs: KeyCost[], share: number) =>
    percentile(
      costs.flatMap(({ waits }) => waits),
      share,
    )
  const work = (costs: KeyCost[]) => median(costs.map(({ workMs }) => workMs))
  return {
    ratio: wait(ours, 0.5) / wait(plain, 0.5),
    slowestRatio: wait(ours, 0.95) / wait(plain, 0.95),
    subjectMs: wait(ours, 0.5),
    baselineMs: wait(plain, 0.5),
    subjectSlowestMs: wait(ours, 0.95),
    baselineSlowestMs: wait(plain, 0.95),
    subjectWorkMs: work(ours),
    baselineWorkMs: work(plain),
  }
}

export const chapterOf = (words: number) => writeChapter(seededRandom(7), words, [1, 2, 3])

/** The words of each block, for a page that knows no more of a document. */
export const plainParagraphs = ({ content = [] }: RichContentNode) => content.map(plainTextOf)

function plainTextOf({ text, content = [], attrs }: RichContentNode): string {
  return text ?? (content.map(plainTextOf).join('') || String(attrs?.labelSnapshot ?? ''))
}

/** Runs in the page. */
function timeKeys() {
  const times: number[] = []
  Reflect.set(window, 'keyTimes', times)
  const afterFrame = (work: () => void) => {
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = work
    requestAnimationFrame(() => port2.postMessage(0))
  }
  const time = ({ timeStamp }: KeyboardEvent) =>
    afterFrame(() => times.push(performance.now() - timeStamp))
  window.addEventListener('keydown', time, { capture: true })
}

/** Runs in the page. */
const takeTimes = (): number[] => Reflect.get(window, 'keyTimes').splice(0)

/** Runs in the page. The column is as wide as the editor's, so that lines break alike. */
export function showPlainText(paragraphs: readonly string[]) {
  const text = document.createElement('div')
  text.contentEditable = 'true'
  text.style.cssText = 'max-width: 672px; margin: auto; font-size: 16px; outline: none'
  text.append(
    ...paragraphs.map(words => {
      const paragraph = document.createElement('p')
      paragraph.textContent = words
      return paragraph
    }),
  )
  const scroller = document.createElement('div')
  scroller.style.cssText = 'height: 100vh; overflow-y: auto'
  scroller.append(text)
  document.body.replaceChildren(scroller)
}

import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { findProgramFolder } from '@main/utils/program-folder'
import type { RichContentNode } from '@shared/content/rich-content'
import type { Page } from 'playwright-core'
import { seededRandom } from '../../tests/soak/lib/soak'
import { writeChapter } from './chapter'
import { type Measurement, percentile } from './compare'
import { meterWork } from './page-work'

type ShowcaseModule = typeof import('../../scripts/lib/showcase.mjs')
type Showcase = Awaited<ReturnType<ShowcaseModule['openShowcase']>>

const BURST = [...'the bell rang'].map(letter => (letter === ' ' ? 'Space' : letter))
const BURSTS = 15

/**
 * What the writer waits for at a key, in a text of so many words: from the key to the letter on screen.
 * A key meets the screen's rhythm at any moment, as it does when somebody types.
 */
export class TypingDesk {
  static async open() {
    // not bundled with the benchmark: it finds the pages by where it stands itself
    const file = join(findProgramFolder(), 'scripts', 'lib', 'showcase.mjs')
    const { openShowcase }: ShowcaseModule = await import(pathToFileURL(file).href)
    return new TypingDesk(await openShowcase())
  }

  private constructor(private readonly showcase: Showcase) {}

  close = () => this.showcase.close()

  /** The editor with all that it does for the writer. */
  async openEditor(words: number): Promise<TypedText> {
    const page: Page = await this.showcase.openPage('beta', 'editor')
    await page.evaluate(document => Reflect.get(window, 'openDocument')(document), chapter(words))
    return TypedText.in(page, '.tiptap > p')
  }

  /** The same words in a page that can be edited, and nothing else. */
  async openPlainPage(words: number): Promise<TypedText> {
    const page: Page = await this.showcase.openPage('beta', 'editor')
    await page.evaluate(showPlainText, plainParagraphs(chapter(words)))
    return TypedText.in(page, '[contenteditable] > p')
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
    // what an earlier burst has left for the next pause is not this one's
    await this.page.waitForTimeout(400)
    const before = await this.busyTime()
    for (const key of BURST) {
      await this.page.keyboard.press(key)
      await this.page.waitForTimeout(25 + 16 * Math.random())
    }
    const workMs = ((await this.busyTime()) - before) / BURST.length
    return { waits: await this.page.evaluate(takeTimes), workMs }
  }
}

/** How many times longer a key takes in one text than in another. They take turns, as `compare` does. */
export async function compareTyping(subject: TypedText, baseline: TypedText): Promise<Measurement> {
  const ours: KeyCost[] = []
  const plain: KeyCost[] = []
  for (let burst = 0; burst < BURSTS; burst += 1) {
    plain.push(await baseline.typeBurst())
    ours.push(await subject.typeBurst())
  }
  // what else the machine does only ever adds
  const wait = (costs: KeyCost[]) =>
    percentile(
      costs.flatMap(({ waits }) => waits),
      0.25,
    )
  const work = (costs: KeyCost[]) =>
    percentile(
      costs.map(({ workMs }) => workMs),
      0.25,
    )
  return {
    ratio: wait(ours) / wait(plain),
    subjectMs: wait(ours),
    baselineMs: wait(plain),
    subjectWorkMs: work(ours),
    baselineWorkMs: work(plain),
  }
}

const chapter = (words: number) => writeChapter(seededRandom(7), words, [1, 2, 3])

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

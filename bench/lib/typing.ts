import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { findProgramFolder } from '@main/utils/program-folder'
import type { RichContentNode } from '@shared/content/rich-content'
import type { CDPSession, Page } from 'playwright-core'
import { seededRandom } from '../../tests/soak/lib/soak'
import { writeChapter } from './chapter'
import { type Measurement, percentile } from './compare'

type GalleryModule = typeof import('../../scripts/lib/gallery.mjs')
type Gallery = Awaited<ReturnType<GalleryModule['openGallery']>>

const BURST = [...'the bell rang'].map(letter => (letter === ' ' ? 'Space' : letter))
const BURSTS = 15

/**
 * What a key costs the page, in a text of so many words: all that its main thread does from the key to
 * the drawn letter. Waiting for the screen's next frame does not count, so neither does its rhythm.
 */
export class TypingDesk {
  static async open() {
    // not bundled with the benchmark: it finds the pages by where it stands itself
    const file = join(findProgramFolder(), 'scripts', 'lib', 'gallery.mjs')
    const { openGallery }: GalleryModule = await import(pathToFileURL(file).href)
    return new TypingDesk(await openGallery())
  }

  private constructor(private readonly gallery: Gallery) {}

  close = () => this.gallery.close()

  /** The editor with all that it does for the writer. */
  async openEditor(words: number): Promise<TypedText> {
    const page: Page = await this.gallery.openPage('beta', 'editor')
    await page.evaluate(document => Reflect.get(window, 'openDocument')(document), chapter(words))
    return TypedText.in(page, '.tiptap > p')
  }

  /** The same words in a page that can be edited, and nothing else. */
  async openPlainPage(words: number): Promise<TypedText> {
    const page: Page = await this.gallery.openPage('beta', 'editor')
    const paragraphs = (chapter(words).content ?? []).map(plainTextOf)
    await page.evaluate(showPlainText, paragraphs)
    return TypedText.in(page, '[contenteditable] > p')
  }
}

export class TypedText {
  private constructor(
    private readonly page: Page,
    private readonly devtools: CDPSession,
  ) {}

  /** Puts the caret into the middle of the text. */
  static async in(page: Page, paragraphs: string): Promise<TypedText> {
    const devtools = await page.context().newCDPSession(page)
    await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
    const all = page.locator(paragraphs)
    await all.first().waitFor()
    await all.nth(Math.floor((await all.count()) / 2)).click()
    const text = new TypedText(page, devtools)
    await text.typeBurst()
    return text
  }

  /** Types a few words and answers what a key of them took, in milliseconds. */
  async typeBurst(): Promise<number> {
    // what an earlier burst has left for the next pause is not this one's
    await this.page.waitForTimeout(400)
    const idle = await this.frameTime(() => {})
    return (await this.frameTime(key => this.page.keyboard.press(key))) - idle
  }

  private async frameTime(act: (key: string) => unknown): Promise<number> {
    const before = await this.busyTime()
    for (const key of BURST) {
      await act(key)
      await this.page.evaluate(drawn)
    }
    return ((await this.busyTime()) - before) / BURST.length
  }

  private async busyTime(): Promise<number> {
    const { metrics } = await this.devtools.send('Performance.getMetrics')
    return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN)
  }
}

/** How many times longer a key takes in one text than in another. They take turns, as `compare` does. */
export async function compareTyping(subject: TypedText, baseline: TypedText): Promise<Measurement> {
  const ours: number[] = []
  const plain: number[] = []
  for (let burst = 0; burst < BURSTS; burst += 1) {
    plain.push(await baseline.typeBurst())
    ours.push(await subject.typeBurst())
  }
  // what else the machine does only ever adds
  const subjectMs = percentile(ours, 0.1)
  const baselineMs = percentile(plain, 0.1)
  return { ratio: subjectMs / baselineMs, subjectMs, baselineMs }
}

const chapter = (words: number) => writeChapter(seededRandom(7), words, [1, 2, 3])

function plainTextOf({ text, content = [], attrs }: RichContentNode): string {
  return text ?? (content.map(plainTextOf).join('') || String(attrs?.labelSnapshot ?? ''))
}

/** Runs in the page. */
const drawn = () =>
  new Promise<void>(resolve => requestAnimationFrame(() => setTimeout(() => resolve())))

/** Runs in the page. The column is as wide as the editor's, so that lines break alike. */
function showPlainText(paragraphs: readonly string[]) {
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

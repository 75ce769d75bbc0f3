import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { chromium } from 'playwright-core'
import { build } from 'vite'
import { findBrowser } from '../../packages/desktop-shell/src/browser/find-browser.mjs'
import type { FileFormat } from './lib/chapter-lines'
import type { Soak, SoakOptions } from './lib/soak'

type BookPage = { findChange: (seed: number, format: FileFormat) => Promise<string | undefined> }

/**
 * Random books are exported to Word and Markdown and imported again. Every word must come back once and in
 * its place, with all that the format can hold of its look.
 */
const soak: Soak = { usualTimes: 200, run }
export default soak

async function run({ times, seed }: SoakOptions) {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-books-'))
  await buildPage(folder)
  const browser = await chromium.launch({ executablePath: findBrowser() ?? undefined })
  try {
    const page = await browser.newPage()
    await page.route('https://books.test/**', route => {
      const path = new URL(route.request().url()).pathname
      return path === '/'
        ? route.fulfill({
            contentType: 'text/html',
            body: '<!doctype html><script type="module" src="/book-page.js"></script>',
          })
        : route.fulfill({ path: join(folder, path) })
    })
    await page.goto('https://books.test/')
    await page.waitForFunction(() => 'findChange' in window)
    for (let book = seed; book < seed + times; book += 1) {
      for (const format of ['Word', 'Markdown'] as const) {
        const change = await page.evaluate(
          ([book, format]) => (window as unknown as BookPage).findChange(book, format),
          [book, format] as const,
        )
        if (change) throw new Error(`${format} changed the book of seed ${book}:\n${change}`)
      }
    }
  } finally {
    await browser.close()
    rmSync(folder, { recursive: true, force: true })
  }
}

/** In the mode of tests, Word files are read without a worker. */
const buildPage = (outDir: string) =>
  build({
    configFile: resolve('vite.config.ts'),
    mode: 'test',
    logLevel: 'error',
    build: {
      outDir,
      rolldownOptions: {
        input: resolve('tests/soak/lib/book-page.ts'),
        output: { entryFileNames: '[name].js' },
      },
    },
  })

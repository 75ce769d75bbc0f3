/*
 * Exports one manuscript as Markdown, EPUB, HTML, Word and PDF, and checks the files with outside
 * tools and by comparing their words, in order, with the words that went in. The setup builds the
 * book through the API of the program and leaves one page open, which the tests share. They run in
 * order and depend on it: the first one types a word that the later lists expect. The actions that
 * export are wrapped in a helper that hands back the saved file, and a reader for the format turns
 * that file into text.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import { makeExportFolder, run, textReaders } from './lib/exported-files'
import { BOOK_WORD, CUSTOM_FONT, HOSTILE_NAME, writeHostileBook } from './lib/hostile-book'
import { lacksJudges } from './lib/judges'
import { convertToPdf, pdfText } from './lib/libreoffice'
import { chooseManuscriptExport, makeManuscript, makeProject } from './lib/make-manuscript'
import { shareProgram } from './lib/start-program'

/**
 * Gives null, not an empty list, when no word is found, so callers that filter or spread the
 * result need the assertion.
 */
const wordsIn = (text: string) => text.match(BOOK_WORD)
/**
 * Not part of the generated book. The setup adds it to the expected lists, and the Markdown test
 * types it.
 */
const LAST_TYPED = 'qvuvuvuvuvu'

// The tests start these tools as separate programs, so the whole group is skipped on a machine
// that lacks them.
describe.skipIf(lacksJudges('epubcheck', 'java', 'libreoffice', 'pandoc', 'poppler', 'qpdf'))(
  'a book with everything in it',
  () => {
    const { folder, environment, exported, remove } = makeExportFolder()
    // The path has to be known before the program starts, because it is handed over in the
    // environment. The picture itself is drawn later, in the setup.
    const picturePath = join(folder, 'harbour.png')
    const program = shareProgram({
      environment: {
        ...environment,
        LARKSPINE_E2E_IMAGE_DIALOG_PATHS: picturePath,
        LARKSPINE_E2E_FONT_DIALOG_PATHS: CUSTOM_FONT.file,
      },
    })
    let page: Page
    let words: string[]
    let afterwordWords: string[]
    let tableHead: string[]

    // The steps build on each other: the picture file comes before the dialog that adds it, and
    // the ids of picture and concept come before the book that mentions them.
    beforeAll(async () => {
      const drawing =
        '<svg viewBox="0 0 3 2" width="900" height="600"><path d="M0 0h3v2H0z" fill="#adc8d8"/><circle cx="1.5" cy="1" r=".4" fill="#c4552d"/><path d="M0 1.2h3V2H0z" fill="#2c4a63"/></svg>'
      await sharp(Buffer.from(drawing)).toFile(picturePath)
      const { landing, projectId, openAt } = await makeProject(program())
      const parts = await landing.evaluate(async projectId => {
        await window.api.addCustomFontsFromDialog()
        await window.api.openImageDialog(projectId)
        const images = await window.api.getProjectImages(projectId)
        const picture = images.find(({ name }) => name.startsWith('harbour'))
        return {
          picture: picture!,
          conceptId: (await window.api.createConcept(projectId, null, 'Wren')).id,
        }
      }, projectId)
      const { segments, allWords } = writeHostileBook(parts)
      const { id, segmentIds } = await makeManuscript(landing, {
        projectId,
        name: HOSTILE_NAME,
        segments,
      })
      // The cover uses the same picture as the text, slightly enlarged.
      await landing.evaluate(
        async ({ id, imageId }) => {
          await window.api.setManuscriptCover(id, { imageId, zoom: 1.2 })
          await window.api.updateManuscript(id, {
            format: { configPatch: { emptySpaceAfterSegments: true } },
          })
        },
        { id, imageId: parts.picture.id },
      )
      // The last segment comes first in the list, and the tests begin by typing into it.
      page = await openAt([
        `/segments/${segmentIds.at(-1)}`,
        `/manuscripts/${id}`,
        `/concepts/${parts.conceptId}`,
      ])
      words = [...allWords, LAST_TYPED]
      // Cuts the JSON from the first header cell to the first ordinary cell, so the list holds
      // just the words of the table head.
      tableHead = wordsIn(/"tableHeader".*?"tableCell"/s.exec(JSON.stringify(segments))![0])!
      afterwordWords = [...wordsIn(JSON.stringify(segments.at(-1)))!, LAST_TYPED]
    })
    afterAll(remove)

    /** On paper, a long table has its head on each of its pages. */
    const printedWordsIn = (text: string) =>
      wordsIn(text)!.filter(
        (word, index, all) => !tableHead.includes(word) || all.indexOf(word) === index,
      )

    // Goes through the export of the manuscript, whichever tab is in front.
    const exportBook = (format: string) => exported(() => chooseManuscriptExport(page, format))
    // Exports the document of the open tab, so a test must bring the right tab to the front first.
    const exportDocument = (format: string) =>
      exported(async () => {
        await page.getByRole('button', { name: 'Editor settings' }).click()
        await page.getByRole('button', { name: `Export as ${format}` }).click()
        await page.keyboard.press('Escape')
      })

    test('its Markdown holds every word, also the one typed a moment ago', async () => {
      await page.locator('.ProseMirror > p').last().click()
      await page.keyboard.press('Control+End')
      // The space keeps the new word apart from the one before it. The export follows at once,
      // without waiting for the text to be stored.
      await page.keyboard.type(` ${LAST_TYPED}`)
      const text = await textReaders.Markdown(await exportBook('Markdown'))
      expect(wordsIn(text)).toEqual(words)
      // The concept is called Wren too. The name has to come out exactly once, with the word
      // before it intact.
      expect(text.match(/\w* Wren/g)).toEqual(['and Wren'])
    })

    test.for(['Markdown', 'Word', 'HTML', 'PDF'] as const)(
      'one segment alone is exported as %s',
      async format => {
        const file = await exportDocument(format)
        // The list ends with the word typed in the Markdown test, so these cases fail when run
        // without it.
        expect(wordsIn(await textReaders[format](file))).toEqual(afterwordWords)
      },
    )

    test('its EPUB passes the checker without a warning', async () => {
      const file = await exportBook('EPUB')
      // With this flag the checker also ends with an error code for mere warnings.
      await run('java', '-jar', '/usr/share/java/epubcheck.jar', '--failonwarnings', file)
      expect(wordsIn(await textReaders.EPUB(file))).toEqual(words)
    })

    test('its web page is valid, and starts Hebrew at the right', async () => {
      const file = await exportBook('HTML')
      const html = readFileSync(file, 'utf8')
      expect(html).toMatch(/<h2[^>]* dir="rtl"[^>]*>שלום/)
      // else a line could begin with the mark of the note
      expect(html).toContain('<span style="white-space: nowrap;">.<sup>[4]</sup></span>')
      // Warnings of the validator are left out here, unlike with the EPUB.
      await run('java', '-jar', 'node_modules/vnu-jar/build/dist/vnu.jar', '--errors-only', file)
      expect(wordsIn(await textReaders.HTML(file))).toEqual(words)
    })

    test('its web page has the numbers of the book when it is printed, and none in its front matter', async () => {
      const html = readFileSync(await exportBook('HTML'), 'utf8')
      // The promise is dropped inside the page, so the call returns at once and the wait is for
      // the file instead.
      const printed = await exported(() =>
        page.evaluate(html => void window.api.exportPdfFromHtml({ title: 'Printed', html }), html),
      )
      // The text tool ends pages with a form feed. Trimming removes the last one, which would
      // otherwise add an empty page.
      const pages = (await pdfText(printed, '-layout')).trimEnd().split('\f')
      // The page number is expected as the last line of the page.
      const numbers = pages.map(text => text.trimEnd().split('\n').at(-1)?.trim())
      // Pages before this index are front matter. If no page ends in 1, the index is -1 and the
      // next check fails.
      const body = numbers.indexOf('1')
      expect([body > 0, numbers.length - body > 5]).toEqual([true, true])
      // A last line of one to four word characters would be a number, be it 12 or iv.
      expect(numbers.slice(0, body).filter(each => /^\w{1,4}$/.test(each!))).toEqual([])
      // Counting starts anew at the body: if that is the fourth page, it must show 1, the fifth 2,
      // and so on without a gap.
      expect(numbers.slice(body)).toEqual(pages.slice(body).map((_, index) => String(index + 1)))
    })

    test('its Word file opens in another office program', async () => {
      const question = page.getByRole('alertdialog', { name: 'Custom fonts' })
      // The first round is cancelled, to show that the question about fonts can be declined and
      // the export asked for again.
      await chooseManuscriptExport(page, 'Word')
      await question.getByRole('button', { name: 'Cancel' }).click()
      // Without this wait the second round could still find the old dialog.
      await question.waitFor({ state: 'detached' })
      const file = await exported(async () => {
        await chooseManuscriptExport(page, 'Word')
        await question.getByRole('button', { name: 'Export' }).click()
      })
      expect(wordsIn(await textReaders.Word(file))).toEqual(words)
      const printed = await pdfText(await convertToPdf(file), '-raw')
      expect(printedWordsIn(printed)).toEqual(words)
      // A line of the table of contents: the title, a row of dots, and a page number at the end of
      // the line.
      expect(printed).toMatch(/^Afterword\.+ ?\d+$/m)
    })

    test('its PDF is sound, carries its fonts, and has the pages of the reader', async () => {
      const file = await exportBook('PDF')
      await run('qpdf', '--check', file)
      // The first two lines are the head of the table that pdffonts prints.
      const fonts = (await run('pdffonts', file)).trim().split('\n').slice(2)
      expect(fonts.some(line => line.includes('Lato'))).toBe(true)
      expect(fonts.some(line => /Nunito-400 +CID TrueType/.test(line))).toBe(true)
      expect(fonts.filter(line => line.includes('Type 3'))).toEqual([])
      const facts = await run('pdfinfo', file)
      expect(facts).toContain(HOSTILE_NAME)
      expect(facts).toMatch(/^Creator: +Larkspine\nProducer: +Larkspine$/m)
      // The line ends with three columns of yes or no and the two numbers of the object. The first
      // column says whether the font is embedded and must be yes; the other two may be either.
      expect(fonts.filter(line => !/ yes +(yes|no) +(yes|no) +\d+ +\d+$/.test(line))).toEqual([])
      const printed = await pdfText(file, '-raw')
      expect(printedWordsIn(printed)).toEqual(words)
      // a wide number reaches into the margin
      expect(printed).toMatch(/^122\. q/m)

      await page.getByRole('button', { name: `Open tab ${HOSTILE_NAME}` }).click()
      const sheets = page.getByRole('region', { name: HOSTILE_NAME }).locator('.pag-page')
      await sheets.first().waitFor()
      // The cover is a page as well, so it has to be there before the sheets are counted.
      await page.locator('[data-manuscript-cover]').waitFor()
      const pageCount = Number(await run('qpdf', '--show-npages', file))
      // Polled, because the reader may still be laying out its pages when the counting begins.
      await expect.poll(() => sheets.count()).toBe(pageCount)
    })

    test('a concept is exported with its facts', async () => {
      await page.getByRole('button', { name: 'Open tab Wren' }).click()
      // Makes sure that the concept is showing, since the export takes the open tab.
      await page.locator('.ProseMirror').getByText('Wren').waitFor()
      const file = await exportDocument('Markdown')
      expect(await textReaders.Markdown(file)).toMatch(
        /Type: Uncategorized.*Description.*Wren.*No relationships/s,
      )
    })
  },
)

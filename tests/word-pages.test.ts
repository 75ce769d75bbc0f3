/*
 * Checks the page numbers in the contents of a built Word file against those LibreOffice arrives
 * at for the same file, with a long book in four fonts. Our numbers come from an estimate that is
 * made while the file is being built, and they are read back from its XML. The others are read
 * from the printed pages of a PDF. The two lists are then compared chapter by chapter.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { buildRichContentDocx } from '@shared/docx/rich-content-docx'
import { estimatePageNumbersWith } from '@word-layout/estimate-page-numbers'
import { openWordPackage } from '@word-layout/package/document-parts'
import { strFromU8 } from 'fflate'
import { describe, expect, it, onTestFinished } from 'vitest'
import { lacksJudges } from './lib/judges'
import { convertToPdf, pdfText } from './lib/libreoffice'
import { writeLongWordBook } from './lib/long-word-book'

describe.skipIf(lacksJudges('libreoffice', 'poppler', 'wordFonts'))(
  "a Word file's contents",
  () => {
    it.each(['Times New Roman', 'Arial', 'Calibri', 'Cambria'])(
      'have the page numbers that LibreOffice computes, in %s',
      async font => {
        const { document, options } = await writeLongWordBook(font)
        const estimate = estimatePageNumbersWith({ guess: true })
        const file = await buildRichContentDocx(document, {
          ...options,
          pageNumbers: async packed => estimate(openWordPackage(packed)).bookmarks,
        })
        const folder = mkdtempSync(join(tmpdir(), 'larkspine-word-'))
        onTestFinished(() => rmSync(folder, { recursive: true, force: true }))
        writeFileSync(join(folder, 'book.docx'), file)

        const xml = strFromU8(openWordPackage(file).parts.get('word/document.xml')!)
        const ours = [...xml.matchAll(/PAGEREF .*?<w:t[^>]*>(\d*)</g)].map(([, page]) =>
          Number(page),
        )
        // those printed where the headings stand, in case LibreOffice should ever keep ours in the contents
        const pages = (
          await pdfText(await convertToPdf(join(folder, 'book.docx')), '-layout')
        ).split('\f')
        // A chapter starts on a page that has a line with nothing but its heading; a line of the
        // contents has its page number behind it and does not match. The last line of such a page
        // is its number.
        const theirs = pages
          .filter(page => /^\s*Chapter \d+$/m.test(page))
          .map(page => Number(page.trimEnd().split('\n').at(-1)))

        expect([ours.length, theirs.length]).toEqual([30, 30])
        const distances = ours.map((page, index) => Math.abs(page - theirs[index]!))
        const both = `${ours.join(' ')}\n${theirs.join(' ')}`
        expect(Math.max(...distances), both).toBeLessThanOrEqual(1)
        // Of the 30 numbers 27 must agree exactly, so three may be off, and those by one page at
        // most.
        expect(distances.filter(distance => distance === 0).length, both).toBeGreaterThanOrEqual(27)
      },
    )
  },
)

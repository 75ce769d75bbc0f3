/*
 * Imports Word and Markdown files through the settings page and compares the resulting segments,
 * notes and concepts with short one-line summaries. The helpers at the top write the files, and
 * the reading helpers fetch the stored records through the API and flatten them into such lines.
 * The first test also exports the imported texts as a book and imports that again. The others
 * close the window during an import and drop a folder with pictures.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { richContentToPlainText } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import {
  Document,
  FootnoteReferenceRun,
  HeadingLevel,
  type IParagraphOptions,
  Packer,
  Paragraph,
  TextRun,
} from 'docx'
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { expect, onTestFinished, test } from 'vitest'
import { makeExportFolder } from './lib/exported-files'
import { chooseManuscriptExport, makeProject } from './lib/make-manuscript'
import { chooseFiles, dropFiles, openSettings } from './lib/settings'
import { startProgram } from './lib/start-program'

const heading = (text: string, level: 1 | 2) =>
  new Paragraph({ text, heading: level === 1 ? HeadingLevel.HEADING_1 : HeadingLevel.HEADING_2 })

/**
 * Takes finished paragraphs and plain options alike. A footnote gets the number 1, which is the
 * one the reference in the text must name.
 */
const wordFile = (children: (Paragraph | IParagraphOptions)[], footnote?: string) =>
  Packer.toBuffer(
    new Document({
      ...(footnote && { footnotes: { 1: { children: [new Paragraph(footnote)] } } }),
      sections: [
        {
          children: children.map(each => (each instanceof Paragraph ? each : new Paragraph(each))),
        },
      ],
    }),
  )

/**
 * The aliases go into the YAML list as they are, so one that contains a comma must bring its own
 * quotes: "Rook, the elder" in quotes is one alias, not two.
 */
const person = (name: string, aliases: string) =>
  `---\naliases: [${aliases}]\ntags: [inn]\nage: 41\nid: 7\n---\n# ${name}\n\n## Looks\n\nRed.\n\n## Past\n\n${name} was at sea.\n`

/** As different programs have written them, with names that contain each other. */
const makeFiles = async () => ({
  'kestrel_final.docx': await wordFile(
    [
      heading('Kestrel', 1),
      heading('Morning', 2),
      { children: [new TextRun('The Kestrel sails.'), new FootnoteReferenceRun(1)] },
      heading('Evening', 2),
      { text: 'She is back.' },
    ],
    'A cutter.',
  ),
  'Chapter Four.docx': await wordFile([
    { children: [new TextRun({ text: 'CHAPTER FOUR', bold: true })] },
    { text: 'It rains.' },
  ]),
  '05-brook.md':
    '---\ntitle: The Brook Inn\nstatus: second draft\n---\nBrook[^1] waits.\n\n[^1]: The elder.\n',
  'Rook.md': person('Rook', '"Rook, the elder"'),
  'Brook.md': person('Brook', 'Rook'),
  'Old Tom.md': '## Looks\n\nGrey.\n\n## Past\n\nNone.\n',
})

/**
 * Blocks are joined with a bar, so that the borders of paragraphs show in the expected lines.
 */
const textOf = (document: unknown) =>
  richContentToPlainText(document, 'asWritten', { blockSeparator: '|' })

/**
 * Gives one line for each segment: name, text, then its notes after slashes. A front matter field
 * that became a note thus appears as “/ status: second draft”.
 */
async function readChapters(page: Page, projectId: number) {
  const segments = await page.evaluate(async projectId => {
    const { segments } = await window.api.getProjectFiles(projectId)
    // Sorted by the stored position, so the comparison does not depend on the order in which the
    // API lists segments.
    const inOrder = segments.toSorted((one, other) => one.position! - other.position!)
    return Promise.all(
      inOrder.map(async ({ id }) => ({
        ...(await window.api.getSegmentById(id)),
        notes: await window.api.getNotesBySegment(id),
      })),
    )
  }, projectId)
  return segments.map(({ name, description, notes }) =>
    [`${name}: ${textOf(description)}`, ...notes.map(({ content }) => textOf(content))].join(' / '),
  )
}

/**
 * Gives name, text and one joined list for each concept, in the order of their positions.
 */
async function readConcepts(page: Page, projectId: number) {
  const concepts = await page.evaluate(async projectId => {
    const concepts = await window.api.getConceptsByProject(projectId)
    return Promise.all(
      concepts.map(async ({ concepts: { id } }) => ({
        concept: (await window.api.getConceptById(id))!,
        aliases: await window.api.getConceptAliases(id),
        tags: await window.api.getEntityLabels('concept', id),
      })),
    )
  }, projectId)
  // Tags arrive wrapped in an object and are unwrapped here, so that both kinds can be joined. An
  // alias “Rook, the elder” and a tag “inn” become “Rook, the elder, inn”.
  return concepts
    .toSorted((one, other) => one.concept.position! - other.concept.position!)
    .map(({ concept, aliases, tags }) => [
      concept.name,
      textOf(concept.description),
      [...aliases, ...tags.map(({ label }) => label)].map(({ name }) => name).join(', '),
    ])
}

/**
 * The names come from three places: the title in the front matter, a bold first line, and the
 * single top heading. None is the file name. The footnote of the Word file ends up as the last
 * block of its text.
 */
const CHAPTERS = [
  'The Brook Inn: Brook[^1] waits.|[^1]: The elder. / status: second draft',
  'CHAPTER FOUR: It rains.',
  'Kestrel: Morning|The Kestrel sails.[1]|Evening|She is back.|A cutter.',
]

test('a folder of old files comes in with each name, title, fact and footnote in its place, and goes out again', async () => {
  const { environment, exported, remove } = makeExportFolder()
  onTestFinished(remove)
  const { landing, projectId, openAt } = await makeProject(await startProgram({ environment }))
  const manuscriptId = await landing.evaluate(
    async id => (await window.api.createManuscript(id, 'Tides')).id,
    projectId,
  )
  const page = await openAt(['/new-page'])
  await openSettings(page, 'import')
  await chooseFiles(page.getByText('Choose files'), await makeFiles())
  const allFiles = page.getByRole('region', { name: 'All 6 files' })
  // Matches the button only while it is pressed, so the click turns splitting at second headings
  // off. Kestrel therefore stays one segment with Morning and Evening inside it.
  await allFiles.getByRole('button', { name: 'Heading 2', pressed: true }).click()
  for (const note of ['Rook.md', 'Brook.md', 'Old Tom.md']) {
    // The title must match exactly: a loose search ignores case and would find Rook.md within
    // Brook.md as well.
    const row = page.getByRole('listitem').filter({ has: page.getByTitle(note, { exact: true }) })
    await row.getByRole('button', { name: 'Concepts' }).click()
  }
  await page.getByRole('button', { name: 'Import all' }).click()
  await page.getByText('Imported 6 files.').waitFor()
  expect(await readChapters(page, projectId)).toEqual(CHAPTERS)
  // These three became concepts, with age and id from the front matter as the first lines of the
  // text.
  expect(await readConcepts(page, projectId)).toEqual([
    ['Brook', 'age: 41|id: 7|Looks|Red.|Past|Brook was at sea.', 'Rook, inn'],
    ['Old Tom', 'Looks|Grey.|Past|None.', ''],
    ['Rook', 'age: 41|id: 7|Looks|Red.|Past|Rook was at sea.', 'Rook, the elder, inn'],
  ])

  // Puts the imported segments into the manuscript, after a table of contents.
  await page.evaluate(
    async ({ projectId, manuscript_id }) => {
      const { segments } = await window.api.getProjectFiles(projectId)
      segments.sort((one, other) => one.position! - other.position!)
      await window.api.createTableOfContents(manuscript_id)
      // One call is awaited before the next, since the entries carry no position and their order
      // should follow the segments.
      for (const { id: segment_id, name: title } of segments)
        await window.api.createManuscriptEntry({
          manuscript_id,
          entry_type: 'segment',
          segment_id,
          title,
        })
    },
    { projectId, manuscript_id: manuscriptId },
  )
  const reader = await openAt([`/manuscripts/${manuscriptId}`])
  const file = await exported(() => chooseManuscriptExport(reader, 'Markdown'))
  await openSettings(reader, 'import')
  // The exported book goes back in under a new name, this time without turning off the splitting
  // at headings.
  await chooseFiles(reader.getByText('Choose files'), { 'Tides.md': readFileSync(file) })
  await reader.getByRole('button', { name: 'Import', exact: true }).click()
  await reader.getByText('Imported Tides.md as 5 segments.').waitFor()
  // The three segments of the first import are still there, so just the last five are compared.
  // Kestrel is now split at its second headings: it keeps its name but has no text of its own, as
  // all of it stood under Morning and Evening.
  expect((await readChapters(reader, projectId)).slice(-5)).toEqual([
    // books are printed without notes
    CHAPTERS[0]!.replace(/ \/ .*/, ''),
    CHAPTERS[1],
    'Kestrel: ',
    'Morning: The Kestrel sails.[1]',
    'Evening: She is back.|A cutter.',
  ])

  // The second one has the ending of a Word file but holds plain text, so it cannot be read as
  // one.
  const moreFiles = { 'Ebb.md': 'She sails.', 'Flood.docx': 'half of a file' }
  await chooseFiles(reader.getByText('Choose files'), moreFiles)
  const rows = reader.getByRole('heading', { level: 3 })
  // The file that cannot be read is expected at the top, before the new one that can, and the
  // earlier import stays last.
  await expect.poll(() => rows.allTextContents()).toEqual(['Flood.docx', 'Ebb.md', 'Tides.md'])
})

// Nothing waits between the click that starts the import and the closing of the window. With sixty
// files, part of the work is likely to be still ahead at that moment.
test('the window closes once all notes of a running import are in', async () => {
  const program = await startProgram()
  const { projectId, openAt } = await makeProject(program)
  const page = await openAt(['/new-page'])
  await openSettings(page, 'import')
  const notes = Array.from({ length: 60 }, (_, at) => [`Note ${at}.md`, 'It rained.'])
  await chooseFiles(page.getByText('Choose files'), Object.fromEntries(notes))
  await page.getByRole('button', { name: 'Import all' }).click()
  await program.closeWindow()
  // The count is taken after a new start, so it shows what was stored and not what the old window
  // held in memory.
  await program.start()
  expect(await readChapters(await program.mainPage(), projectId)).toHaveLength(60)
})

/**
 * The colour makes the bytes differ, so two pictures with the same file name can be told apart.
 */
const onePixel = (background: string) =>
  sharp({ create: { width: 1, height: 1, channels: 3, background } })
    .png()
    .toBuffer()

test('a dropped folder brings its texts in their order, each with the pictures beside it', async () => {
  const program = await startProgram()
  const { projectId, openAt } = await makeProject(program)
  const page = await openAt(['/new-page'])
  const [red, blue] = [await onePixel('red'), await onePixel('blue')]
  // Both years have an img/quay.png, and each text must get the one beside it. The picture of the
  // lost bay is missing on purpose, and the text in .trash must not come in.
  const files = {
    '2015/02.md': '# Friday\n\n![](img/quay.png)',
    '2015/img/quay.png': red,
    '2016/01.md': '# Sunday\n\n![The quay](img/quay.png)\n\n![](img/lost%20bay.png)',
    '2016/img/quay.png': blue,
    '.trash/Old.md': 'Deleted.',
  }
  const folder = join(program.workspace, 'Diary')
  for (const [path, content] of Object.entries(files)) {
    mkdirSync(dirname(join(folder, path)), { recursive: true })
    writeFileSync(join(folder, path), content)
  }
  await openSettings(page, 'import')
  const field = page.getByRole('region', { name: 'Drop Word, Markdown or text files here' })
  // The box is null while the field is not visible, so the region must be on screen before the
  // drop.
  const { x, y } = (await field.boundingBox())!
  await dropFiles(program, page, { x: x + 30, y: y + 30 }, [folder])
  await page.getByRole('button', { name: 'Import all' }).click()
  // The message appears after the import has dealt with the pictures, so the segments can be read
  // from here on.
  await page.getByText('1 picture could not be found').first().waitFor()

  const days = await page.evaluate(async id => {
    const { segments } = await window.api.getProjectFiles(id)
    const inOrder = segments.toSorted((one, other) => one.position! - other.position!)
    const readPicture = ({ attrs }: RichContentNode) => {
      const src = String(attrs?.src)
      // A source with a colon is an address the program made for a stored picture, and is read as
      // a data URL. A path without one was not resolved and is returned as it stands.
      return src.includes(':') ? window.api.readPublicationImageAsDataUrl(src) : src
    }
    return Promise.all(
      inOrder.map(async segment => {
        const { description } = await window.api.getSegmentById(segment.id)
        // A text without content counts as having no pictures. Just the blocks at the top level
        // are looked at.
        const blocks = (description as RichContentNode).content ?? []
        const pictures = blocks.filter(({ type }) => type === 'image')
        return [segment.name, ...(await Promise.all(pictures.map(readPicture)))]
      }),
    )
  }, projectId)
  const dataUrl = (picture: Buffer) => `data:image/png;base64,${picture.toString('base64')}`
  // Two entries and no third: the deleted text was left out. The missing picture keeps its path as
  // written, with %20.
  expect(days).toEqual([
    ['Friday', dataUrl(red)],
    ['Sunday', dataUrl(blue), 'img/lost%20bay.png'],
  ])
  // The second segment of the new workspace is Sunday. The message shows the path decoded, with a
  // real space.
  const sunday = await openAt(['/segments/2'])
  await sunday.getByText('The image “img/lost bay.png” is missing here.').waitFor()
})

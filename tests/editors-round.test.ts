/*
 * Takes a chapter out to a Word file, changes the file as an editor would, and imports it again
 * over the same chapter. The chapter is built through window.api and exported from the page, and
 * editWordFile rewrites the XML inside the exported archive. Between export and import the
 * mentioned concept is renamed, so the file and the project no longer agree on the name. The final
 * checks compare title, text, picture address and image formats with what was there before.
 */
import { readFileSync } from 'node:fs'
import { richContentToPlainText } from '@shared/content/plain-text'
import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate'
import { expect, onTestFinished, test } from 'vitest'
import { makeExportFolder } from './lib/exported-files'
import { openBook } from './lib/open-book'
import { loadAnew } from './lib/sample-project'
import { chooseFiles } from './lib/settings'

const PICTURE = readFileSync('resources/template-banners/clouds/cloud-blue.webp')

/** Corrects the title and a sentence, and adds a footnote to the last words of the text. */
function editWordFile(file: Uint8Array): Buffer {
  const parts = unzipSync(file)
  const edit = (name: string, change: (xml: string) => string) => {
    parts[name] = strToU8(change(strFromU8(parts[name]!)))
  }
  const note =
    '<w:footnote w:id="1"><w:p><w:r><w:footnoteRef/></w:r><w:r><w:t>Which inn?</w:t></w:r></w:p></w:footnote>'
  edit('word/footnotes.xml', xml => xml.replace('</w:footnotes>', `${note}</w:footnotes>`))
  // These replacements look for the exact runs of the export. One that finds nothing changes
  // nothing and raises no error, and shows up only in the checks at the end. The lookbehind adds
  // the reference after the last words without replacing them.
  edit('word/document.xml', xml =>
    xml
      .replace('>Brook (cut!)<', '>Brook<')
      .replace('> laughed.<', '>, too, laughed.<')
      .replace(/(?<=>At the inn\.<\/w:t><\/w:r>)/, '<w:r><w:footnoteReference w:id="1"/></w:r>'),
  )
  return Buffer.from(zipSync(parts))
}

test('a chapter comes back from an editor below its own title, with its pictures, notes that count on, and who was renamed again', async () => {
  const { environment, exported, remove } = makeExportFolder()
  onTestFinished(remove)
  const { page, projectId } = await openBook(['Rook'], { environment })
  const { id, conceptId, url } = await page.evaluate(
    async ({ projectId, bytes }) => {
      const image = await window.api.saveImageBytes({
        projectId,
        bytes: Uint8Array.from(bytes),
        fileName: 'cloud.webp',
      })
      const text = (text: string, ...marks: string[]) => ({
        type: 'text',
        text,
        marks: marks.map(type => ({ type })),
      })
      const paragraph = (...content: object[]) => ({ type: 'paragraph', content })
      const { id: conceptId } = await window.api.createConcept(projectId, null, 'Anna')
      // The mention keeps the label "Anna" although the concept is renamed below, so label and
      // current name differ from the start.
      const attrs = { entityType: 'concept', entityId: conceptId, labelSnapshot: 'Anna' }
      const anna = { type: 'entityMention', attrs }
      await window.api.renameConcept(conceptId, 'Anna Holm')
      const content = [
        paragraph(text('The Brook'), text('[1]', 'superscript'), text(' waits.')),
        { type: 'image', attrs: { src: image.url, imageId: image.id } },
        paragraph(anna, text(' and '), anna, text(' laughed.')),
        paragraph(text('At the inn.')),
        {
          type: 'orderedList',
          content: [{ type: 'listItem', content: [paragraph(text('A cutter.'))] }],
        },
      ]
      const description = { type: 'doc', content } as never
      const { id } = await window.api.importSegment({
        projectId,
        name: 'Brook (cut!)',
        description,
      })
      return { id, conceptId, url: image.url }
    },
    { projectId, bytes: [...PICTURE] },
  )
  // The chapter was made behind the page's back, so the page is loaded anew before it is looked
  // for in the tree.
  await loadAnew(page)
  await page.getByRole('treeitem', { name: 'Brook (cut!)' }).click()
  await page.getByRole('textbox', { name: 'Brook (cut!)' }).getByText('At the inn.').waitFor()

  await page.getByRole('button', { name: 'Editor settings' }).click()
  const file = await exported(() =>
    page.getByRole('button', { name: 'Export as Word (.docx)' }).click(),
  )
  // Renamed after the export, so the name Eva Holm cannot be in the file that is imported next.
  await page.evaluate(id => window.api.renameConcept(id, 'Eva Holm'), conceptId)
  await loadAnew(page)
  await page.getByText('Eva Holm and Eva Holm laughed.').first().waitFor()
  await page.getByRole('button', { name: 'Editor settings' }).click()
  await chooseFiles(page.getByRole('button', { name: 'Import from Word (.docx)' }), {
    'Brook (cut!).docx': editWordFile(readFileSync(file)),
  })
  await page.getByRole('button', { name: 'Replace text' }).click()
  await page.getByText('The file is titled “Brook”.').first().waitFor()

  const { name, description, images } = await page.evaluate(
    async ({ id, projectId }) => ({
      ...(await window.api.getSegmentById(id)),
      images: await window.api.getProjectImages(projectId),
    }),
    { id, projectId },
  )
  // The file's title was changed to "Brook". That is reported in a notice, and the chapter keeps
  // its own name.
  expect(name).toBe('Brook (cut!)')
  // "Anna" is the label of the mentions, so they came back as mentions. The superscript [1] was
  // already in the text, so the added footnote counts on as [2], and its note follows the one in
  // the list.
  expect(richContentToPlainText(description, 'asWritten', { blockSeparator: '|' })).toBe(
    'The Brook[1] waits.|Anna and Anna, too, laughed.|At the inn.[2]|A cutter.|Which inn?',
  )
  expect(JSON.stringify(description)).toContain(`"src":"${url}"`)
  // The picture must not return as a copy in another format: its address is the old one, and the
  // project holds nothing but WebP.
  expect(images.filter(({ mime_type }) => mime_type !== 'image/webp')).toEqual([])
})

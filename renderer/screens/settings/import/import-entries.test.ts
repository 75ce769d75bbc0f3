/*
 * Checks importEntries against an importSegment of its own: requests arrive in the order of the
 * entries, and one that fails neither undoes nor hides the others.
 */
import { doc, node, paragraph, text, withAttrs } from '@shared/content/testing/documents'
import { expect, it, vi } from 'vitest'
import { importEntries } from './import-entries'

it('keeps the order of the chapters when a long one takes longer, and tells what went wrong', async () => {
  const created: string[] = []
  // as the bridge does it: a long request is on its way longer
  const importSegment = async (request: { name: string }) => {
    const { name } = request
    // The text of Long has 70,000 × 5 = 350,000 characters, so it alone is slow. Were it not
    // awaited by itself, End would get into the list first.
    if (JSON.stringify(request).length > 300_000)
      await new Promise(resolve => setTimeout(resolve, 20))
    if (name === 'Torn') throw new Error('no room')
    created.push(name)
  }
  vi.stubGlobal('window', { api: { importSegment } })
  const entries = ['Long', 'End', 'Torn'].map(name => ({
    name,
    description: doc(
      withAttrs({ src: `images/${name}.png` }, node('image')),
      paragraph(text('tide '.repeat(name === 'Long' ? 70_000 : 1))),
    ),
    wordCount: 0,
    sourceFormat: 'docx' as const,
  }))
  const { createdCount, unreadPictureCount, failure } = await importEntries(
    1,
    'segment',
    entries,
    () => {},
  )
  // Torn is not created, so its picture is not counted either: 2 of 3.
  expect({ created, createdCount, unreadPictureCount }).toEqual({
    created: ['Long', 'End'],
    createdCount: 2,
    unreadPictureCount: 2,
  })
  expect(failure?.reason).toEqual(new Error('no room'))
})

import { doc, node, withAttrs } from '@shared/content/testing/documents'
import { expect, it, vi } from 'vitest'
import { importEntries } from './import-entries'

it('keeps the order of the chapters when a long one takes longer, and tells what went wrong', async () => {
  const created: string[] = []
  const importSegment = async ({ name }: { name: string }) => {
    await new Promise(resolve => setTimeout(resolve, name.length))
    if (name === 'Torn') throw new Error('no room')
    created.push(name)
  }
  vi.stubGlobal('window', { api: { importSegment } })
  const entries = ['The Long Chapter', 'Torn', 'End'].map(name => ({
    name,
    description: doc(withAttrs({ src: `images/${name}.png` }, node('image'))),
    wordCount: 0,
    sourceFormat: 'docx' as const,
  }))
  const { createdCount, unreadPictureCount, failure } = await importEntries(
    1,
    'segment',
    entries,
    () => {},
  )
  expect({ created, createdCount, unreadPictureCount }).toEqual({
    created: ['The Long Chapter', 'End'],
    createdCount: 2,
    unreadPictureCount: 2,
  })
  expect(failure?.reason).toEqual(new Error('no room'))
})

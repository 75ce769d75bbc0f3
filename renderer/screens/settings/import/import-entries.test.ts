import { emptyDocument } from '@shared/content/rich-content'
import { expect, it, vi } from 'vitest'
import { importEntries } from './import-entries'

it('keeps the order of the chapters when a long one takes longer, and goes on after a failure', async () => {
  const created: string[] = []
  const importSegment = async ({ name }: { name: string }) => {
    await new Promise(resolve => setTimeout(resolve, name.length))
    if (name === 'Torn') throw new Error('no room')
    created.push(name)
  }
  vi.stubGlobal('window', { api: { importSegment } })
  const entries = ['The Long Chapter', 'Torn', 'End'].map(name => ({
    name,
    description: emptyDocument,
    wordCount: 0,
    sourceFormat: 'docx' as const,
  }))
  const { createdCount, failure } = await importEntries(1, 'segment', entries, () => {})
  expect({ created, createdCount }).toEqual({
    created: ['The Long Chapter', 'End'],
    createdCount: 2,
  })
  expect(failure?.reason).toEqual(new Error('no room'))
})

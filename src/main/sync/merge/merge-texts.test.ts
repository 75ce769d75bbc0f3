import type { RichContentNode } from '@shared/content/rich-content'
import { describe, expect, it } from 'vitest'
import { mergeWithoutConflict } from './merge-texts'

describe('a document that both computers save in the editor for the first time', () => {
  const imported = (...lines: string[]) => ({
    type: 'doc',
    content: lines.map(text => ({ type: 'paragraph', content: [{ type: 'text', text }] })),
  })
  const savedOn = (computer: string, ...lines: string[]): RichContentNode => ({
    type: 'doc',
    content: imported(...lines).content.map((block, index) => ({
      ...block,
      attrs: { blockId: `${computer}-${index}`, textAlign: null },
    })),
  })
  const base = imported('Tide', 'Gulls', 'Night')
  const boat = savedOn('boat', 'Tide', 'Gulls', 'Night fell')

  it('is merged, and each block keeps the id of the side it came from', () => {
    const attic = savedOn('attic', 'Low tide', 'Gulls', 'Night')
    expect(mergeWithoutConflict(base, boat, attic)?.content).toEqual([
      attic.content?.[0],
      attic.content?.[1],
      boat.content?.[2],
    ])
  })

  it('still conflicts where both wrote', () => {
    expect(mergeWithoutConflict(base, boat, savedOn('attic', 'Tide', 'Gulls', 'Dusk'))).toBeNull()
  })
})

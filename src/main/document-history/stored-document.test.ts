import { readStoredDocument } from '@shared/content/read-stored-document'
import { parseRichContent, richContentSchema } from '@shared/content/schema/rich-content-schema'
import { expect, it } from 'vitest'
import { toStoredDocument } from './stored-document'

const link = { type: 'link', attrs: { href: '/segments/2' } }
const linked = { type: 'text', text: 'Storm', marks: [link] }
const paragraph = { type: 'paragraph' }

const inDocument = (block: object) => ({ type: 'doc', content: [block] })
const disclosure = (summary: object) => ({
  type: 'details',
  content: [
    { type: 'detailsSummary', content: [summary] },
    { type: 'detailsContent', content: [paragraph] },
  ],
})

const takesLinks = Object.values(richContentSchema.nodes)
  .filter(type => type.isTextblock && type.allowsMarkType(richContentSchema.marks.link!))
  .map(({ name }) => name)

it.each(takesLinks)('keeps a document valid that has a link to a chapter in a %s', type => {
  const document = inDocument(
    type === 'detailsSummary' ? disclosure(linked) : { type, content: [linked] },
  )
  parseRichContent(document)
  const stored = toStoredDocument('segment', document, 'Tide').document
  expect(() => parseRichContent(stored)).not.toThrow()
  expect(JSON.stringify(stored)).toContain('Storm')
})

it('opens a text that was stored with a mention in a summary', () => {
  const attrs = { href: '/segments/2', labelSnapshot: 'Storm' }
  const stored = JSON.stringify(inDocument(disclosure({ type: 'entityMention', attrs })))
  expect(readStoredDocument(stored)).toEqual(inDocument(disclosure(linked)))
})

it('bounds the spans of a stored table', () => {
  const table = (attrs: object) =>
    inDocument({
      type: 'table',
      content: [
        { type: 'tableRow', content: [{ type: 'tableCell', attrs, content: [paragraph] }] },
      ],
    })
  const read = readStoredDocument(JSON.stringify(table({ colspan: 100_000, rowspan: -3 })))
  expect(read).toMatchObject(table({ colspan: 64, rowspan: 1 }))
})

import type { RichContentNode } from '@shared/content/rich-content'
import { richContentSchema } from '@shared/content/schema/rich-content-schema'
import { DOMParser as ContentParser } from '@tiptap/pm/model'

/** What a page of HTML says, as a document. It is read without loading or running anything of it. */
export function htmlToDocument(html: string): RichContentNode {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  return ContentParser.fromSchema(richContentSchema).parse(body).toJSON()
}

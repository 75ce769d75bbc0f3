import type { RichContentNode } from '@shared/content/rich-content'
import { richContentSchema } from '@shared/content/schema/rich-content-schema'
import { DOMParser as ContentParser } from '@tiptap/pm/model'

/** What a page of HTML says, as a document. It is read without loading or running anything of it. */
export function htmlToDocument(html: string): RichContentNode {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  freePictures(body)
  dropInnerLinks(body)
  alignLines(body)
  return withBlockIds(ContentParser.fromSchema(richContentSchema).parse(body).toJSON())
}

/** A picture is a block of its own: the paragraph around it would stay behind as an empty line. */
function freePictures(body: HTMLElement): void {
  for (const paragraph of body.querySelectorAll('p')) {
    if (paragraph.textContent.trim() !== '' || !paragraph.querySelector('img')) continue
    paragraph.replaceWith(...paragraph.querySelectorAll('img'))
  }
}

/** In verse and addresses, an indent of the first line alone would look like a mistake. */
function alignLines(body: HTMLElement): void {
  for (const lineBreak of body.querySelectorAll('p br'))
    lineBreak.closest('p')!.setAttribute('data-first-line-indent', 'flush')
}

/** Footnotes and tables of contents lead to places that a document no longer has. */
function dropInnerLinks(body: HTMLElement): void {
  for (const link of body.querySelectorAll('a[href^="#"]')) {
    const isWayBackFromNote = /^#(foot|end)note-ref-/.test(link.getAttribute('href')!)
    if (isWayBackFromNote) link.remove()
    else link.replaceWith(...link.childNodes)
  }
}

/** The editor would give them one step for each block, which takes a whole novel many seconds. */
function withBlockIds(node: RichContentNode): RichContentNode {
  const { attrs, content } = node
  if (node.type === 'text') return node
  return {
    ...node,
    ...(attrs && 'blockId' in attrs && { attrs: { ...attrs, blockId: crypto.randomUUID() } }),
    ...(content && { content: content.map(withBlockIds) }),
  }
}

import type { RichContentNode } from '../rich-content'

/** Documents for tests, as one-liners: `doc(title('Ebb'), paragraph('The ', text('tide', 'bold')))`. */
type Child = string | RichContentNode
type Mark = NonNullable<RichContentNode['marks']>[number]

/** A mark without attributes can be given by its name. */
export const text = (words: string, ...marks: (string | Mark)[]): RichContentNode => ({
  type: 'text',
  text: words,
  ...(marks.length > 0 && {
    marks: marks.map(mark => (typeof mark === 'string' ? { type: mark } : mark)),
  }),
})

/** Strings become text nodes. Like a stored node, an empty one has no `content`. */
export function node(type: string, ...children: Child[]): RichContentNode {
  const content = children
    .filter(child => child !== '')
    .map(child => (typeof child === 'string' ? text(child) : child))
  return { type, ...(content.length > 0 && { content }) }
}

export const withAttrs = (
  attrs: RichContentNode['attrs'],
  base: RichContentNode,
): RichContentNode => ({ ...base, attrs })

export const doc = (...blocks: RichContentNode[]) => node('doc', ...blocks)
export const title = (...children: Child[]) => node('entityHeading', ...children)
export const paragraph = (...children: Child[]) => node('paragraph', ...children)

/** A segment's or concept's document: its title, then one paragraph for each line. */
export const titledDoc = (name: string, ...lines: string[]) =>
  doc(title(name), ...lines.map(line => paragraph(line)))

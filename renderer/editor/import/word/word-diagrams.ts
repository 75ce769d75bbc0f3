const DIAGRAM = /<dgm:relIds [^<>]*r:dm="([^"]*)"[^<>]*>(?:<\/dgm:relIds>)?/g
const SHAPE_TEXT = /<a:txBody>.*?<\/a:txBody>/gs
const PARAGRAPH = /<a:p>(.*?)<\/a:p>/gs
const WORDS = /(?<=<a:t(?: [^<>]*)?>)[^<]+/g

/**
 * Adds the text of diagrams, such as a family tree, as text boxes. It is in a separate part of the file, and Mammoth
 * ignores it. `readPart` returns the part of a relationship.
 * @workaround mammoth 1.13.0
 */
export const showDiagrams = (xml: string, readPart: (relationshipId: string) => string) =>
  xml.replace(DIAGRAM, (_, id) => writeBox(readPart(id))).replace(SHAPE_TEXT, writeBox)

function writeBox(drawing: string): string {
  const lines = Array.from(drawing.matchAll(PARAGRAPH), ([, content = '']) =>
    (content.match(WORDS) ?? []).join(''),
  ).filter(words => words.trim())
  const paragraphs = lines.map(
    words => `<w:p><w:r><w:t xml:space="preserve">${words}</w:t></w:r></w:p>`,
  )
  return lines.length > 0 ? `<w:txbxContent>${paragraphs.join('')}</w:txbxContent>` : ''
}

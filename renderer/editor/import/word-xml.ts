/** The style of the paragraphs that `prepareWordXml` puts in the place of drawn rules. */
export const RULE_STYLE = 'LarkspineRule'

const RULE = `<w:p><w:pPr><w:pStyle w:val="${RULE_STYLE}"/></w:pPr><w:r><w:t>-</w:t></w:r></w:p>`
const PARAGRAPH_END = '</w:p>'
const SIMPLE_FIELD_TAG = /<\/?w:fldSimple(?:[^<>"]|"[^<"]*")*>/g

/** Mammoth joins a paragraph whose mark is deleted to the next one. */
const JOIN_WITH_NEXT = '<w:pPr><w:rPr><w:del/></w:rPr></w:pPr>'
const DELETED_MARK = /<w:del(?: [^<>]*)?\/>/
const BLANK = '<w:r><w:t xml:space="preserve"> </w:t></w:r>'

/**
 * Rewrites what Mammoth would drop, split or misplace: the text of simple fields, drawn rules, drop
 * caps, which Word keeps in a paragraph of their own, and paragraphs joined by a tracked deletion.
 */
export function prepareWordXml(xml: string): string {
  const pieces = xml.replace(SIMPLE_FIELD_TAG, '').split(PARAGRAPH_END)
  const rest = pieces.pop() ?? ''
  return pieces.map((piece, at) => closeParagraph(piece, pieces[at + 1] ?? rest)).join('') + rest
}

/** `piece` ends with the content of a paragraph, and `next` is what follows it. */
function closeParagraph(piece: string, next: string): string {
  const start = Math.max(piece.lastIndexOf('<w:p>'), piece.lastIndexOf('<w:p '), 0)
  const paragraph = piece.slice(start)
  const properties = between(paragraph, '<w:pPr>', '</w:pPr>')
  if (/w:dropCap="(drop|margin)"/.test(properties)) {
    return piece.slice(0, start) + paragraph.replace(properties, JOIN_WITH_NEXT) + PARAGRAPH_END
  }
  if (DELETED_MARK.test(properties)) {
    if (!startsWithParagraph(next)) {
      const kept = paragraph.replace(properties, properties.replace(DELETED_MARK, ''))
      return piece.slice(0, start) + kept + PARAGRAPH_END
    }
    return piece + BLANK + PARAGRAPH_END
  }
  const isRule = paragraph.includes('o:hr="t"') || hasRuleBelow(properties)
  return piece + PARAGRAPH_END + (isRule ? RULE : '')
}

/** Joined to anything else, words would land in the first cell of a table, or get lost at the end of one. */
function startsWithParagraph(xml: string): boolean {
  const start = xml.search(/<w:p[ >]/)
  return start >= 0 && !/<w:tbl>|<\/w:tc>/.test(xml.slice(0, start))
}

/** Word turns a typed "---" into a bottom border. A box or an underlined heading is no scene break. */
function hasRuleBelow(properties: string): boolean {
  const borders = between(properties, '<w:pBdr>', '</w:pBdr>')
  const isDrawn = (side: string) => {
    const border = between(borders, `<w:${side} `, '>')
    return border !== '' && !/w:val="(nil|none)"/.test(border)
  }
  const isHeading = /<w:pStyle w:val="(Heading\d|Title)"/.test(properties)
  return isDrawn('bottom') && !['top', 'left', 'right'].some(isDrawn) && !isHeading
}

/** From the first `open` to the next `close`, both included; empty when either is missing. */
function between(text: string, open: string, close: string): string {
  const start = text.indexOf(open)
  const end = start < 0 ? -1 : text.indexOf(close, start)
  return end < 0 ? '' : text.slice(start, end + close.length)
}

import { parseJson } from '../utils/parse-json'

/** How every stored document begins. */
const BEGINNING = '{"type":"doc"'
const TITLE = '{"type":"doc","content":[{"type":"entityHeading"'

/** A new line begins, or words follow: those of a text, or the name that a mention shows. */
const PIECES = /"content":\[|"hardBreak"|"(?:text|labelSnapshot)":"([^"\\]*(?:\\.[^"\\]*)*)/g

/**
 * The words of a stored document that is JSON no more, because its file was damaged; null for a text that
 * never was a document. The attribute tells the page to say so, and goes with the writer's next edit.
 */
export function salvageDocument(text: string) {
  if (!text.startsWith(BEGINNING)) return null
  const lines = ['']
  for (const [, words] of text.matchAll(PIECES)) {
    if (words === undefined) lines.push('')
    else lines.push(`${lines.pop()}${parseJson(`"${words}"`) ?? words}`)
  }
  const content = lines.filter(Boolean).map((line, at) => ({
    type: at === 0 && text.startsWith(TITLE) ? 'entityHeading' : 'paragraph',
    content: [{ type: 'text', text: line }],
  }))
  return { type: 'doc', attrs: { isSalvaged: true }, content }
}

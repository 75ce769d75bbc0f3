import { escapeHtml } from '@shared/utils/escape-html'
import { keptSpaces } from '../kept-spaces'

/** Words of one format, or something else within a line. */
export type Piece = {
  readonly text: string
  /** The opening tags of its formatting. */
  readonly marks: string
  /** What stands here in place of text. */
  readonly html?: string
  /** The field in whose instruction it stands: it isn't shown. */
  readonly field?: { readonly isResult: boolean }
}
export type Pieces = readonly Piece[]

/** As in Word's own texts. XML can't hold either, so that no text of a file has them. */
export const LINE_BREAK = '\v'
export const PAGE_BREAK = '\f'

export const words = (text: string, marks = ''): Pieces => (text ? [{ text, marks }] : [])

export const textOf = (pieces: Pieces) => pieces.map(({ text }) => text).join('')

export function writePieces(pieces: Pieces): string {
  let html = ''
  let open = ''
  for (const { text, marks, html: own } of withinPage(pieces)) {
    if (marks !== open) html += endOf(open) + marks
    html +=
      own ??
      escapeHtml(text)
        .replace(/\t+| {2,}/g, keptSpaces)
        .replace(/[\v\f]/g, '<br />')
    open = marks
  }
  return html + endOf(open)
}

/** A new page between the words of a paragraph keeps them apart; elsewhere it does nothing here. */
const withinPage = (pieces: Pieces): Pieces =>
  pieces.filter(
    ({ text }, at) =>
      text !== PAGE_BREAK ||
      (pieces[at + 1]?.text !== PAGE_BREAK &&
        [pieces.slice(0, at), pieces.slice(at)].every(side => textOf(side).trim())),
  )

const endOf = (marks: string) =>
  (marks.match(/<\w+/g) ?? [])
    .reverse()
    .map(tag => `</${tag.slice(1)}>`)
    .join('')

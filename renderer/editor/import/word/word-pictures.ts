import { escapeHtml } from '@shared/utils/escape-html'
import {
  child,
  descendants,
  integer,
  type MaybeElement,
  type XmlElement,
} from '@word-layout/package/xml'
import type { Piece } from './pieces'
import type { Place } from './word-context'

/** Word's own unit of length; a pixel is 1/96 of an inch. */
const EMUS_PER_PIXEL = 9525
/** On A4 and Letter paper, a line of text is some 600 pixels long. */
const WIDEST_PICTURE_PX = 570

/**
 * Returns nothing for a picture that the file lacks. One that lies elsewhere keeps its place and its address, so that the
 * writer is told.
 */
export function readPicture(id: string | undefined, { context, frame }: Place): readonly Piece[] {
  const { path, target } = context.relationships.get(id ?? '') ?? {}
  const src = path ? context.writePicture(path) : target
  if (!src) return []
  const attributes = Object.entries({ ...readFrame(frame), src })
    .map(([name, value]) => ` ${name}="${escapeHtml(value)}"`)
    .join('')
  return [{ text: '', marks: '', html: `<img${attributes} />` }]
}

function readFrame(frame: MaybeElement): Readonly<Record<string, string>> {
  if (!frame) return {}
  // a shape of older versions of Word, which has a place of its own
  if (frame.name.startsWith('v:')) return { 'data-floating': '' }
  const { descr = '', title = '' } = child(frame, 'wp:docPr')?.attributes ?? {}
  const width = Math.round((integer(child(frame, 'wp:extent'), 'cx') ?? 0) / EMUS_PER_PIXEL)
  const side = child(child(frame, 'wp:positionH'), 'wp:align')?.text.trim() ?? ''
  return {
    alt: descr.trim() || title.trim(),
    // an image nearly as wide as the text fills any column
    width: width < WIDEST_PICTURE_PX ? String(width) : '100%',
    // it stands beside the text, not within its line
    ...(frame.name === 'wp:anchor' && { 'data-floating': '' }),
    ...(/^(?:left|right)$/.test(side) && { 'data-alignment': side }),
  }
}

/** Whether a paragraph holds a drawn line: a shape at least an inch long and a few pixels high. */
export const holdsDrawnLine = (paragraph: XmlElement): boolean =>
  descendants(paragraph, 'wps:wsp').length > 0 &&
  descendants(paragraph, 'wp:extent').some(
    extent => integer(extent, 'cx')! >= 1_000_000 && integer(extent, 'cy')! < 100_000,
  )

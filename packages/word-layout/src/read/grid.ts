/*
 * Works out the line pitch and character pitch of a section's document grid, or a reason where the
 * grid can't be followed.
 */
import type { DocumentGrid, Reason } from '../model'
import { integer, type MaybeElement, twips } from '../package/xml'
import { TOLERANCE } from '../utils'

/** Reads `w:docGrid` for a section whose lines have these lengths, one for each column. */
export function readDocumentGrid(
  element: MaybeElement,
  characterSize: number,
  lineLengths: readonly number[],
): DocumentGrid | Reason | undefined {
  const type = element?.attributes['w:type']
  const linePitch = twips(element, 'w:linePitch') ?? 0
  if (type === 'lines') return linePitch > 0 ? { linePitch } : undefined
  if (type !== 'linesAndChars' && type !== 'snapToChars') return undefined
  if (linePitch <= 0) return 'a document grid of characters without the pitch of its lines'
  // The space is stored in 4096ths of a point, so 2048 adds 0.5, and it may be negative.
  const characterSpace = (integer(element, 'w:charSpace') ?? 0) / 4096
  if (type === 'linesAndChars')
    return characterSpace ? { linePitch, characterSpace } : { linePitch }
  const cell = characterSize + characterSpace
  if (cell <= 0 || lineLengths.some(length => length < cell))
    return 'a document grid of characters with no room for one'
  // With no line lengths the cell itself is the pitch.
  const [length = cell] = lineLengths
  if (lineLengths.some(other => Math.abs(other - length) > TOLERANCE))
    return { linePitch, characterRoom: cell }
  // The pitch is stretched to fill the line: cells of 11 in a line of 450 fit 40 times, so each
  // becomes 11.25.
  return { linePitch, characterPitch: length / Math.floor(length / cell) }
}

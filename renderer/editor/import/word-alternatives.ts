const PARTS =
  /(<mc:Choice(?: [^<>]*)?>|<\/mc:Choice>\s*(?:<mc:Fallback\s*\/>|<mc:Fallback>\s*<\/mc:Fallback>)?\s*(?:<\/mc:AlternateContent>)?)/

/**
 * Of several ways to write the same, Mammoth reads only the fallback for older versions of Word. Where a file has
 * none, this makes one of the last choice.
 */
export function fillFallbacks(xml: string): string {
  if (!xml.includes('<mc:Choice')) return xml
  const pieces = xml.split(PARTS)
  const open: number[] = []
  for (const [at, piece] of pieces.entries()) {
    // the pieces between the tags are at even places
    if (at % 2 === 0) continue
    if (!piece.startsWith('</')) {
      open.push(at)
      continue
    }
    const start = open.pop()
    if (start === undefined || !piece.endsWith('</mc:AlternateContent>')) continue
    pieces[start] = '<mc:Fallback>'
    pieces[at] = '</mc:Fallback></mc:AlternateContent>'
  }
  return pieces.join('')
}

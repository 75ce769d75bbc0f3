const ID = / r:(?:embed|id)="([^"]*)"/g
const ENTRY = '<Relationship '

/** The relationships of a part with notes. Pandoc lists the pictures of notes only among those of the text. */
export function withThoseOfText(own: string, ofText: string): string {
  if (!own.includes('Target=')) return ofText
  const added = ofText.slice(ofText.indexOf(ENTRY), ofText.lastIndexOf('</'))
  // of two entries with one id, Mammoth takes the last
  return own.replace(ENTRY, () => added + ENTRY)
}

/** Mammoth gives up the whole file at a picture that is not listed. Without an id it leaves that one out. */
export function dropUnlistedIds(xml: string, relationships: string): string {
  const listed = new Set(relationships.split(/["']/))
  return xml.replace(ID, (attribute, id) => (listed.has(id) ? attribute : ''))
}

/** The path of the part that has this id, as seen from the text. */
export function targetOf(id: string, relationships: string): string {
  const entry = relationships.split(ENTRY).find(entry => ` ${entry}`.includes(` Id="${id}"`))
  return /Target="(?:\/word\/)?([^"]*)"/.exec(entry ?? '')?.[1] ?? ''
}

const ID = / r:(?:embed|id)="([^"]*)"/g
const ENTRY = '<Relationship '

/** Adds the relationships of the text to those of the notes: Pandoc lists the images of notes only there. */
export function withThoseOfText(own: string, ofText: string): string {
  if (!own.includes('Target=')) return ofText
  const added = ofText.slice(ofText.indexOf(ENTRY), ofText.lastIndexOf('</'))
  // of two entries with one id, Mammoth takes the last
  return own.replace(ENTRY, () => added + ENTRY)
}

/**
 * Removes ids without a relationship. Mammoth fails on an image with such an id, and only skips one without an id.
 * @workaround mammoth 1.13.0
 */
export function dropUnlistedIds(xml: string, relationships: string): string {
  const listed = new Set(relationships.split(/["']/))
  return xml.replace(ID, (attribute, id) => (listed.has(id) ? attribute : ''))
}

/** The path of the part that has this id, as seen from the text. */
export function targetOf(id: string, relationships: string): string {
  const entry = relationships.split(ENTRY).find(entry => ` ${entry}`.includes(` Id="${id}"`))
  return /Target="(?:\/word\/)?([^"]*)"/.exec(entry ?? '')?.[1] ?? ''
}

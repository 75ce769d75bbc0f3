/*
 * Builds the layout document from the parts of a package: it prepares the blocks of the body,
 * splits them into sections and reads these in order. The order matters, because the sections
 * share counters, bookmarks and open fields that change as blocks are read, and one note reader.
 * Endnotes are listed after the body of a section, when its references have been read.
 */
import type { MathFont } from '../math/math-font'
import type { BlockEntry, LayoutBlock, LayoutDocument, LayoutSection, Note } from '../model'
import type { DocumentParts } from '../package/document-parts'
import type { MaybeElement } from '../package/xml'
import { changeLastParagraph, readBlocks, readPreparedBlocks } from './blocks'
import type { ReadContext } from './context'
import { createNoteReader, readSeparators } from './notes'
import { readNumbering } from './numbering'
import { type PreparedBlock, prepareBodyBlocks, sectionBreakOf } from './prepare-blocks'
import { readSection } from './section'
import { readSettings } from './settings'
import { readStyleSheet } from './styles'

export function readDocument(parts: DocumentParts, mathFont: MathFont): LayoutDocument {
  const notes = createNoteReader(parts)
  const context = createContext(parts, mathFont, notes.readReference)
  const endnoteSeparators = readSeparators(parts.endnotes, context)
  const groups = splitIntoSections(prepareBodyBlocks(parts.body.children, context.styles))
  const sections: LayoutSection[] = []
  let endnotesListed = 0
  const blocks = groups.flatMap(({ properties, prepared }, index): BlockEntry[] => {
    // This section isn't in `sections` yet, so the last entry is the one before it, or undefined
    // for the first.
    const section = readSection(properties, sections.at(-1), context)
    const isLast = index === groups.length - 1
    sections.push(section)
    notes.enterSection(properties)
    // The copy is shallow: each section has its own grid and direction, but counters, bookmarks
    // and open fields carry on from the one before.
    const body = readPreparedBlocks(prepared, {
      ...context,
      grid: section.grid,
      down: section.textRunsDown,
    })
    if (!isLast) changeLastParagraph(body, () => ({ sectionBreak: true }))
    const first = endnotesListed
    // With two endnotes in the first section and one in the second, listing at section ends gives
    // 0 and 1, then 2. Otherwise the count stays 0 until the last section, which lists all three.
    if (isLast || context.settings.endnotesAtSectionEnd) endnotesListed = notes.endnotes.length
    const endnotes = endnoteEntries(
      notes.endnotes.slice(first, endnotesListed),
      first,
      endnoteSeparators.separator,
    )
    return [...body, ...endnotes].map(entry => ({ ...entry, section: index }))
  })
  return {
    blocks,
    sections,
    settings: context.settings,
    footnotes: notes.footnotes,
    endnotes: notes.endnotes,
    footnoteSeparators: readSeparators(parts.footnotes, context),
    endnoteSeparators,
    bookmarks: context.bookmarks,
  }
}

function createContext(
  parts: DocumentParts,
  mathFont: MathFont,
  readNoteReference: ReadContext['readNoteReference'],
): ReadContext {
  const styles = readStyleSheet(parts.styles, parts.theme)
  // Copies of the context share this count through the closure, so a number isn't given out twice.
  let markerCount = 0
  return {
    parts,
    styles,
    mathFont,
    settings: readSettings(parts.settings),
    lists: readNumbering(parts.numbering, styles),
    counters: new Map(),
    bookmarks: new Set(),
    openFields: [],
    layers: [],
    // bookmark names hold no spaces, so these never meet one
    newMarkerName: kind => `${kind} ${++markerCount}`,
    readBlocks,
    readNoteReference,
  }
}

/** A section's properties stand at its end. */
function splitIntoSections(blocks: readonly PreparedBlock[]) {
  const groups: { properties: MaybeElement; prepared: PreparedBlock[] }[] = []
  // A block without a section break leaves `properties` undefined, so its group stays open. The
  // block that ends the section belongs to it, and the next one starts a new group.
  for (const block of blocks) {
    if (groups.length === 0 || groups.at(-1)?.properties)
      groups.push({ properties: undefined, prepared: [] })
    const group = groups.at(-1)!
    group.prepared.push(block)
    group.properties = sectionBreakOf(block)
  }
  // An empty body still makes one section.
  return groups.length > 0 ? groups : [{ properties: undefined, prepared: [] }]
}

function endnoteEntries(notes: readonly Note[], first: number, separator: readonly LayoutBlock[]) {
  if (notes.length === 0) return []
  // Separator blocks carry -1, as they belong to no note. Adding `first` makes the other numbers
  // count through the whole document.
  return [
    ...separator.map(block => ({ block, endnote: -1 })),
    ...notes.flatMap((note, index) =>
      note.blocks.map(block => ({ block, endnote: first + index })),
    ),
  ]
}

/*
 * Reads footnotes and endnotes at their references and keeps the counts that number them. The
 * caller enters each section before reading its references, because number format, start and
 * restart come from the current section. Footnotes are collected under the name of the marker
 * placed at the reference, endnotes in a plain list in order of reference.
 */
import { marker } from '../markers'
import type { Note, RunFont, Separators } from '../model'
import { writeNumber } from '../numbers/number-formats'
import type { DocumentParts } from '../package/document-parts'
import {
  child,
  childValue,
  type MaybeElement,
  toBoolean,
  toNumber,
  type XmlElement,
} from '../package/xml'
import type { Items, ReadContext } from './context'

type Kind = 'footnote' | 'endnote'

/** Reads each note where the text refers to it, and numbers it in that order. */
export function createNoteReader(parts: DocumentParts) {
  const footnotes = new Map<string, Note>()
  const endnotes: Note[] = []
  const elements = { footnote: byId(parts.footnotes), endnote: byId(parts.endnotes) }
  const counts = { footnote: 0, endnote: 0 }
  let section: MaybeElement

  // A setting of the section wins over the same one of the whole document.
  const setting = (kind: Kind, name: string) =>
    childValue(child(section, `w:${kind}Pr`), name) ??
    childValue(child(parts.settings, `w:${kind}Pr`), name)

  // Counts run on from section to section unless the new section's setting restarts them.
  function enterSection(properties: MaybeElement): void {
    section = properties
    for (const kind of ['footnote', 'endnote'] as const) {
      if (setting(kind, 'w:numRestart') === 'eachSect') counts[kind] = 0
    }
  }

  function nextNumber(kind: Kind): string {
    const format = setting(kind, 'w:numFmt') ?? (kind === 'footnote' ? 'decimal' : 'lowerRoman')
    // The count is raised after use: with a start of 5 the first note gets 5 and the next 6.
    return writeNumber((toNumber(setting(kind, 'w:numStart')) ?? 1) + counts[kind]++, format)
  }

  function readReference(
    { name, attributes }: XmlElement,
    font: RunFont,
    context: ReadContext,
  ): Items {
    // Returning here leaves the counts untouched.
    if (context.inNote || context.inHeader)
      return ['a note referred to from a note, a header or a footer']
    const kind = name === 'w:footnoteReference' ? 'footnote' : 'endnote'
    // A note with a mark of its own takes no number, so the next note goes on without a gap.
    const number = toBoolean(attributes['w:customMarkFollows']) ? '' : nextNumber(kind)
    const note = {
      number,
      blocks: readNoteBlocks(elements[kind].get(attributes['w:id']), context, number),
    }
    const markerName = context.newMarkerName(kind)
    if (kind === 'footnote') footnotes.set(markerName, note)
    else endnotes.push(note)
    // The reason comes in addition to the marker and number, which are still made from the running
    // count.
    const restartsOnPages = setting(kind, 'w:numRestart') === 'eachPage'
    return [
      ...(restartsOnPages ? ['notes numbered afresh on each page'] : []),
      marker(markerName),
      { type: 'text', text: number, font },
    ]
  }

  return { footnotes, endnotes, enterSection, readReference }
}

const byId = (root: MaybeElement) =>
  new Map(root?.children.map(note => [note.attributes['w:id'], note]))

/**
 * A note starts without table style layers and with a fresh list of open fields, so a field open
 * in the text around the reference can't swallow the note's content. A missing note gives no
 * elements to read.
 */
const readNoteBlocks = (note: MaybeElement, context: ReadContext, noteNumber?: string) =>
  context.readBlocks(note?.children ?? [], {
    ...context,
    inNote: true,
    inCell: false,
    layers: [],
    openFields: [],
    noteNumber,
  })

/**
 * Separators are found by their type and not by id, and are read without a note number.
 */
export function readSeparators(root: MaybeElement, context: ReadContext): Separators {
  const read = (type: string) =>
    readNoteBlocks(
      root?.children.find(({ attributes }) => attributes['w:type'] === type),
      context,
    )
  return { separator: read('separator'), continuation: read('continuationSeparator') }
}

/*
 * Turns the plain strings of the sample story into rich text nodes. The cast must already hold
 * every name that a text mentions, because mentions and speakers are resolved to ids on the spot
 * and an unknown name throws. Block and dialogue ids are random, so the same text gives new ids
 * each time.
 */
import { randomUUID } from 'node:crypto'
import { buildEntityHref } from '@shared/content/entity-href'
import type { RichContentNode } from '@shared/content/rich-content'
import type { DocumentOwner } from '@shared/documents/document-owner'

/** The concepts and scenes of a new project by their names. */
export type Cast = ReadonlyMap<string, DocumentOwner>

/** One paragraph, in which names in square brackets are mentions. */
export function templateDocument(text: string, cast: Cast): RichContentNode {
  // Splitting on a captured group leaves the names at the odd indexes: "to [God 02], so" gives "to
  // ", "God 02" and ", so". A bracket at the start or end leaves an empty part, which the filter
  // drops; mentions have no text and pass.
  const content = text
    .split(/\[(.+?)\]/)
    .map((part, index) => (index % 2 === 1 ? mention(part, cast) : textNode(part)))
    .filter(node => node.text !== '')
  const attrs = { blockId: randomUUID(), textAlign: null }
  return { type: 'doc', content: [{ type: 'paragraph', attrs, content }] }
}

/** A spoken line, marked as the speaker's. */
export function dialogueParagraph(words: string, speaker: string, cast: Cast): RichContentNode {
  const speakerConceptId = findInCast(speaker, cast).id
  // Only the spoken words carry this mark, not the quotation marks or the speaker's name after
  // them.
  const mark = { type: 'dialogueSpeaker', attrs: { dialogueId: randomUUID(), speakerConceptId } }
  return {
    type: 'paragraph',
    attrs: { blockId: randomUUID() },
    content: [textNode('“'), { ...textNode(words), marks: [mark] }, textNode(`” said ${speaker}.`)],
  }
}

export function findInCast(name: string, cast: Cast): DocumentOwner {
  const found = cast.get(name)
  if (!found) throw new Error(`The template story has no “${name}”`)
  return found
}

function mention(name: string, cast: Cast): RichContentNode {
  const { type, id } = findInCast(name, cast)
  return {
    type: 'entityMention',
    attrs: {
      entityType: type,
      entityId: id,
      href: buildEntityHref(type, id),
      labelSnapshot: name,
      displayMode: 'canonical',
      aliasId: null,
    },
  }
}

function textNode(text: string): RichContentNode {
  return { type: 'text', text }
}

import type { Node } from '@tiptap/pm/model'
import { richContentSchema } from '../content/schema/rich-content-schema'
import { anchorMarksIn } from '../planning/anchor-marks'
import { dropUntied, keepTied } from './keep-tied'
import type { ComparedBlock } from './match-blocks'

type Blocks = readonly ComparedBlock[]

/** The blocks that each version has at one place. */
export type Place = Readonly<Record<'base' | 'source' | 'target', Blocks>>

/** What both sides have tied to their words is tied to those of each. Two speakers of one line: the target's stays. */
export function tieBoth(place: Place): Place {
  const { base, source, target } = place
  if (![...base, ...source, ...target].every(({ node }) => node)) return place
  const toDocument = (blocks: Blocks) =>
    richContentSchema.topNodeType.create(
      null,
      blocks.map(({ node }) => node!),
    )
  const [before, one, other] = [toDocument(base), toDocument(source), toDocument(target)]
  const [theirs, own] = [dropUntied(before, other, one), dropUntied(before, one, other)]
  const take = (blocks: Blocks, { children }: Node) =>
    blocks.map((each, at) => ({ ...each, block: children[at]!.toJSON() }))
  return {
    base,
    source: take(source, keepTied(own, theirs)),
    target: take(target, keepTied(own, keepTied(theirs, own))),
  }
}

/**
 * A paragraph that one side took to another place has there what the other side has tied to it. Cut and pasted, it has a new
 * id, and is known as the only one with its words.
 */
export function tieMoved(place: Place, whole: Place): Place {
  const { base, source, target } = place
  if (base.length > 0 || (source.length > 0 && target.length > 0)) return place
  const side = source.length > 0 ? 'source' : 'target'
  const moved = place[side].map(each => {
    const key = whole.base.some(({ id }) => id && id === each.id) ? 'id' : 'text'
    const find = (blocks: Blocks) => blocks.filter(block => block[key] === each[key])
    const there = {
      base: find(whole.base),
      source: find(whole.source),
      target: find(whole.target),
    }
    const isKnown = Object.values(there).every(({ length }) => length === 1)
    return isKnown ? tieBoth(there)[side][0]! : each
  })
  return { ...place, [side]: moved }
}

/** The notes that hang on these words. */
export const notesOn = (blocks: Blocks) =>
  new Set(blocks.flatMap(({ block }) => anchorMarksIn(block)).map(({ noteId }) => noteId))

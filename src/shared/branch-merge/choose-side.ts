import { richContentToPlainText } from '../content/plain-text'
import type { RichContentNode } from '../content/rich-content'
import type { MergeChoices, MergeDifference, MergeSide } from './compare-branch-documents'
import { documentBlockId } from './merge-block-keys'

/**
 * Takes a side for a difference, and for the others that hold its moved paragraphs: chosen for one place alone, these
 * would stand twice, or nowhere.
 */
export function chooseSide(
  differences: readonly MergeDifference[],
  choices: MergeChoices,
  chosen: number,
  side: MergeSide,
): MergeChoices {
  const places = differences.map(({ id, source, target }) => ({
    id,
    source: namesOfMoved(source, target),
    target: namesOfMoved(target, source),
  }))
  const tied = new Set(places.filter(({ id }) => id === chosen))
  // also visits those that are added meanwhile
  for (const place of tied) {
    for (const other of places) {
      if (isShared(place.source, other.target) || isShared(place.target, other.source))
        tied.add(other)
    }
  }
  return new Map([...choices, ...[...tied].map(({ id }) => [id, side] as const)])
}

/** A paragraph that was dragged keeps its id, and one that was cut and pasted its words. */
function namesOfMoved(blocks: readonly RichContentNode[], others: readonly RichContentNode[]) {
  const stayed = new Set(others.map(documentBlockId))
  const names = blocks.flatMap(block => {
    const id = documentBlockId(block)
    const words = richContentToPlainText({ type: 'doc', content: [block] }, 'asWritten').trim()
    return words && !stayed.has(id) ? [id, words] : []
  })
  return new Set(names.filter(name => name !== null))
}

const isShared = (one: ReadonlySet<string>, other: ReadonlySet<string>) =>
  [...one].some(name => other.has(name))

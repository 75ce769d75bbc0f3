import type { RichContentNode } from '../content/rich-content'
import type { MergeChoices, MergeDifference, MergeSide } from './compare-branch-documents'
import { documentBlockId, isMostly, isTelling, wordSetOf } from './match-blocks'

type MovedBlock = ReturnType<typeof movedBlocks>[number]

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
  const places = differences.map(({ id, moved, source, target }) => ({
    id,
    moved,
    source: movedBlocks(source, target),
    target: movedBlocks(target, source),
  }))
  const tied = new Set(places.filter(({ id }) => id === chosen))
  // also visits those that are added meanwhile
  for (const place of tied) {
    for (const other of places) {
      const isSame = place.moved?.some(sentence => other.moved?.includes(sentence))
      if (isSame || isShared(place.source, other.target) || isShared(place.target, other.source))
        tied.add(other)
    }
  }
  return new Map([...choices, ...[...tied].map(({ id }) => [id, side] as const)])
}

/** Takes the sides of an earlier review. One place of a moved paragraph may have changed since: it follows the other. */
export const chooseAgain = (
  differences: readonly MergeDifference[],
  choices: MergeChoices,
  sideOf: (id: number) => MergeSide | undefined,
): MergeChoices =>
  differences.reduce((choices, { id }) => {
    const side = sideOf(id)
    return side && side !== choices.get(id) ? chooseSide(differences, choices, id, side) : choices
  }, choices)

const movedBlocks = (blocks: readonly RichContentNode[], others: readonly RichContentNode[]) => {
  const stayed = new Set(others.map(documentBlockId))
  return blocks
    .map(block => ({ id: documentBlockId(block), words: wordSetOf([block]) }))
    .filter(({ id }) => !stayed.has(id))
}

const isShared = (one: readonly MovedBlock[], other: readonly MovedBlock[]) =>
  one.some(block => other.some(each => isSameBlock(block, each)))

/** Cut and pasted, a paragraph has another id. Whoever moves one often corrects it, too. */
const isSameBlock = (one: MovedBlock, other: MovedBlock) =>
  (one.id !== null && one.id === other.id) ||
  ([one, other].every(({ words }) => isTelling(words)) &&
    isMostly(one.words, other.words) &&
    isMostly(other.words, one.words))

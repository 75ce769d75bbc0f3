/** A paragraph as `chapter/block id`. */
export type Place = string

/** The words of each paragraph, in their order. */
export type Page = ReadonlyMap<Place, string>

/** What somebody wrote into a paragraph, or null where they removed it. */
export type Writing = {
  readonly place: Place
  readonly words: string | null
  /** What stood there when they wrote, on the page and in a conflict that they answered. */
  readonly replaced: readonly Writing[]
  /** Chosen between the page and a conflicting text. */
  readonly isAnswer: boolean
}

type Change = {
  readonly place: Place
  readonly seen: readonly Page[]
  readonly after: Page
  readonly isAnswer: boolean
}

/**
 * Who wrote over what. A text may go only when somebody who saw it wrote something else there; when two
 * wrote without seeing each other, both texts have to be kept.
 */
export class Writings {
  private readonly all: Writing[] = []

  /** Notes what changed on the page of a writer, who has seen `known`. */
  note(known: Set<Writing>, before: Page, after: Page): void {
    const moved = findMoved(before, after)
    for (const place of placesOf(before, after)) {
      const isWritten = before.get(place) !== after.get(place) || moved.has(place)
      if (isWritten) this.add(known, { place, seen: [before], after, isAnswer: false })
    }
  }

  /**
   * Notes that the writer compared the page with a conflicting text, and decided. What one of them lacks may
   * never have been there, and was not decided about. A paragraph that only the answer has is none of its own:
   * both texts had one with its id, and it got a new one.
   */
  noteAnswer(known: Set<Writing>, before: Page, other: Page, after: Page): void {
    for (const place of placesOf(before, other)) {
      const isDecided = [before, other].some(page => page.get(place) !== after.get(place))
      const seen = [before, other].filter(page => page.has(place))
      if (isDecided) this.add(known, { place, seen, after, isAnswer: true })
    }
  }

  private add(known: Set<Writing>, { place, seen, after, isAnswer }: Change): void {
    const replaced = seen.flatMap(page => findLast(known, place, page.get(place) ?? null) ?? [])
    const writing = { place, words: after.get(place) ?? null, replaced, isAnswer }
    this.all.push(writing)
    known.add(writing)
  }

  /** What nobody has written over. */
  listLast(): Writing[] {
    const replaced = new Set(this.all.flatMap(writing => writing.replaced))
    return this.all.filter(writing => !replaced.has(writing))
  }
}

const placesOf = (...pages: readonly Page[]) => new Set(pages.flatMap(page => [...page.keys()]))

/**
 * The paragraphs that follow another one than before. Whoever moves a paragraph wants to keep it, even if
 * somebody else deletes it where it was. Beside equal paragraphs, an edit of those reads as a move.
 */
function findMoved(before: Page, after: Page): Set<Place> {
  const kept = [...after.keys()].filter(place => before.has(place))
  const order = [...before.keys()].filter(place => after.has(place))
  const isMoved = (place: Place, at: number) =>
    kept[at - 1] !== order[order.indexOf(place) - 1] ||
    besideEqualOnes(before, place) !== besideEqualOnes(after, place)
  return new Set(kept.filter(isMoved))
}

/** Which of its neighbours have the same words as some other paragraph. */
function besideEqualOnes(page: Page, place: Place): string {
  const places = [...page.keys()]
  const words = [...page.values()]
  const at = places.indexOf(place)
  const isEqualToOthers = (text: string | undefined) =>
    text !== undefined && words.indexOf(text) !== words.lastIndexOf(text)
  return String([words[at - 1], words[at + 1]].map(isEqualToOthers))
}

const findLast = (known: ReadonlySet<Writing>, place: Place, words: string | null) =>
  [...known].findLast(each => each.place === place && each.words === words)

/** Whether the writing came after these words, which may have been written again since. */
export function comesAfter({ replaced }: Writing, words: string | null): boolean {
  return replaced.some(older => older.words === words || comesAfter(older, words))
}

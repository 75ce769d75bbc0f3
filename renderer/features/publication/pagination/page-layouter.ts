import type { SectionStartRule } from '@shared/manuscript/vocabulary'
import type { FragmentContent, PageFragment, PublicationPage } from './page-records'

/** Sums of line heights have rounding errors. */
export const FIT_TOLERANCE_PX = 0.01

type OpenPage = Omit<PublicationPage, 'fragments'> & { readonly fragments: PageFragment[] }

type Position = {
  cursorY: number
  /** The space that has been left since the last fragment. */
  spacing: number
  sectionId?: number
  lastEntryId?: string
}

export type LayoutCheckpoint = { readonly page: OpenPage; readonly position: Position }

/** Owns the pages and the cursor on the last of them. Earlier pages are never changed. */
export class PublicationPageLayouter {
  private finished: PublicationPage[] = []
  private page: OpenPage = { index: 0, fragments: [] }
  private position: Position = { cursorY: 0, spacing: 0 }

  constructor(private readonly contentHeight: number) {}

  get result(): PublicationPage[] {
    return [...this.finished, this.page]
  }

  get isAtTop(): boolean {
    return this.position.cursorY <= FIT_TOLERANCE_PX
  }

  get remainingHeight(): number {
    return Math.max(0, this.contentHeight - this.position.cursorY)
  }

  fits(height: number): boolean {
    return height <= this.remainingHeight + FIT_TOLERANCE_PX
  }

  /** Puts a fragment at the cursor, and moves the cursor below it. */
  place(content: FragmentContent, height: number, entryId: string | undefined): void {
    const { position } = this
    const startsEntry = entryId !== position.lastEntryId
    this.page.fragments.push({
      ...content,
      y: position.cursorY,
      height,
      entryId: startsEntry ? entryId : undefined,
    })
    position.lastEntryId = entryId
    position.cursorY += height
    position.spacing = 0
  }

  startNextPage(): void {
    this.finished.push(this.page)
    this.page = { index: this.page.index + 1, fragments: [], sectionId: this.position.sectionId }
    this.position.cursorY = 0
    this.position.spacing = 0
  }

  /** The height of a page less that of the headings which would move to it with the next block. */
  get roomBelowHeadings(): number {
    return this.contentHeight - (this.position.cursorY - this.topOf(this.lastHeadings))
  }

  /**
   * What does not fit on an empty page either is never moved. Headings go with what they stand above, and a picture
   * with a short text, which may be its caption.
   */
  startNextPageIfNeeded(height: number, isShortText = false): void {
    if (this.isAtTop || this.fits(height)) return
    const { fragments } = this.page
    const isCaption = isShortText && fragments.at(-1)?.kind === 'image'
    const start = isCaption ? startOfLastHeadings(fragments.slice(0, -1)) : this.lastHeadings
    const top = this.topOf(start)
    const { cursorY, spacing } = this.position
    const fitsBelow = height <= this.contentHeight - (cursorY - top) + FIT_TOLERANCE_PX
    const moved = start > 0 && fitsBelow ? fragments.splice(start) : []
    this.startNextPage()
    if (moved.length === 0) return
    this.page.fragments.push(...moved.map(fragment => ({ ...fragment, y: fragment.y - top })))
    this.position.cursorY = cursorY - top
    this.position.spacing = spacing
  }

  private get lastHeadings() {
    return startOfLastHeadings(this.page.fragments)
  }

  private topOf(fragment: number) {
    return this.page.fragments[fragment]?.y ?? this.position.cursorY
  }

  /**
   * Leaves at least this much below the last fragment. Space never starts a page: only the next
   * fragment does, so the book cannot end with an empty one.
   */
  leaveSpace(height: number): void {
    const { position } = this
    if (this.isAtTop || height <= position.spacing) return
    position.cursorY += height - position.spacing
    position.spacing = height
  }

  beginSection(sectionId: number, rule: SectionStartRule): void {
    if (sectionId === this.position.sectionId) return
    if (rule !== 'continuous' && this.page.fragments.length > 0) this.startNextPage()
    const isRecto = this.page.index % 2 === 0
    if (rule === (isRecto ? 'verso' : 'recto')) {
      this.page = { ...this.page, blank: true }
      this.startNextPage()
    }
    this.position.sectionId = sectionId
    if (this.page.fragments.length === 0) this.page = { ...this.page, sectionId }
  }

  checkpoint(): LayoutCheckpoint {
    return copyOf({ page: this.page, position: this.position })
  }

  /** Goes on from a checkpoint of an earlier run, whose finished pages are taken over as they are. */
  restore(pages: readonly PublicationPage[], checkpoint: LayoutCheckpoint): void {
    const { page, position } = copyOf(checkpoint)
    this.finished = pages.slice(0, page.index)
    this.page = page
    this.position = position
  }
}

/** Headings in a row belong together, also with ornaments or space between and below them. */
function startOfLastHeadings(fragments: readonly PageFragment[]): number {
  const end = fragments.findLastIndex(fragment => !isHeading(fragment) && !isOrnamental(fragment))
  const start = fragments.findIndex((fragment, index) => index > end && isHeading(fragment))
  return start < 0 ? fragments.length : start
}

const isHeading = (fragment: PageFragment) =>
  fragment.kind === 'text' && fragment.block.kind === 'heading'

const isOrnamental = (fragment: PageFragment) =>
  fragment.kind === 'text'
    ? fragment.block.runs.length === 0
    : ['space', 'rule', 'decoration'].includes(fragment.kind)

const copyOf = ({ page, position }: LayoutCheckpoint): LayoutCheckpoint => ({
  page: { ...page, fragments: [...page.fragments] },
  position: { ...position },
})

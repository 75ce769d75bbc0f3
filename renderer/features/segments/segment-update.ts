import type { WindowApi } from '@pages/foundation/data/window-api'
import type { DocumentSaveSession } from '@pages/foundation/saves/save-session'
import type { RichContentNode } from '@shared/content/rich-content'

type SegmentPatch = Parameters<WindowApi['updateSegment']>[0]
type ContentOptions = Parameters<WindowApi['updateSegmentContent']>[3]

/** Text as an editor hands it over, to be saved after all that the same editor has sent before. */
export type SegmentTextUpdate = {
  readonly id: number
  readonly description: RichContentNode
  readonly word_count: number
  readonly saveSession: DocumentSaveSession | undefined
  readonly origin?: ContentOptions['origin']
}

/** Any other field. Text is saved by itself: what came along with it would be lost. */
export type SegmentFieldUpdate = Omit<SegmentPatch, 'description' | 'word_count'> & {
  readonly description?: never
}

export type SegmentUpdate = SegmentTextUpdate | SegmentFieldUpdate

export type SavedText = Awaited<ReturnType<WindowApi['updateSegmentContent']>>
export type SavedSegment = Awaited<ReturnType<WindowApi['updateSegment']>>

export const isTextUpdate = (update: SegmentUpdate): update is SegmentTextUpdate =>
  update.description !== undefined

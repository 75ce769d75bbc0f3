import type { WindowApi } from '@pages/foundation/data/window-api'
import type { RichContentNode } from '@shared/content/rich-content'

type SegmentPatch = Parameters<WindowApi['updateSegment']>[0]

type SegmentTextUpdate = { readonly id: number; readonly description: RichContentNode }

/** Any other field. Text is saved by itself: what came along with it would be lost. */
export type SegmentFieldUpdate = Omit<SegmentPatch, 'description' | 'word_count'> & {
  readonly description?: never
}

export type SegmentUpdate = SegmentTextUpdate | SegmentFieldUpdate

export type SavedText = Awaited<ReturnType<WindowApi['updateSegmentContent']>>
export type SavedSegment = Awaited<ReturnType<WindowApi['updateSegment']>>

export const isTextUpdate = (update: SegmentUpdate): update is SegmentTextUpdate =>
  update.description !== undefined

/*
 * Builds the list of choices for an ornament field, each with the value to store, a translated
 * label and a small drawing. Every list offers `none`, drawn in the same way for all fields.
 */
import { BookCoverFrame } from '@pages/features/books/book-cover-frame'
import { DividerOrnament } from '@pages/foundation/ornaments/divider-ornament'
import { BUILT_IN_MARKS, markLabel } from '@pages/foundation/ornaments/marks'
import { OrnamentMark } from '@pages/foundation/ornaments/ornament-mark'
import type { Translate } from '@pages/foundation/texts/text-keys'
import { DIVIDER_LINES } from '@shared/content/divider'
import { BOOK_COVER_FRAMES } from '@shared/library/book-look'
import type { ReactNode } from 'react'

export type OrnamentField = 'book_mark' | 'cover_frame' | 'cover_line' | 'cover_mark'

type Choice = { readonly value: string; readonly label: string; readonly drawing: ReactNode }

const nothing = <OrnamentMark mark={null} size={18} className="opacity-70" />

export function ornamentChoices(field: OrnamentField, t: Translate): Choice[] {
  if (field === 'cover_line') {
    // The lines bring their own `none`, so it is not put in front as for frames and marks.
    return DIVIDER_LINES.map(line => ({
      value: line,
      label: t(`ornaments.lines.${line}`),
      drawing:
        line === 'none' ? (
          nothing
        ) : (
          <DividerOrnament line={line} mark={null} height={14} className="px-1.5" />
        ),
    }))
  }
  if (field === 'cover_frame') {
    // The wrapper's `h-15` is 60 pixels at the usual root font size, the same as the height of the
    // frame drawn in it.
    const frames = BOOK_COVER_FRAMES.map(frame => ({
      value: frame,
      label: t(`overview.bookOrnaments.frames.${frame}`),
      drawing: (
        <span className="h-15">
          <BookCoverFrame frame={frame} width={41} height={60} />
        </span>
      ),
    }))
    return [{ value: 'none', label: t('common.none'), drawing: nothing }, ...frames]
  }
  // Reached by both `book_mark` and `cover_mark`, which share one set of marks.
  const marks = BUILT_IN_MARKS.map(mark => ({
    value: mark,
    label: markLabel(mark, t),
    drawing: <OrnamentMark mark={mark} size={18} />,
  }))
  return [{ value: 'none', label: t('ornaments.noMark'), drawing: nothing }, ...marks]
}

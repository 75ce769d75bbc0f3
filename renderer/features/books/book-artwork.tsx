/*
 * Draws the front and the spine of a book from its title, colour, mark and shape. The front first
 * has its pieces sized by fitBookCoverContent, then sets the title in the height that is left, so
 * the order of these two steps matters. The spine needs no such fit and works from its width
 * alone. A cover image can be shown instead of the drawn front.
 */
import { coverImageStyle } from '@pages/features/publication/pages/cover-placement'
import { DividerOrnament } from '@pages/foundation/ornaments/divider-ornament'
import { OrnamentMark } from '@pages/foundation/ornaments/ornament-mark'
import type { DividerLine } from '@shared/content/divider'
import type { BookCoverFrame as FrameId } from '@shared/library/book-look'
import type { CoverPlacement } from '@shared/manuscript/cover'
import { BookCoverFrame } from './book-cover-frame'
import type { BookShape } from './book-shape'
import { fitBookCoverContent, fitCoverTitle, HINGE_PX } from './fit-cover'

type ArtworkProps = {
  readonly title: string
  readonly titleColor: string
  /** The name of an icon, or "none". */
  readonly mark: string
  readonly shape: BookShape
}

type CoverProps = ArtworkProps & {
  readonly frame: FrameId
  readonly ruleLine: DividerLine
  readonly ruleMark: string
  /**
   * When given, the number is set above the other pieces and the name below them, and the fit
   * keeps room for both captions.
   */
  readonly series?: { readonly name: string; readonly numberLabel: string }
}

export function BookCoverArtwork({
  title,
  titleColor,
  mark,
  shape,
  frame,
  ruleLine,
  ruleMark,
  series,
}: CoverProps) {
  // A rule with a mark but no line still counts as a rule. These flags say what the look asks for;
  // the answer says what the height allows.
  const fit = fitBookCoverContent(shape, {
    hasEmblem: mark !== 'none',
    hasRule: ruleLine !== 'none' || ruleMark !== 'none',
    isInSeries: series !== undefined,
  })
  // The title gets the width between the two insets: on a book 109 px wide, innerWidth is 100 and
  // the inset 14, which leaves 72. The line clamp comes from the same fit as the font size, so a
  // title that is still too long is cut at the last line that has room.
  const fitted = fitCoverTitle(title, fit.innerWidth - 2 * fit.inset, fit.titleHeight)
  return (
    <span
      aria-hidden="true"
      className="book-cover-art"
      style={{ left: HINGE_PX, padding: fit.inset, color: titleColor }}
    >
      <BookCoverFrame frame={frame} width={fit.innerWidth} height={shape.height} />
      {series && <span className="book-caption">{series.numberLabel}</span>}
      {fit.showsEmblem && <OrnamentMark mark={mark} size={fit.emblemSize} className="opacity-90" />}
      <span
        className="book-cover-title"
        style={{ WebkitLineClamp: fitted.lines, fontSize: fitted.fontSize }}
      >
        {title}
      </span>
      {fit.showsRule && (
        <span className="book-rule" style={{ width: fit.ruleWidth }}>
          <DividerOrnament
            line={ruleLine}
            mark={ruleMark === 'none' ? null : ruleMark}
            height={fit.ruleHeight}
          />
        </span>
      )}
      {series && <span className="book-caption">{series.name}</span>}
    </span>
  )
}

/** Takes the place of the drawn cover. */
export const BookCoverImage = ({
  src,
  placement,
}: {
  readonly src: string
  readonly placement: CoverPlacement
}) => <img src={src} alt="" draggable={false} style={coverImageStyle(placement)} />

/** Spines rotate the title; these scripts are set upright instead. */
const UPRIGHT_SCRIPT = /[\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Hangul}]/u

/**
 * Lines of the title lie side by side across the spine, so their number follows from its width: 52
 * px give (52 - 8) / 16.25, rounded down to 2, and a thin spine keeps one. The data attributes are
 * left out when they do not apply, because React would write a false one as "false".
 */
export const BookSpineArtwork = ({
  title,
  titleColor,
  mark,
  shape,
  flipped,
}: ArtworkProps & { readonly flipped: boolean }) => (
  <span className="book-spine-art" style={{ color: titleColor }}>
    {mark !== 'none' && (
      <OrnamentMark mark={mark} size={Math.min(18, shape.width - 12)} className="opacity-90" />
    )}
    <span
      className="book-spine-title"
      data-upright={UPRIGHT_SCRIPT.test(title) || undefined}
      data-flipped={flipped || undefined}
    >
      <span style={{ WebkitLineClamp: Math.max(1, Math.floor((shape.width - 8) / 16.25)) }}>
        {title}
      </span>
    </span>
  </span>
)

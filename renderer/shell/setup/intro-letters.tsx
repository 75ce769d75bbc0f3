const letters = new Intl.Segmenter(undefined, { granularity: 'grapheme' })
const lettersOf = (word: string) => Array.from(letters.segment(word), ({ segment }) => segment)

/** A text with animated letters, which screen readers still read as words. */
export const IntroLetters = ({ children }: { children: string }) => (
  <>
    <span className="sr-only">{children}</span>
    <span aria-hidden="true">
      {(children.match(/\s+|\S+/g) ?? []).map((piece, at) =>
        piece.trim() === '' ? (
          piece
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: the words of one text never move
          <span key={at} className="inline-block whitespace-nowrap">
            {lettersOf(piece).map((letter, position) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: see above
              <span key={position} data-intro-letter="" className="inline-block">
                {letter}
              </span>
            ))}
          </span>
        ),
      )}
    </span>
  </>
)

const HOP_HEIGHT = 12

/** Lets every letter hop, at four heights in turn. */
export function animateIntroLetters(container: Element): Animation[] {
  const found = container.querySelectorAll<HTMLElement>('[data-intro-letter]')
  return Array.from(found, (letter, at) => {
    const amplitude = HOP_HEIGHT * (0.7 + (at % 4) * 0.1)
    const shift = (share: number) => ({ transform: `translateY(${share * amplitude}px)` })
    return letter.animate(
      [
        { offset: 0, ...shift(0) },
        { offset: 0.28, ...shift(-1) },
        { offset: 0.58, ...shift(0.25) },
        { offset: 0.8, ...shift(-0.08) },
        { offset: 1, ...shift(0) },
      ],
      { duration: 620, delay: 22 * at, easing: 'ease-in-out' },
    )
  })
}

/** Letters of the scripts that are written from right to left, and the stroke that begins speech in many Arabic novels. */
const RIGHT_TO_LEFT =
  /[\u0640\p{sc=Hebrew}\p{sc=Arabic}\p{sc=Syriac}\p{sc=Thaana}\p{sc=Nko}\p{sc=Adlam}]/u

export const hasRightToLeftLetters = (text: string) => RIGHT_TO_LEFT.test(text)

/** The first letter decides where a paragraph starts, as with `dir="auto"` in a browser. */
export const startsAtTheRight = (text: string) =>
  hasRightToLeftLetters(/\p{L}/u.exec(text)?.[0] ?? '')

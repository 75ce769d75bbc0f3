/*
 * Turns one run of equation text into atoms, one for each character. A character is first mapped
 * to its form in the math alphabets, then looked up among the operators and measured as a glyph.
 * Formatting that would change the size in a way not followed throws `UnsupportedMath`, which ends
 * the measuring of the whole equation.
 */
import { child, childrenNamed, childValue, onOff, toPoints, type XmlElement } from '../package/xml'
import {
  type AtomKind,
  glyphBox,
  glyphOf,
  type MathAtom,
  type MathStyle,
  UnsupportedMath,
} from './boxes'

/** Word run properties that change nothing in an equation's size, or that are followed. */
const FOLLOWED = new Set([
  'w:rFonts',
  'w:sz',
  'w:szCs',
  'w:color',
  'w:lang',
  'w:noProof',
  'w:highlight',
  'w:i',
  'w:iCs',
])

const OPERATOR_CLASSES: readonly (readonly [AtomKind, string])[] = [
  ['binary', '+−±∓×÷·⋅∗∘∙∧∨∩∪⊕⊖⊗⊙'],
  ['relation', '=<>≠≤≥≈≡∼≃≅∝≪≫∈∉∋⊂⊃⊆⊇→←↔⇒⇐⇔↦⊥∥:'],
  ['punctuation', ',;.'],
  ['open', '([{⟨⌊⌈'],
  ['close', ')]}⟩⌋⌉!'],
]

/** Where each alphabet's capital A stands among the math alphanumerics: plain, bold, italic, bold italic. */
const LATIN_ALPHABETS: Readonly<Partial<Record<string, readonly number[]>>> = {
  roman: [0, 0x1d400, 0x1d434, 0x1d468],
  script: [0x1d49c, 0x1d4d0, 0x1d49c, 0x1d4d0],
  fraktur: [0x1d504, 0x1d56c, 0x1d504, 0x1d56c],
  'double-struck': [0x1d538, 0x1d538, 0x1d538, 0x1d538],
  'sans-serif': [0x1d5a0, 0x1d5d4, 0x1d608, 0x1d63c],
  monospace: [0x1d670, 0x1d670, 0x1d670, 0x1d670],
}
/**
 * The 0 for the plain style is falsy, which leaves the character as it is. The first entry for
 * roman letters works the same way.
 */
const SMALL_ALPHA = [0, 0x1d6c2, 0x1d6fc, 0x1d736]
/**
 * The order must match the columns of the alphabets above, since the index picks the entry. An
 * unknown style gives -1, finds no entry and leaves letters plain.
 */
const STYLES = ['p', 'b', 'i', 'bi']

/** The block has gaps where Unicode had the letter already; the plain letter is near enough in size. */
function toMathAlphanumeric(
  character: string,
  script: string,
  variant: number,
  { font }: MathStyle,
): string {
  const code = character.codePointAt(0)!
  const latin = LATIN_ALPHABETS[script]?.[variant]
  const greek = SMALL_ALPHA[variant]
  let form = character === '-' ? 0x2212 : code
  // An italic "x" becomes 0x1d434 + 26 + 23 = 0x1d465, as the small letters follow the 26
  // capitals.
  if (latin && /[A-Z]/.test(character)) form = latin + code - 0x41
  else if (latin && /[a-z]/.test(character)) form = latin + 26 + code - 0x61
  else if (greek && /[α-ω]/.test(character)) form = greek + code - 0x3b1
  return font.characters[form] === undefined ? character : String.fromCodePoint(form)
}

export const runSize = (run: XmlElement) => toPoints(childValue(child(run, 'w:rPr'), 'w:sz'), 2)

export function readMathRun(run: XmlElement, outer: MathStyle): MathAtom[] {
  if (child(run, 'w:rPr')?.children.some(({ name }) => !FOLLOWED.has(name))) {
    throw new UnsupportedMath('an equation whose text has formatting of its own')
  }
  const properties = child(run, 'm:rPr')
  if (onOff(properties, 'm:nor'))
    throw new UnsupportedMath('an equation with normal text (`m:nor`)')
  const size = runSize(run) ?? outer.size
  // Scripts are scaled from the size around them, so a size of their own is allowed only at
  // full-size levels.
  if (size !== outer.size && outer.level > 1)
    throw new UnsupportedMath("an equation whose script's run has a size of its own")
  const style = { ...outer, size }
  const script = childValue(properties, 'm:scr') ?? 'roman'
  const variant = STYLES.indexOf(childValue(properties, 'm:sty') ?? 'i')
  const characters = [
    ...childrenNamed(run, 'm:t')
      .map(({ text }) => text)
      .join(''),
  ]
  return characters.map((character, index) => {
    const form = toMathAlphanumeric(character, script, variant, style)
    // At either end of the run the missing neighbour reads as "undefined", which does not match.
    // So the point in "3.5" is ordinary, but the one in ".5" stays punctuation and gets its space.
    const isDecimalPoint = /^\d\.\d$/.test(
      `${characters[index - 1]}${character}${characters[index + 1]}`,
    )
    const kind = OPERATOR_CLASSES.find(([, members]) => members.includes(form))?.[0]
    return {
      box: glyphBox(scriptVariant(glyphOf(form, style), style), style),
      kind: (!isDecimalPoint && kind) || 'ordinary',
    }
  })
}

function scriptVariant(glyph: number, { font, level }: MathStyle): number {
  const variants = level > 1 ? font.scriptVariants[glyph] : undefined
  // Level 2 takes the first variant and level 3 the second, or the last there is. `glyphBox` still
  // scales the chosen glyph down.
  return variants?.[level - 2] ?? variants?.at(-1) ?? glyph
}

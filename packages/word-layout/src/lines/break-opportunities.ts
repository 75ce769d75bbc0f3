/*
 * Finds the breaks that no space marks: after hyphens and zero-width spaces, beside ideographs,
 * and inside East Asian runs when word wrap is off. One pass carries the previous character and
 * the position across the runs, so a pair split between two runs is judged like any other.
 * mayBreak allows a break, and the kinsoku lists can then forbid it.
 */
import type { RunFont } from '../model'

export type BreakRules = Readonly<{ wordWrap?: boolean; kinsoku?: boolean }>
type Run = Pick<RunFont, 'language' | 'eastAsian'> & { readonly text: string }

const NEVER_BEFORE = /[ \u00ad\u200b]|\p{M}|\p{Emoji_Modifier}/u
const NEVER_AFTER = /[ \u00ad]/
const NEVER_BESIDE = /\u00a0|\u2007|\u2011|\u202f|\u2060|\ufeff|\u200d/
const ZERO_WIDTH_SPACE = '\u200b'
const HYPHEN = /[-\u2010\u2012-\u2014]/
const IDEOGRAPH = /[\u2e80-\u9fff\uac00-\ud7af\uf900-\ufaff\uff00-\uff9f\u{20000}-\u{3ffff}]/u
const MAY_HOLD_A_BREAK = /[-\u200b\u2010-\u2014\u2e80-\uffff]/

const NO_LINE_START = '!%),.:;?]}’”…、。〉》」』】〕！％），．：；？］｝'
const NO_LINE_START_IN_JAPANESE = `${NO_LINE_START}々・ーゝゞヽヾぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ`
const NO_LINE_END = '$([{‘“〈《「『【〔＄（［｛￥'

/** The positions, counted in characters across the runs, before which a line may break besides at spaces. */
export function findBreakOpportunities(
  runs: readonly Run[],
  { wordWrap = true, kinsoku = true }: BreakRules = {},
): Set<number> {
  const breaks = new Set<number>()
  const breaksAnywhere = (run: Run) => !wordWrap && Boolean(run.eastAsian)
  // Without the u flag, the halves of a character above U+FFFF fall in the last range, so
  // ideographs up there are not skipped.
  if (!runs.some(run => breaksAnywhere(run) || MAY_HOLD_A_BREAK.test(run.text))) return breaks
  let position = 0
  // A space allows no break after it, so position 0 is never returned.
  let previous = ' '
  let wasFree = false
  for (const run of runs) {
    const isFree = breaksAnywhere(run)
    const noLineStart = run.language?.toLowerCase().startsWith('ja')
      ? NO_LINE_START_IN_JAPANESE
      : NO_LINE_START
    for (const character of run.text) {
      const isPlain = previous !== '-' && previous < '\u0300' && character < '\u0300' && !isFree
      // A free break needs both neighbours in free runs.
      if (!isPlain && mayBreak(previous, character, wasFree && isFree)) {
        if (!kinsoku || !(noLineStart.includes(character) || NO_LINE_END.includes(previous)))
          breaks.add(position)
      }
      previous = character
      wasFree = isFree
      position++
    }
  }
  return breaks
}

function mayBreak(previous: string, next: string, isFree: boolean): boolean {
  if (NEVER_BEFORE.test(next) || NEVER_AFTER.test(previous) || NEVER_BESIDE.test(previous + next))
    return false
  // "a--b" breaks only before the b, and "a-1" nowhere.
  if (previous === ZERO_WIDTH_SPACE || (HYPHEN.test(previous) && !/[\d-]/.test(next))) return true
  return isFree || IDEOGRAPH.test(previous + next)
}

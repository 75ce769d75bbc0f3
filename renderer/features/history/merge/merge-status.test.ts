/*
 * Feeds mergeStatus two differences in each case and checks the sentence and whether the merge can
 * be confirmed: with a choice still open, with something taken, and for both ways of taking
 * nothing.
 */
import { translate } from '@pages/foundation/texts/translate'
import type { MergeSide } from '@shared/branch-merge/compare-branch-documents'
import { expect, test } from 'vitest'
import { mergeStatus } from './merge-status'

test.each<[MergeSide[], boolean, string, boolean]>([
  [['source'], false, '1 place still to choose', false],
  [['source', 'target'], true, '1 change taken from “Darker”', true],
  [['target', 'target'], false, 'You take nothing from “Darker”.', true],
  [['target', 'target'], true, '“Darker” has nothing new.', false],
])(
  'of two differences %j are chosen (merged before: %j)',
  (chosen, sourceMerged, text, canConfirm) => {
    const sides = {
      source: { name: 'Darker' },
      target: { name: 'Primary' },
      baseAmbiguous: false,
      sourceMerged,
    }
    // The entries pair each index with its side, so ['source'] decides difference 0 alone and 2 -
    // 1 leaves one open.
    expect(mergeStatus(translate, sides, 2, new Map(chosen.entries()))).toEqual({
      text,
      canConfirm,
    })
  },
)

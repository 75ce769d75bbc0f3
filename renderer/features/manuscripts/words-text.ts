/*
 * Gives the display text for a word count: exactly 1 has its own text, and other counts, 0
 * included, are formatted into the plural.
 */
import { formatCount } from '@pages/foundation/format/numbers'
import { translate } from '@pages/foundation/texts/translate'

export const wordsText = (words: number) =>
  words === 1
    ? translate('manuscript.panel.meta.oneWord')
    : translate('manuscript.panel.meta.words', { words: formatCount(words) })

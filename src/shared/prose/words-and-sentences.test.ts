import { expect, test } from 'vitest'
import { paragraph } from '../content/testing/documents'
import {
  analysisPlainText,
  analysisWords,
  splitParagraphs,
  splitSentences,
} from './words-and-sentences'

test.each([
  ['Don’t worry, it’s well-known.', ['don’t', 'worry', 'it’s', 'well-known']],
  ['rock\'n\'roll – 14 "bells"', ["rock'n'roll", '14', 'bells']],
  ['***', []],
  ['彼は窓を', ['彼', 'は', '窓', 'を']],
  ['他对Lin说', ['他', '对', 'lin', '说']],
  ['שָׁלוֹם עולם', ['שָׁלוֹם', 'עולם']],
])('the words of %j', (text, words) => {
  expect(analysisWords(text)).toEqual(words)
})

test.each([
  ['One. Two!! Three?!', ['One.', 'Two!!', 'Three?!']],
  ['Wait...', ['Wait...']],
  ['“Stop!” she said.', ['“Stop!', '” she said.']],
  ['... * *', []],
  ['no end', ['no end']],
  ['Wait… Yes.', ['Wait…', 'Yes.']],
  ['钟声响了。船长不在家！', ['钟声响了。', '船长不在家！']],
  ['من هذا؟ لا أحد.', ['من هذا؟', 'لا أحد.']],
  ['Πού πας; Δεν ξέρω.', ['Πού πας;', 'Δεν ξέρω.']],
  ['It rained; she left.', ['It rained; she left.']],
])('the sentences of %j', (text, sentences) => {
  expect(splitSentences(text)).toEqual(sentences)
})

test('a document falls into its text blocks, without title and code', () => {
  const content = {
    type: 'doc',
    content: [
      { type: 'entityHeading', content: [{ type: 'text', text: 'Title' }] },
      paragraph('One.'),
      { type: 'paragraph' },
      { type: 'codeBlock', content: [{ type: 'text', text: 'code' }] },
      { type: 'blockquote', content: [paragraph('Two.'), paragraph('Three.')] },
    ],
  }
  expect(splitParagraphs(content)).toEqual(['One.', 'Two.', 'Three.'])
  expect(splitParagraphs(JSON.stringify(content))).toEqual(['One.', 'Two.', 'Three.'])
  expect(analysisPlainText(content)).toBe('One.\n\nTwo.\n\nThree.')
})

test('older plain text is cut at blank lines', () => {
  expect(splitParagraphs('One\ntwo\n\n\nthree')).toEqual(['One two', 'three'])
  expect(splitParagraphs('{ not json')).toEqual(['{ not json'])
  expect(splitParagraphs('')).toEqual([])
})

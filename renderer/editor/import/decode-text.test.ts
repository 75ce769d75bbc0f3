/*
 * Checks that `decodeText` gives back the text that was encoded: samples in many languages go
 * through their old encodings, and two more texts through UTF-8 with a foreign byte or with
 * replacement characters in it.
 */
import { execFileSync } from 'node:child_process'
import { expect, test } from 'vitest'
import { decodeText } from './decode-text'

test.each([
  ['CP1252', 'The rain had stopped, but she did not answer him. «No,» he said, and left the café.'],
  ['CP1252', 'La pluie avait cessé, mais la rue était encore mouillée. « Élise ! » dit-il.'],
  ['CP1252', 'Anna: café.'],
  [
    'CP1250',
    'Deszcz ustał, ale ulica była jeszcze mokra. Przy drzwiach stał Łukasz i trzymał list.',
  ],
  ['CP1250', 'Déšť přestal, ale ulice byla ještě mokrá. U dveří stál Jiří a držel dopis.'],
  ['CP1251', 'Дождь кончился, но улица была ещё мокрой. У двери стоял Пётр и не смотрел на неё.'],
  ['CP1250', 'Kiša je prestala, ali ulica je još bila mokra. Kraj vrata je stajao Đuro i čekao.'],
  ['CP1251', 'Дъждът беше спрял, но улицата беше още мокра. До вратата стоеше Петър и не го чу.'],
  ['CP1257', 'Lietus liovėsi, bet gatvė dar buvo šlapia. Prie durų stovėjo Jonas ir laukė jos.'],
  ['CP1253', 'Η βροχή είχε σταματήσει, αλλά ο δρόμος ήταν βρεγμένος. Στην πόρτα στεκόταν η Άννα.'],
  [
    'CP1254',
    'Yağmur dinmişti ama sokak hâlâ ıslaktı. Kapıda İrem vardı ve elinde bir mektup tutuyordu.',
  ],
  ['CP1255', 'הגשם פסק, אבל הרחוב עוד היה רטוב. ליד הדלת עמד דוד.'],
  ['CP1256', 'كان المطر قد توقف، لكن الشارع كان لا يزال مبللا. ثم ذهب إلى البيت في المساء.'],
  ['CP932', '雨は止んでいたが、通りはまだ濡れていた。扉のそばに花子が立っていた。'],
  ['GB18030', '他看见李雷站在门口。李雷笑了，什么也没说。雨停了，可是街上还是湿的。'],
])('reads an old file in %s: %s', (encoding, text) => {
  // Needs `iconv` on the computer. It fails on a sign that the encoding lacks, and `execFileSync`
  // then throws, so a new sample must fit its encoding.
  const bytes = execFileSync('iconv', ['-f', 'UTF-8', '-t', encoding], { input: text })
  expect(decodeText(bytes)).toBe(text)
})

test('reads a file in UTF-8 that has an apostrophe of an older one in it', () => {
  const text = '“Où es-tu?” said Zoë. “Here,” said Élise. '
  // A lone 0x92 is not valid UTF-8, so strict decoding fails. The three copies hold 21 signs
  // beyond ASCII; with the replacement character, 1 of 22 is unreadable, less than the tolerated
  // tenth.
  const bytes = Buffer.concat([Buffer.from(text.repeat(2)), Buffer.of(0x92), Buffer.from(text)])
  expect(decodeText(bytes)).toBe(`${text.repeat(2)}\ufffd${text}`)
})

test('reads a file in UTF-8 whose apostrophes another program has lost', () => {
  const text = 'She didn\ufffdt answer. “Zoë?” It wasn\ufffdt her.'
  // U+FFFD is itself valid in UTF-8, so strict decoding succeeds. The count for damaged files
  // would have refused this text, with 2 of its 5 signs unreadable.
  expect(decodeText(Buffer.from(text))).toBe(text)
})

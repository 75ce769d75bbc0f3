import { expect, test } from 'vitest'
import { keepSignsWithWords, WORD_JOINER } from './signs-with-words'

/** "~" is a space at which no line ends, and "|" such a place without one. */
const shown = (text: string) => text.replaceAll('\u00a0', '~').replaceAll(WORD_JOINER, '|')

test.each([
  [
    'fr',
    'Il dit : « Où vas-tu ? » et partit ; fin !',
    'Il dit~: «~Où vas-tu~?~» et partit~; fin~!',
  ],
  [
    'de',
    'Er sagte: »Ja« und ging. »Nein!« Sie: »Oh?«',
    'Er sagte: »Ja« und ging. »Nein!« Sie: »Oh?«',
  ],
  ['ru', '— Нет, — сказал он. - И -', '— Нет,~— сказал он.~- И~-'],
  ['pt', '— Não — disse ele —, ainda não.', '— Não~— disse ele~—|, ainda não.'],
  ['de', '„Noch nicht …“ Er ging ... und kam …', '„Noch nicht~…“ Er ging~... und kam~…'],
  ['en', 'Rain . . . and a .45 …or', 'Rain~.~.~. and a .45 …or'],
  ['en', 'Rain – and wind.', 'Rain~– and wind.'],
  ['es', '—Sí —dijo Ana—, y –tal vez– -no-.', '—Sí —|dijo Ana|—, y –|tal vez– -|no-.'],
  ['el', '—Ναι —είπε η Άννα—.', '—Ναι —|είπε η Άννα|—.'],
  [
    'en',
    'Rain—and wind--or hail, 1914–18, well-known',
    'Rain|—and wind-|-or hail, 1914–18, well-known',
  ],
  ['sv', 'Han sade: »Ja» och gick.', 'Han sade: »Ja» och gick.'],
  ['pl', 'W domu i w lesie, a z psem. „O nim?”', 'W~domu i~w~lesie, a~z~psem. „O~nim?”'],
  ['cs', 'Oba i se psem', 'Oba i~se psem'],
  ['ru', 'Я был в саду, а он — у реки.', 'Я~был в~саду, а~он~— у~реки.'],
  ['en-GB', 'I saw Dvořák with a dog, Anna’s z. B.', 'I saw Dvořák with a dog, Anna’s z. B.'],
  ['pt', 'O livro e a casa, i nonni, å se i går.', 'O livro e a casa, i nonni, å se i går.'],
])('in %s, no line parts %s', (language, typed, set) => {
  expect(shown(keepSignsWithWords(typed, language))).toBe(set)
})

test.each([
  ['Sí —', 'Ana', '|Ana'],
  ['Ana', '—, claro', '|—, claro'],
  ['rain—', 'and', 'and'],
])('behind %j, %j', (before, typed, set) => {
  expect(shown(keepSignsWithWords(typed, 'es', before))).toBe(set)
})

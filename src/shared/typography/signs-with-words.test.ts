import { expect, test } from 'vitest'
import { joinDashes, keepSignsWithWords, WORD_JOINER } from './signs-with-words'

test.each([
  ['Il dit : « Où vas-tu ? » et partit ; fin !', 'Il dit~: «~Où vas-tu~?~» et partit~; fin~!'],
  ['Er sagte: »Ja« und ging. »Nein!« Sie: »Oh?«', 'Er sagte: »Ja« und ging. »Nein!« Sie: »Oh?«'],
  ['— Нет, — сказал он. - И -', '— Нет,~— сказал он.~- И~-'],
  ['— Não — disse ele —, ainda não.', '— Não~— disse ele~—, ainda não.'],
  ['„Noch nicht …“ Er ging ... und kam …', '„Noch nicht~…“ Er ging~... und kam~…'],
  ['Rain . . . and a .45 …or', 'Rain~.~.~. and a .45 …or'],
  ['—Sí —dijo él—. Rain – and wind.', '—Sí —dijo él—. Rain~– and wind.'],
  ['Han sade: »Ja» och gick.', 'Han sade: »Ja» och gick.'],
  ['W domu i w lesie, a z psem. „O nim?”', 'W~domu i~w~lesie, a~z~psem. „O~nim?”'],
  ['Řekl to a šel.', 'Řekl to a~šel.'],
  ['Я был в саду, а он — у реки.', 'Я~был в~саду, а~он~— у~реки.'],
  ['I saw a dog, Anna’s z. B.', 'I saw a dog, Anna’s z. B.'],
  ['O livro e a casa, i nonni, å se i går.', 'O livro e a casa, i nonni, å se i går.'],
])('%s', (typed, set) => {
  expect(keepSignsWithWords(typed)).toBe(set.replaceAll('~', '\u00a0'))
})

test.each([
  ['', '—Sí —dijo Ana—, y –tal vez– -no-.', '—~Sí —~dijo Ana~—, y –~tal vez– -~no-.'],
  [
    '',
    'Rain—and wind--or hail, 1914–18, well-known',
    'Rain~—and wind-~-or hail, 1914–18, well-known',
  ],
  ['Sí —', 'Ana', '~Ana'],
  ['Ana', '—, claro', '~—, claro'],
  ['rain—', 'and', 'and'],
])('behind %j, %j', (before, typed, set) => {
  expect(joinDashes(typed, before)).toBe(set.replaceAll('~', WORD_JOINER))
})

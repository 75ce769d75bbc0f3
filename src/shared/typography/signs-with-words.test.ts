import { expect, test } from 'vitest'
import { keepSignsWithWords } from './signs-with-words'

test.each([
  ['Il dit : « Où vas-tu ? » et partit ; fin !', 'Il dit~: «~Où vas-tu~?~» et partit~; fin~!'],
  ['Er sagte: »Ja« und ging. »Nein!« Sie: »Oh?«', 'Er sagte: »Ja« und ging. »Nein!« Sie: »Oh?«'],
  ['— Нет, — сказал он. - И -', '— Нет,~— сказал он.~- И~-'],
  ['—Sí —dijo él—. Rain – and wind.', '—Sí —dijo él—. Rain~– and wind.'],
  ['Han sade: »Ja» och gick.', 'Han sade: »Ja» och gick.'],
])('%s', (typed, set) => {
  expect(keepSignsWithWords(typed)).toBe(set.replaceAll('~', '\u00a0'))
})

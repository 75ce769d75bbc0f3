import { expect, test } from 'vitest'
import { foldName } from './fold-name'

test.each([
  ['Élise', 'elise', 'E\u0301LISE'],
  ['Łucja', 'lucja', 'ŁUCJA'],
  ['İrem', 'irem', 'İREM'],
  ['Işık', 'ışık', 'IŞIK', 'isik'],
  ['Wassermann', 'Wasser\u00admann'],
  ['Großmann', 'GROSSMANN', 'GROẞMANN'],
  ['Οδυσσέας', 'ΟΔΥΣΣΕΑΣ'],
  ['Maison  d’Œuvre ', 'maison\u00a0d’oeuvre'],
  ["D'Artagnan", 'd’Artagnan'],
  ['„Nein“', '"Nein"'],
  ['Müller-Lüdenscheidt', 'Müller\u2011Lüdenscheidt'],
  ['アリス', 'ｱﾘｽ'],
  ['דָּוִד', 'דוד'],
  ['محمّد أحمد', 'محمد احمد', 'محـــمد احمد'],
])('%s is the same name as %s', (name, ...others) => {
  expect(others.map(foldName)).toEqual(others.map(() => foldName(name)))
})

test.each([
  ['か', 'が'],
  ['Mara', 'Maria'],
])('%s is another name than %s', (name, other) => {
  expect(foldName(name)).not.toBe(foldName(other))
})

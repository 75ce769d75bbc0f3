import { expect, it } from 'vitest'
import { doc, paragraph } from '../content/testing/documents'
import { languageOfText } from './text-language'

it.each([
  [
    'nl',
    'Het was laat. Hij keek naar de zee, maar het schip was er niet. Een meeuw riep, en hij wist dat zijn vader niet meer zou komen.',
  ],
  [
    'ru',
    'Он знал, что корабль не придёт. Она молчала. Это был тот самый берег, и он помнил, как его отец стоял здесь.',
  ],
  [
    'sk',
    'Bol večer. Keď prišla loď, ešte svietilo slnko. Čo chcela, to bolo len more, ako vždy. Otec bol doma a ona bola ticho.',
  ],
  [
    'nb',
    'Han sa at skipet som kom inn var hans. Hun sa ingenting, men så på havet som om det var et ansikt som hun kjente.',
  ],
  ['en-GB', 'He was late. The ship had gone, and she said that it would not be back before dawn.'],
])('takes a text in %s for what it is', (language, text) => {
  const spelling = language === 'nb' ? 'nb' : 'en-GB'
  expect(languageOfText(doc(paragraph(text)), spelling)).toBe(language)
})

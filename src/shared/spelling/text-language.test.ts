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
  ['zh', '钟声响了两次。他对 Captain Lin 说：船长不在家，水在桥下面。'],
  ['ja', '鐘が二度鳴った。船長は家にいなかった。'],
  ['ko', '종이 두 번 울렸다. 선장은 집에 없었다.'],
  ['el', 'Η καμπάνα χτύπησε δύο φορές. Ο καπετάνιος δεν ήταν στο σπίτι.'],
  ['en-GB', 'She wrote 船長不在家 on the wall, and nobody at the harbour could read it.'],
  ['en-GB', 'He was late. The ship had gone, and she said that it would not be back before dawn.'],
])('takes a text in %s for what it is', (language, text) => {
  const spelling = language === 'nb' ? 'nb' : 'en-GB'
  expect(languageOfText(doc(paragraph(text)), spelling)).toBe(language)
})

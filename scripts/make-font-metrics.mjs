// Writes the font data of `packages/word-layout` from free fonts. On Debian they come with:
//   apt-get install fonts-liberation2 fonts-crosextra-carlito fonts-crosextra-caladea fonts-wine fonts-stix
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { readMathFont } from './fonts/math-font.mjs'
import { readTextFonts } from './fonts/text-fonts.mjs'
import { projectFolder } from './lib/run.mjs'

const folder = join(projectFolder, 'packages/word-layout/src/fonts/generated')
const write = (name, data) => writeFileSync(join(folder, name), `${JSON.stringify(data)}\n`)

write('font-metrics.json', readTextFonts())
write('math-font.json', readMathFont('/usr/share/fonts/opentype/stix-word/STIXMath-Regular.otf'))

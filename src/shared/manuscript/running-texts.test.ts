import { expect, it } from 'vitest'
import { resolvePublicationLayout } from './publication-layout'
import type { ManuscriptEntry, ManuscriptSection } from './records'
import { printedSections } from './running-texts'

const entries = [
  { type: 'header', title: ' {title} ' },
  { type: 'footer', title: '{title}: {page} / {page}' },
] as ManuscriptEntry[]
const sections = [
  { showHeader: false, showFooter: false },
  { showHeader: true, showFooter: false },
  { showHeader: true, showFooter: true },
].map((runningVisibility, id) => ({ id, runningVisibility }) as ManuscriptSection)

const printed = (config = {}) =>
  printedSections({ entries, sections }, 'Five $& {page}', resolvePublicationLayout(config)).map(
    ({ header, footer }) => [header?.pieces.join('7'), footer?.pieces.join('7')],
  )

it('prints what a section shows, and nothing in a margin that is not there', () => {
  const [header, footer] = ['Five $& {page}', 'Five $& {page}: 7 / 7']
  expect(printed()).toEqual([
    [undefined, undefined],
    [header, undefined],
    [header, footer],
  ])
  expect(printed({ marginTopPx: 0 }).at(-1)).toEqual([undefined, footer])
})

/*
 * Checks where page breaks are inserted when parts of several sections are merged into one
 * document.
 */
import { paragraph } from '@shared/content/testing/documents'
import type { ManuscriptSection } from '@shared/manuscript/records'
import { expect, it } from 'vitest'
import type { PublicationEntry } from '../model/publication-entries'
import { withSectionPageBreaks } from './section-breaks'

const part = (sectionId: number, type: 'title' | 'separator' = 'title') => ({
  entry: { sectionId, type, pageBreak: true } as unknown as PublicationEntry,
  nodes: [paragraph()],
})
const sections = ['recto', 'next_page', 'continuous'].map(
  (startRule, index) => ({ id: index + 1, startRule }) as ManuscriptSection,
)

it('breaks the page once before each section that starts on a new one', () => {
  // Six parts give seven nodes, as one break is added before the first part of section 2. The
  // opening part, the continuous section 3 and the later return to section 1 get none.
  const parts = [part(1), part(2), part(2), part(3), part(3, 'separator'), part(1)]
  const { content } = withSectionPageBreaks({ parts, sections })
  expect(content?.map(({ attrs }) => attrs?.manuscriptSeparatorPageBreak === true)).toEqual([
    false,
    true,
    ...Array.from({ length: 5 }, () => false),
  ])
})

import type { ResolvedPublicationLayout } from './publication-layout'
import type { ManuscriptDetail, ManuscriptSection } from './records'

export type RunningText = {
  readonly textAlign: 'left' | 'center' | 'right'
  /** The page number stands between any two of them. */
  readonly pieces: readonly string[]
}

/** As it is printed: what a section switches off is not there. */
export type PrintedSection = Omit<ManuscriptSection, 'runningVisibility'> & {
  readonly header?: RunningText
  readonly footer?: RunningText
}

/** The sections with what runs above and below their pages, for all formats. */
export function printedSections(
  { sections, entries }: Pick<ManuscriptDetail, 'sections' | 'entries'>,
  title: string,
  { config, publicationLayout }: ResolvedPublicationLayout,
): PrintedSection[] {
  const read = (band: 'header' | 'footer', textAlign: RunningText['textAlign']) => {
    const template = entries.find(({ type }) => type === band)?.title.trim()
    if (!template || publicationLayout[band].rect.heightPx === 0) return undefined
    const pieces = template.split('{page}').map(piece => piece.replaceAll('{title}', () => title))
    return { textAlign, pieces }
  }
  const header = read('header', config.runningHeaderTextAlign)
  const footer = read('footer', config.runningFooterTextAlign)
  return sections.map(({ runningVisibility: { showHeader, showFooter }, ...section }) => ({
    ...section,
    header: showHeader ? header : undefined,
    footer: showFooter ? footer : undefined,
  }))
}

import { formatNameList } from '@pages/foundation/format/lists'
import { translate } from '@pages/foundation/texts/translate'
import { showExportNotice } from './export-notice'

type Losses = {
  /** How many could not be read, and the titles of the texts that lack them. */
  readonly pictures: number
  readonly titles?: readonly string[]
  /** Those that the program no longer has. */
  readonly fonts?: readonly string[]
  readonly hasPages?: boolean
}

const MAX_TITLES = 3

/** Tells the writer what an exported file lacks. */
export function reportLosses({ pictures, titles = [], fonts = [], hasPages }: Losses): void {
  if (pictures === 0 && fonts.length === 0) return
  const details = [
    titles.length > 0 && translate('manuscript.export.leftOutIn', { titles: shortList(titles) }),
    fonts.length > 0 &&
      translate('manuscript.export.missingFontHelp', { fonts: formatNameList(fonts) }),
    fonts.length > 0 && hasPages && translate('manuscript.export.otherPageBreaks'),
  ]
  showExportNotice(
    'warning',
    pictures > 0
      ? translate('manuscript.export.leftOut', { count: pictures })
      : translate('manuscript.export.missingFont'),
    details.filter(Boolean).join(' '),
  )
}

function shortList(titles: readonly string[]): string {
  const rest = titles.length - MAX_TITLES
  return formatNameList(
    rest > 0
      ? [...titles.slice(0, MAX_TITLES), translate('manuscript.export.moreTitles', { count: rest })]
      : titles,
  )
}

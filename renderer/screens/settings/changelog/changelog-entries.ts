/*
 * Turns changelog files into entries with an anchor, a title and a readable date, newest first.
 * Date and version are read from the file name.
 */
import { translate } from '@pages/foundation/texts/translate'
import { type ChangelogFile, parseDateFromFileName } from '@shared/updates/changelog'

export type ChangelogEntry = ChangelogFile &
  Readonly<{ anchor: string; date?: string; dateLabel: string }>

export function prepareChangelogEntries(
  files: readonly ChangelogFile[],
  locale = 'en',
): ChangelogEntry[] {
  // UTC matches the toISOString date below; a zone west of it would show the day before.
  const format = new Intl.DateTimeFormat(locale, { dateStyle: 'long', timeZone: 'UTC' })
  return files
    .map((file): ChangelogEntry => {
      const anchor = file.id.replace(/\.md$/i, '')
      // "2025-04-9-v0.7.8" gives "v0.7.8"; "undated" gives undefined, so it gets no date and sorts
      // last.
      const version = /^\d{4}-\d{2}-\d{1,2}-(.+)$/.exec(anchor)?.[1]
      const time = version ? parseDateFromFileName(anchor) : undefined
      if (time === undefined)
        return { ...file, anchor, dateLabel: translate('changelog.releaseNotes') }
      // A title equal to the anchor is just the file name, so the version replaces it.
      const title = file.title === anchor ? version! : file.title
      return {
        ...file,
        anchor,
        title,
        date: new Date(time).toISOString().slice(0, 10),
        dateLabel: format.format(time),
      }
    })
    .sort(
      (a, b) =>
        (b.date ?? '').localeCompare(a.date ?? '') ||
        b.title.localeCompare(a.title, 'en', { numeric: true }),
    )
}

/** A level-1 heading at the start is the title already. */
export const withoutTitle = (content: string) => content.replace(/^#[ \t].*(\r?\n|$)/, '')

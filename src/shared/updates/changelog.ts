export type ChangelogFile = Readonly<{ id: string; title: string; content: string }>

/** Takes the notes' texts by their paths, and lists them newest first. */
export function createChangelogEntries(files: Readonly<Record<string, string>>): ChangelogFile[] {
  const byName = new Map(
    Object.entries(files).map(([path, text]) => [path.split(/[/\\]/).at(-1)!, text]),
  )
  const dateOf = (name: string) => parseDateFromFileName(name) ?? Number.MIN_SAFE_INTEGER
  return [...byName]
    .filter(([name]) => /\.md$/i.test(name))
    .sort(([a], [b]) => dateOf(b) - dateOf(a) || b.localeCompare(a))
    .map(([id, content]) => ({ id, title: getChangelogTitle(id, content), content }))
}

/** Midnight UTC. The day may have one digit. */
export function parseDateFromFileName(name: string): number | undefined {
  const [, year, month, day] = /^(\d{4})-(\d{2})-(\d{1,2})/.exec(name) ?? []
  return year ? Date.UTC(Number(year), Number(month) - 1, Number(day)) : undefined
}

const getChangelogTitle = (name: string, text: string) =>
  /^[ \t]*# +(\S.*?)\s*$/m.exec(text)?.[1] ?? name.replace(/\.md$/i, '')

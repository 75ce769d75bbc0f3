import { createChangelogEntries } from '@shared/updates/changelog'

/** One file a version, compiled into the program. */
const entries = createChangelogEntries(
  import.meta.glob<string>('../../../packages/content/changelog/*.md', {
    query: '?raw',
    import: 'default',
    eager: true,
  }),
)

export const changelogIpcHandlers = {
  getChangelogEntries: () => entries,
}

import { APP_NAME, COMMUNITY_INVITE, WEBSITE } from '@content/product'
import type { PresenceContext, PresenceSharing } from '@shared/online/discord-presence'

/** Discord refuses a line outside these lengths, in UTF-16 code units. */
const MIN_LINE_LENGTH = 2
const MAX_LINE_LENGTH = 128
/** Shows as nothing, but is not trimmed away as white space. */
const PADDING = '\u2800'

/** The activity in the form that Discord's socket takes. */
export function buildDiscordPresenceActivity(
  sharing: PresenceSharing,
  context: PresenceContext | null,
  projectTotal: number | null,
  startedAt: number,
) {
  const projectName = sharing.shareProjectName && context?.projectName
  const parts = [
    sharing.sharePageName && context && cutLine(context.pageName),
    sharing.shareWordCount && context?.wordCount !== undefined && formatWords(context.wordCount),
    sharing.shareProjectWordCount &&
      projectTotal !== null &&
      `Project total: ${formatWords(projectTotal)}`,
  ].filter(Boolean)
  return {
    details: projectName ? cutLine(`Writing in ${projectName}`) : `Writing with ${APP_NAME}`,
    state: parts.length ? cutLine(parts.join(' · ')).padEnd(MIN_LINE_LENGTH, PADDING) : undefined,
    timestamps: { start: startedAt },
    assets: { large_image: 'larkspine', large_text: APP_NAME },
    buttons: [
      {
        label: `Visit ${APP_NAME}`,
        url: `${WEBSITE}?utm_source=discord&utm_medium=rich_presence&utm_campaign=app`,
      },
      ...(COMMUNITY_INVITE ? [{ label: 'Join the Discord', url: COMMUNITY_INVITE }] : []),
    ],
  }
}

/** Drops a surrogate pair that the cut would split. */
const cutLine = (text: string) =>
  text
    .trim()
    .slice(0, MAX_LINE_LENGTH)
    .replace(/[\ud800-\udbff]$/, '')

const formatWords = (count: number) => `${Math.max(0, Math.floor(count)).toLocaleString()} words`

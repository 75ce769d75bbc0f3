/*
 * Shows the writing statistics of a profile: the total words on top, a link to the public page
 * once a username is connected, and a list of further counts and streaks. The numbers come in one
 * `stats` object that may still be missing, and they are turned into text before they reach
 * `MetricRow`. The link reads the username from the online status itself and needs the owner only
 * for its small avatar.
 */
import { worldPageUrl } from '@content/product'
import ArrowUpRight01Icon from '@hugeicons/core-free-icons/ArrowUpRight01Icon'
import Award01Icon from '@hugeicons/core-free-icons/Award01Icon'
import Book02Icon from '@hugeicons/core-free-icons/Book02Icon'
import Calendar03Icon from '@hugeicons/core-free-icons/Calendar03Icon'
import File01Icon from '@hugeicons/core-free-icons/File01Icon'
import FireIcon from '@hugeicons/core-free-icons/FireIcon'
import Idea01Icon from '@hugeicons/core-free-icons/Idea01Icon'
import type { IconSvgElement } from '@hugeicons/react'
import { openExternalLink } from '@pages/foundation/data/links/external-links'
import { useOnlineStatus } from '@pages/foundation/data/online/online-account'
import type {
  WorkspaceProfile,
  WorkspaceProfileStats,
} from '@pages/foundation/data/workspace/workspace-profile'
import { formatCount } from '@pages/foundation/format/numbers'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Link } from '@pages/foundation/kit/link'
import { useTranslation } from '@pages/foundation/texts/translate'
import { storedFrame } from './photo/avatar-frame'
import { ProfileAvatarImage } from './photo/profile-avatar-image'

/**
 * `ProfileMetrics` uses neither field itself and passes both on to `ProfileWorldLink`.
 */
type Owner = { readonly name: string; readonly profile: WorkspaceProfile | undefined }

export function ProfileMetrics({
  stats,
  ...owner
}: Owner & { stats: WorkspaceProfileStats | undefined }) {
  const { t } = useTranslation()
  // a number that is not known yet, or could not be read, is no zero
  const count = (value?: number) => (value === undefined ? '–' : formatCount(value))
  // The translated text carries the unit, so the number is passed in as `count` and not formatted
  // first. A streak of 0 is a real value and goes through the translation; only undefined gives
  // the dash.
  const days = (value?: number) =>
    value === undefined ? '–' : t('profile.metrics.days', { count: value })
  // The page stays in place while `stats` is missing: each row is rendered with a dash, and the
  // numbers replace the dashes later. The current streak stands out only while there is one, as
  // `!!` makes both 0 and a missing value false; a streak of 3 is highlighted.
  return (
    <div className="grid grid-cols-1 gap-2">
      <p
        data-testid="profile-total-words"
        className="flex items-baseline justify-between gap-2 rounded-md bg-muted px-3 py-2"
      >
        <span className="font-serif text-xl tabular-nums">{count(stats?.totalWords)}</span>
        <span className="text-muted-foreground">{t('profile.metrics.totalWords')}</span>
      </p>
      <ProfileWorldLink {...owner} />
      <dl className="px-3">
        <MetricRow
          icon={Book02Icon}
          label={t('common.shared.projects')}
          value={count(stats?.totalProjects)}
        />
        <MetricRow icon={Idea01Icon} label={t('common.concepts')} value={count(stats?.concepts)} />
        <MetricRow icon={File01Icon} label={t('common.segments')} value={count(stats?.segments)} />
        <MetricRow
          icon={Calendar03Icon}
          label={t('common.shared.activeWritingDays')}
          value={count(stats?.activeDays)}
        />
        <MetricRow
          icon={Award01Icon}
          label={t('profile.metrics.longestStreak')}
          value={days(stats?.longestStreak)}
        />
        <MetricRow
          icon={FireIcon}
          label={t('profile.metrics.currentStreak')}
          value={days(stats?.currentStreak)}
          emphasized={!!stats?.currentStreak}
        />
      </dl>
    </div>
  )
}

type MetricRowProps = {
  readonly icon: IconSvgElement
  readonly label: string
  /**
   * Already formatted, the dash included; the row prints it as it is.
   */
  readonly value: string
  readonly emphasized?: boolean
}

/**
 * The emphasis colour is set on the whole row and inherited. The label has to drop its muted class
 * for that, since a colour of its own would win over the inherited one. HTML allows a `div` inside
 * a `dl` to group a `dt` with its `dd`, which keeps the list valid.
 */
const MetricRow = ({ icon, label, value, emphasized }: MetricRowProps) => (
  <div
    className={`flex h-7 items-center justify-between gap-2 ${emphasized ? 'text-primary-text' : ''}`}
  >
    <dt className={`flex min-w-0 items-center gap-2 ${emphasized ? '' : 'text-muted-foreground'}`}>
      <LineIcon icon={icon} className="flex-none" />
      <span className="truncate">{label}</span>
    </dt>
    <dd className={`flex-none tabular-nums ${emphasized ? 'font-semibold' : ''}`}>{value}</dd>
  </div>
)

function ProfileWorldLink({ name, profile }: Owner) {
  const { t } = useTranslation()
  // Missing while the status loads as well as without a connection. Both render nothing, because
  // the page's address is built from the username.
  const username = useOnlineStatus().data?.connection?.username
  if (!username) return null
  // The address goes to `openExternalLink` on a click instead of standing in an `href`. The avatar
  // reuses the stored frame unchanged: its position and size are percentages of the box, so the
  // crop chosen in the much larger editor holds at this size too.
  return (
    <Link
      data-testid="profile-world-link"
      className="flex h-9 items-center gap-2 rounded-md px-3 hover:bg-(--wash)"
      onClick={() => openExternalLink(worldPageUrl(username))}
    >
      <ProfileAvatarImage
        name={name}
        imageUrl={profile?.avatarImage?.url}
        frame={storedFrame(profile)}
        className="size-5 text-2xs"
      />
      <span className="min-w-0 flex-1 truncate font-semibold">@{username}</span>
      <span className="flex flex-none items-center gap-1 text-muted-foreground">
        {t('profile.world.label')}
        <LineIcon icon={ArrowUpRight01Icon} size={14} />
      </span>
    </Link>
  )
}

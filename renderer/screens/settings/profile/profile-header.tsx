/*
 * Lays out the top of the profile: photo, name, online username, description, visibility and month
 * of joining. The name is stored in the setup record, while the description and the visibility go
 * to the workspace profile. Both text fields and the visibility button stay disabled until their
 * data has arrived. The visibility also depends on the online status, since a connected page can
 * differ from the local profile.
 */
import ViewIcon from '@hugeicons/core-free-icons/ViewIcon'
import ViewOffSlashIcon from '@hugeicons/core-free-icons/ViewOffSlashIcon'
import { useOnlineStatus } from '@pages/foundation/data/online/online-account'
import { useUpdateSetupName } from '@pages/foundation/data/workspace/setup-record'
import {
  useUpdateWorkspaceProfile,
  type WorkspaceProfile,
} from '@pages/foundation/data/workspace/workspace-profile'
import { formatDay } from '@pages/foundation/format/dates'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Badge } from '@pages/foundation/kit/badge'
import { Button } from '@pages/foundation/kit/button'
import { readName, useStoredField } from '@pages/foundation/kit/fields/use-stored-field'
import { Glyph } from '@pages/foundation/kit/glyph'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { leaveName } from '@pages/workspace/names/inline-edit-input'
import { toLocalDateKey } from '@shared/stats/date-key'
import { OnlineUsernameControl } from './online/online-username-control'
import { ProfileAvatarControl } from './photo/profile-avatar-control'

const MAX_DESCRIPTION_LENGTH = 300
/**
 * The negative margin cancels the padding, so the text lines up with its neighbours while the
 * hover background still reaches a little beyond it.
 */
const BARE_FIELD = 'field-sizing-content -mx-1 rounded-sm px-1 hover:bg-(--wash)'

type WithProfile = { readonly profile: WorkspaceProfile | undefined }
/** Undefined while it loads. */
type WithName = { readonly name: string | undefined }

export function ProfileHeader({ name, profile }: WithName & WithProfile) {
  const { t } = useTranslation()
  return (
    <header className="-mt-16 grid grid-cols-1 gap-2">
      <ProfileAvatarControl name={name ?? ''} profile={profile} />
      <div className="flex items-center gap-2">
        <ProfileNameField name={name} />
        <OnlineUsernameControl />
      </div>
      <ProfileDescriptionField profile={profile} />
      <div className="flex flex-wrap items-center gap-2">
        <ProfileVisibilityToggle profile={profile} />
        {profile && (
          <Badge render={<time dateTime={profile.joinedAt.toISOString()} />}>
            <Glyph name="check" size={12} />
            {t('profile.joined', {
              date: formatDay(toLocalDateKey(profile.joinedAt), 'monthOfYear'),
            })}
          </Badge>
        )}
      </div>
    </header>
  )
}

function ProfileNameField({ name }: WithName) {
  const { t } = useTranslation()
  const rename = useUpdateSetupName()
  // A name that is still loading appears as empty text. The input is disabled for just that case,
  // so the blank cannot be edited and stored over the real name.
  const field = useStoredField({
    value: name ?? '',
    // When `readName` yields nothing, the toast explains why and `void` makes the result
    // undefined, so no name is returned.
    read: text => readName(text) ?? void toast.error(t('profile.errors.nameRequired')),
    store: typed => attempt(() => rename.mutateAsync(typed), t('profile.errors.updateFailed')),
    leave: leaveName,
  })
  return (
    <input
      {...field}
      data-testid="profile-name-input"
      aria-label={t('profile.displayName.label')}
      title={name}
      disabled={name === undefined}
      className={`${BARE_FIELD} min-w-8 truncate font-serif text-xl font-medium`}
    />
  )
}

function ProfileDescriptionField({ profile }: WithProfile) {
  const { t } = useTranslation()
  const update = useUpdateWorkspaceProfile()
  const field = useStoredField({
    value: profile?.description ?? '',
    // Trimming is all that happens here. An empty text passes, so a description can be cleared,
    // whereas a name is required.
    read: text => text.trim(),
    // A rejected update is turned into the result false, so the rejection does not go unhandled.
    store: description => update.mutateAsync({ description }).catch(() => false),
    leave: leaveName,
    hasLines: true,
  })
  return (
    <textarea
      {...field}
      data-testid="profile-description-input"
      aria-label={t('common.description')}
      placeholder={t('profile.description.placeholder')}
      maxLength={MAX_DESCRIPTION_LENGTH}
      disabled={!profile}
      className={`${BARE_FIELD} resize-none text-base placeholder:text-muted-foreground`}
    />
  )
}

function ProfileVisibilityToggle({ profile }: WithProfile) {
  const { t } = useTranslation()
  const update = useUpdateWorkspaceProfile()
  const status = useOnlineStatus().data
  const isConnected = Boolean(status?.connection)
  // The page may show the profile of another workspace, or a newer one than a restored backup has.
  const pageIsPublic = isConnected ? status?.isPagePublic : null
  // Takes the first value that is known: the online page's when connected, then the stored
  // profile's, then public. `??` skips only null and undefined, so a false is kept: a private page
  // with a public profile shows as private.
  const isPublic = pageIsPublic ?? profile?.isPublic ?? true
  const state = isPublic ? 'public' : 'private'
  // After a press on another computer, or in another workspace, the two may differ.
  const sent = pageIsPublic === profile?.isPublic ? state : 'kept'
  // The order decides. Without a connection the hint is 'offline' and the comparison above does
  // not matter; an unsent profile comes next. Only then does `sent` count: a private page beside a
  // public profile gives 'kept', and two equal values give the state itself.
  const hint = isConnected ? (status?.profileUnsent ? 'unsent' : sent) : 'offline'
  // A press asks for the opposite of the state shown, not of the stored one, so with a private
  // page and a public profile it sends true. `focusableWhenDisabled` keeps the keyboard focus on
  // the button while its own update has it disabled. The line of text beside it appears only when
  // connected, and an unsent profile takes precedence there too.
  return (
    <>
      <Button
        variant="secondary"
        size="xs"
        data-testid="profile-visibility-toggle"
        data-public={isPublic}
        aria-description={t('profile.visibility.label')}
        tooltip={t(`profile.visibility.${hint}Hint`)}
        disabled={!profile || update.isPending}
        focusableWhenDisabled
        onClick={() => update.mutate({ isPublic: !isPublic })}
      >
        <LineIcon icon={isPublic ? ViewIcon : ViewOffSlashIcon} size={14} />
        {t(`profile.visibility.${state}`)}
      </Button>
      {isConnected && (status?.profileUnsent || isPublic) && (
        <span role="status" className="order-last text-xs text-muted-foreground">
          {t(`profile.visibility.${status?.profileUnsent ? 'unsent' : 'newDescription'}`)}
        </span>
      )}
    </>
  )
}

/*
 * Renders what is going on right now and, while sync is on, the state of every place a change
 * passes through. The connectivity object from the hook comes in as a prop, so the lines and the
 * device list describe the same moment as the rest of the panel. Small helper functions turn the
 * sync status into translation keys by testing conditions in order of priority, and one row
 * component draws this computer, the folder and the other computers alike.
 */
import CloudIcon from '@hugeicons/core-free-icons/CloudIcon'
import ComputerIcon from '@hugeicons/core-free-icons/ComputerIcon'
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import { HugeiconsIcon, type IconSvgElement } from '@hugeicons/react'
import { useBackupCopySettings } from '@pages/foundation/data/backups/backup-copies'
import { syncProblem } from '@pages/foundation/data/sync/sync-status'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { SyncDevice, SyncStatus } from '@shared/sync/sync-status'
import { type ReactNode, useId } from 'react'
import type { Connectivity } from './use-connectivity'

export function ConnectivityDetails({ connectivity }: { connectivity: Connectivity }) {
  const { t } = useTranslation()
  const { sync, state, activity, isPublishing, hasNetwork } = connectivity
  // Sources that have nothing to say yield an empty string, false or undefined, and the filter
  // drops all three. With no running request and publishing as the only work, just the publishing
  // line is left.
  const lines = [
    activity,
    sync?.pull.adopting && t('footer.sync.adopting'),
    isPublishing && t('footer.sync.publishing'),
  ].filter(line => typeof line === 'string' && line !== '')
  // An empty list is replaced by one "not in use" line, so the first section has a body even when
  // nothing runs.
  return (
    <>
      <Section title={t('footer.sync.rightNow')}>
        {(lines.length > 0 ? lines : [t('footer.online.notInUse')]).map(line => (
          <p key={String(line)}>{line}</p>
        ))}
      </Section>
      {sync && <SyncDeviceList sync={sync} isPublishing={isPublishing} hasNetwork={hasNetwork} />}
      {/* While idle, the header says so already. */}
      {!sync && state !== 'idle' && (
        <p className="text-muted-foreground">{t('footer.sync.offTitle')}</p>
      )}
    </>
  )
}

function Section({ title, children }: { title: string; children: ReactNode }) {
  // The generated id ties the section to its heading, so several sections can be on the page
  // without their labels colliding.
  const id = useId()
  return (
    <section aria-labelledby={id} className="grid grid-cols-1 gap-1">
      <h3 id={id} className="text-xs text-muted-foreground">
        {title}
      </h3>
      {children}
    </section>
  )
}

interface SyncDeviceListProps {
  sync: SyncStatus
  isPublishing: boolean
  hasNetwork: boolean
}

/** The path of a change: this computer, the shared folder, the other computers. */
function SyncDeviceList({ sync, isPublishing, hasNetwork }: SyncDeviceListProps) {
  const { t } = useTranslation()
  // Undefined until the settings have loaded, and the row then looks like a plain folder: folder
  // icon, general name, "reads folder" status.
  const provider = useBackupCopySettings().data?.cloudProvider
  // An unavailable folder outranks the two statuses worked out below, whatever the network or the
  // provider.
  const isUnreachable = syncProblem(sync) === 'folder-unavailable'
  const cloudStatus = hasNetwork ? 'footer.sync.path.syncs' : 'footer.sync.path.offline'
  // The network matters only with a cloud provider. A plain folder keeps its "reads folder" status
  // even when this computer is offline.
  const folderStatus = provider ? cloudStatus : 'footer.sync.path.readsFolder'
  // The provider 'other' still gets the cloud icon and the cloud status, but it has no name of its
  // own to show, so the general folder name stands in.
  const isNamed = provider && provider !== 'other'
  return (
    <Section title={t('footer.sync.path.label')}>
      <ol className="grid grid-cols-1 gap-2">
        <DeviceStatusRow
          icon={ComputerIcon}
          name={t('footer.sync.thisComputer')}
          status={t(ownStatusKey(sync, isPublishing))}
        />
        <DeviceStatusRow
          icon={provider ? CloudIcon : Folder01Icon}
          name={t(
            isNamed ? `cloudSyncFolder.providers.${provider}` : 'footer.sync.path.syncFolder',
          )}
          status={t(isUnreachable ? 'footer.sync.path.unreachable' : folderStatus)}
        />
        {sync.pull.devices.map(device => (
          <DeviceStatusRow
            key={device.name}
            icon={ComputerIcon}
            name={device.name}
            status={t(`footer.sync.device.${deviceStatusOf(device, sync)}`)}
            note={!device.retired && device.openSince !== null && t('footer.sync.alsoOpen')}
          />
        ))}
      </ol>
    </Section>
  )
}

/**
 * The first match wins: publishing now, then a problem, then waiting changes. Only when none of
 * these holds does `hasSynced` choose between "saved" and "nothing synced", so "saved" can't
 * appear beside a publishing problem.
 */
function ownStatusKey({ publish, hasSynced }: SyncStatus, isPublishing: boolean) {
  if (isPublishing) return 'footer.sync.publishing'
  if (publish.problem) return `footer.sync.problem.${publish.problem}` as const
  if (publish.changesWaiting) return 'footer.sync.changesWaiting'
  return hasSynced ? 'footer.sync.saved' : 'footer.sync.nothingSynced'
}

/**
 * Gives the last part of a `footer.sync.device.` key, so each result needs a text under that
 * prefix. Example: a device with `hasYourLatest` true is still 'behind' while `changesWaiting` is
 * set, because changes that have not left this computer can't have reached another one.
 */
function deviceStatusOf(
  { name, retired, hasYourLatest }: SyncDevice,
  { pull, publish }: SyncStatus,
) {
  // Devices are matched by name, which also serves as the row's key. This test comes before
  // `retired`, so a retired device whose changes are waiting is still shown as having changes.
  if (pull.waiting?.device === name) return 'hasChanges'
  if (retired) return 'retired'
  return hasYourLatest && !publish.changesWaiting ? 'hasLatest' : 'behind'
}

interface DeviceStatusRowProps {
  icon: IconSvgElement
  name: string
  status: string
  /**
   * False or an empty text leaves the note out, which lets callers pass a condition joined with
   * `&&`.
   */
  note?: string | false
}

const DeviceStatusRow = ({ icon, name, status, note }: DeviceStatusRowProps) => (
  <li className="flex gap-2">
    <HugeiconsIcon
      icon={icon}
      size={16}
      strokeWidth={1.5}
      className="h-[1lh] flex-none"
      aria-hidden="true"
    />
    <div className="min-w-0 flex-1">
      <div className="flex items-baseline gap-2">
        <span title={name} className="flex-1 truncate">
          {name}
        </span>
        {note && <span className="flex-none text-xs text-muted-foreground">{note}</span>}
      </div>
      <p className="text-xs text-muted-foreground">{status}</p>
    </div>
  </li>
)

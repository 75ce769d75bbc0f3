/*
 * Puts the state of syncing into a translated title and detail. A state chosen beforehand picks
 * the branch, and the status supplies the device names, dates and problems that fill the text. A
 * state whose data is absent falls through to the idle texts, which tell how far the other devices
 * have come. The texts on a chosen version and on a side's changes are also used outside the
 * footer, when two versions have diverged.
 */
import { attentionTitleKey, syncProblem } from '@pages/foundation/data/sync/sync-status'
import { formatDateTime } from '@pages/foundation/format/dates'
import { formatNameList } from '@pages/foundation/format/lists'
import type { Translate } from '@pages/foundation/texts/text-keys'
import type { SideChanges } from '@shared/sync/snapshot-records'
import type { ChosenVersion, InstalledRestore, SyncStatus } from '@shared/sync/sync-status'
import type { SyncState } from './connectivity-state'

export type StateText = { readonly title: string; readonly detail: string }

export function describeSyncState(
  t: Translate,
  state: SyncState | null,
  status: SyncStatus,
): StateText {
  const { waiting, installedRestore, adopting } = status.pull
  const problem = syncProblem(status)
  if (state === 'sync-attention') {
    return { title: t(attentionTitleKey(status)), detail: describeSyncAttention(t, status) }
  }
  // A chosen version also arrives as "sync-ready", so it has to be tested before the general ready
  // text, which would otherwise hide that a choice was made.
  if (state === 'sync-ready' && waiting?.chosen) return describeChosenVersion(t, waiting.chosen)
  if (state === 'sync-ready' && waiting) {
    const values = { device: waiting.device, date: formatDateTime(waiting.createdAt) }
    return { title: t('footer.sync.readyTitle'), detail: t('footer.sync.readyDetail', values) }
  }
  if (state === 'sync-restored' && installedRestore) {
    // Without a restore date, the installed version came from a choice between two versions. The
    // detail makes the same split, so title and detail agree.
    const isChoice = installedRestore.restoredFrom === null
    const title = isChoice ? 'installedChoiceTitle' : 'installedRestoreTitle'
    const detail = describeInstalledRestore(t, installedRestore)
    return { title: t(`footer.sync.${title}`), detail }
  }
  if (state === 'syncing') {
    // One state covers two directions: taking in another version, or publishing this one.
    const detail = t(adopting ? 'footer.sync.adopting' : 'footer.sync.publishing')
    return { title: t('footer.sync.syncing'), detail }
  }
  if (state === 'sync-unavailable' && problem) {
    const detail = t(`footer.sync.unavailableDetail.${problem}`)
    return { title: t(`footer.sync.problem.${problem}`), detail }
  }
  // Reached with a null state, and also when, say, "sync-ready" comes with nothing waiting.
  return describeSyncIdle(t, status)
}

/**
 * The first cause that applies is the one told: a waiting version, then a copied workspace, then
 * several workspaces, and the general problem last. With no problem either, "no-folder" completes
 * the text key.
 */
function describeSyncAttention(t: Translate, status: SyncStatus): string {
  const { waiting, workspaces } = status.pull
  if (waiting?.reason === 'diverged') {
    // A missing summary gives the ordinary diverged text.
    const isUnrelated = waiting.summary?.reason === 'no-common-ancestor'
    const { device } = waiting
    return t(isUnrelated ? 'footer.sync.divergedUnrelated' : 'footer.sync.diverged', { device })
  }
  if (waiting?.reason === 'needs-update')
    return t('footer.sync.needsUpdate', { device: waiting.device })
  if (status.workspaceCopy) return t('footer.sync.workspaceCopy')
  if (workspaces.length > 1) return t('footer.sync.chooseWorkspace')
  return t(`footer.sync.problem.${syncProblem(status) ?? 'no-folder'}`)
}

function describeSyncIdle(t: Translate, status: SyncStatus): StateText {
  // Unpublished changes are told first, even on a computer that has not synced yet.
  if (status.publish.changesWaiting) {
    return { title: t('footer.sync.changesWaiting'), detail: t('footer.sync.changesWaitingDetail') }
  }
  if (!status.hasSynced) {
    return { title: t('footer.sync.nothingSynced'), detail: t('footer.sync.nothingSyncedDetail') }
  }
  const { areBehind, ...values } = namedDevices(status)
  if (areBehind)
    return { title: t('footer.sync.saved'), detail: t('footer.sync.savedDetail', values) }
  // Nobody is behind here, so count is the number of devices in use, and 0 means that this
  // computer is alone.
  const detail = values.count > 0 ? 'inUseUpToDateDetail' : 'aloneDetail'
  return { title: t('footer.sync.upToDate'), detail: t(`footer.sync.${detail}`, values) }
}

/** The computers still in use that lack this one's latest changes; if none does, all that are in use. */
export function namedDevices({ pull }: SyncStatus) {
  // Retired devices drop out before the comparison, so an old computer can't keep the status at
  // "behind". With A up to date, B retired and C lacking the latest, the result names C with a
  // count of 1; once C catches up, it names A and C with a count of 2.
  const inUse = pull.devices.filter(({ retired }) => !retired)
  const behind = inUse.filter(({ hasYourLatest }) => !hasYourLatest)
  const named = behind.length > 0 ? behind : inUse
  return {
    areBehind: behind.length > 0,
    count: named.length,
    devices: formatNameList(named.map(({ name }) => name)),
  }
}

export const describeInstalledRestore = (
  t: Translate,
  { device, restoredFrom }: InstalledRestore,
) =>
  restoredFrom === null
    ? t('footer.sync.installedChoiceDetail', { device })
    : t('footer.sync.installedRestoreDetail', { device, date: formatDateTime(restoredFrom) })

/** For the computer whose version gives way, before it does. */
export function describeChosenVersion(t: Translate, chosen: ChosenVersion): StateText {
  const { device, restoredFrom, putsAside } = chosen
  // A restored version is told by its date and returns early, so what it puts aside is not listed.
  if (restoredFrom !== null) {
    const values = { device, date: formatDateTime(restoredFrom) }
    return {
      title: t('footer.sync.chosenRestoreTitle'),
      detail: t('footer.sync.chosenRestoreDetail', values),
    }
  }
  const title = t('footer.sync.installedChoiceTitle')
  const detail = t('footer.sync.chosenDetail', { device })
  const changes = describeSideChanges(t, putsAside)
  // An empty list of changes leaves the detail as it is, instead of filling the longer text with a
  // blank.
  return { title, detail: changes ? t('footer.sync.chosenLacks', { detail, changes }) : detail }
}

/** One line on what a computer did since two last agreed; empty when nothing is known. */
export function describeSideChanges(t: Translate, side: SideChanges | null | undefined): string {
  if (!side) return ''
  const describe = (key: 'created' | 'edited' | 'deleted') => {
    const { names, count } = side[key]
    // The names may be fewer than the count: with a count of 5 and three names, the text lists the
    // three and says 2 more.
    const more = count - names.length
    const listed = formatNameList(names, 'narrow')
    const values = {
      names: more > 0 ? t('footer.sync.choose.more', { names: listed, more }) : listed,
    }
    return count > 0 && t(`footer.sync.choose.${key}`, values)
  }
  const other = side.hasStructuredChanges && t('footer.sync.choose.otherChanges')
  // Kinds with a count of 0 yield false and are filtered out, so 2 created, 0 edited and 1 deleted
  // give two parts with one dot between them.
  const parts = [describe('created'), describe('edited'), describe('deleted'), other]
  return parts.filter(Boolean).join(' · ')
}

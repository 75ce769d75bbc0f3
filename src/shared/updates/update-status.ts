export type AvailableUpdate = Readonly<{
  version: string
  releaseDate: string
  releaseNotes?: string
  size?: number
  /** An earlier run of the program has downloaded it. */
  isDownloaded?: boolean
}>

export type DownloadProgress = Readonly<{
  bytesPerSecond: number
  percent: number
  transferred: number
  total: number
}>

export type UpdateStatus = Readonly<{
  isChecking: boolean
  isDownloading: boolean
  isDownloaded: boolean
  updateAvailable: AvailableUpdate | null
  downloadProgress: DownloadProgress | null
  /** Why nobody knows whether there is an update: the last check failed. */
  checkFailure: string | null
  currentVersion: string
  /** The newer version that did not start, so that this one came back. */
  failedVersion: string | null
  isStoreManaged: boolean
  /** False for a checkout, which is updated by its version control, and for who may not install updates. */
  hasFeed: boolean
}>

export type UpdaterEventPayloads = Readonly<{
  'update-checking': undefined
  'update-not-available': undefined
  'update-available': AvailableUpdate
  'update-download-starting': undefined
  'update-download-progress': DownloadProgress
  'update-downloaded': Pick<AvailableUpdate, 'version' | 'releaseNotes'>
  'update-error': Readonly<{
    message: string
    originalError?: string
    isSignatureError?: boolean
    isCheck?: boolean
  }>
}>

export type UpdaterEventKind = keyof UpdaterEventPayloads

export const updaterChannel = (kind: UpdaterEventKind) => `updater:${kind}`

/** What each event changes in the status. The main process and the page's cache both follow this table. */
export const statusAfterEvent: {
  readonly [Kind in UpdaterEventKind]: (
    payload: UpdaterEventPayloads[Kind],
  ) => Partial<UpdateStatus>
} = {
  'update-checking': () => ({ isChecking: true, checkFailure: null }),
  'update-not-available': () => ({ isChecking: false }),
  'update-available': updateAvailable => ({
    isChecking: false,
    isDownloaded: updateAvailable.isDownloaded === true,
    updateAvailable,
  }),
  'update-download-starting': () => ({ isDownloading: true }),
  'update-download-progress': downloadProgress => ({ downloadProgress }),
  'update-downloaded': () => ({ isDownloading: false, isDownloaded: true }),
  'update-error': ({ message, isCheck }) =>
    isCheck
      ? { isChecking: false, checkFailure: message }
      : { isDownloading: false, downloadProgress: null },
}

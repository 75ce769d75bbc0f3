export type NoticeAction = { readonly label: string; readonly onSelect: () => void }

/** Something that needs the writer, and can wait until they look. */
export type WorkspaceNotice = {
  /** Names the cause: a dismissed notice comes back when its cause changes. */
  readonly id: string
  readonly tone: 'error' | 'warning'
  readonly title: string
  readonly description: string
  readonly actions: readonly NoticeAction[]
  readonly dismissible: boolean
  readonly onDismiss?: () => void
}

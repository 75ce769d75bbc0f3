export type NoticeAction = { readonly label: string; readonly onSelect: () => void }

/** Something that needs the writer's attention, but not at once. */
export type WorkspaceNotice = {
  /** Identifies the cause: a dismissed notice is shown again when its cause changes. */
  readonly id: string
  readonly tone: 'error' | 'warning'
  readonly title: string
  readonly description: string
  readonly actions: readonly NoticeAction[]
  readonly dismissible: boolean
  readonly onDismiss?: () => void
}

import type { EditorMenuProps } from '../host/editor-props'

type Props = Omit<EditorMenuProps, 'projectId' | 'currentEntity'> & {
  readonly showInsertActions?: boolean
  readonly showTurnInto?: boolean
  readonly onColorMenuOpenChange?: (isOpen: boolean) => void
}

/** The row of formatting controls, in the fixed toolbar and in the menu over a selection. */
export function FormattingToolbar(_props: Props) {
  return null
}

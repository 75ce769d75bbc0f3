import type { EditorMenuProps } from '../host/editor-props'

type Props = EditorMenuProps & {
  /** False where a fixed toolbar already offers what the menu over a selection would. */
  readonly showFormattingToolbar: boolean
}

/** All that floats over a text while it is written. Mounted once for each editor that can be edited. */
export function EditorMenus(_props: Props) {
  return null
}

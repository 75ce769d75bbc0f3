import type { Editor } from '@tiptap/core'

type Props = {
  readonly editor: Editor
  readonly open: boolean
  /** Each new number puts the caret into the search field again. */
  readonly focusTrigger: number
  readonly onOpenChange: (isOpen: boolean) => void
  readonly container?: HTMLElement | null
  readonly replaceEnabled?: boolean
}

/** Find and replace, above the text. */
export function SearchToolbar(_props: Props) {
  return null
}

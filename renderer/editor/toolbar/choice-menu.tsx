import type { IconSvgElement } from '@hugeicons/react'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
} from '@pages/foundation/kit/dropdown-menu'
import type { Editor } from '@tiptap/core'
import { BELOW_TOOLBAR } from './toolbar-popover'

export type Choice<Value> = {
  readonly value: Value
  readonly label: string
  readonly icon?: IconSvgElement
}

type ChoiceMenuContentProps<Value> = {
  readonly editor: Editor
  readonly choices: readonly Choice<Value>[]
  readonly current: Value | null
  readonly onChoose: (value: Value) => void
}

/** What a toolbar's menu offers when one of a few things holds. Choosing leads back to the text. */
export const ChoiceMenuContent = <Value extends string | number>({
  editor,
  choices,
  current,
  onChoose,
}: ChoiceMenuContentProps<Value>) => (
  <DropdownMenuContent sideOffset={BELOW_TOOLBAR} finalFocus={() => editor.view.dom}>
    <DropdownMenuRadioGroup value={current}>
      {choices.map(({ value, label, icon }) => (
        <DropdownMenuRadioItem
          key={value}
          value={value}
          closeOnClick
          onClick={() => onChoose(value)}
        >
          {icon && <LineIcon icon={icon} />}
          {label}
        </DropdownMenuRadioItem>
      ))}
    </DropdownMenuRadioGroup>
  </DropdownMenuContent>
)

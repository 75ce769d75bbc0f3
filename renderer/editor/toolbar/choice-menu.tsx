import type { IconSvgElement } from '@hugeicons/react'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
} from '@pages/foundation/kit/menus/dropdown-menu'
import type { Editor } from '@tiptap/core'
import type { ComponentProps } from 'react'
import { BELOW_TOOLBAR } from './toolbar-popover'

type ContentProps = ComponentProps<typeof DropdownMenuContent> & { readonly editor: Editor }

/** A menu of a toolbar. When it closes, the text has the focus. */
export const ToolbarMenuContent = ({ editor, ...props }: ContentProps) => (
  <DropdownMenuContent sideOffset={BELOW_TOOLBAR} {...props} />
)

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

/** The content of a toolbar menu with one choice of several. */
export const ChoiceMenuContent = <Value extends string | number>({
  editor,
  choices,
  current,
  onChoose,
}: ChoiceMenuContentProps<Value>) => (
  <ToolbarMenuContent editor={editor}>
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
  </ToolbarMenuContent>
)

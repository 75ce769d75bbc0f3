import PencilEdit02Icon from '@hugeicons/core-free-icons/PencilEdit02Icon'
import {
  type KeyboardEvent,
  type ReactNode,
  type SyntheticEvent,
  use,
  useEffect,
  useId,
  useRef,
  useState,
} from 'react'
import { LineIcon } from '../../icons/line-icon'
import { useClosingField } from '../../saves/use-closing-field'
import { Input } from '../fields/input'
import {
  CloseMenu,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from './dropdown-menu'

type RenameSubmenuProps = {
  readonly icon?: ReactNode
  readonly currentName: string
  readonly label: string
  readonly placeholder: string
  readonly maxLength?: number
  /** Returns why a name is refused, or null. */
  readonly checkName?: (name: string) => string | null
  /** False, or a failure, keeps the entry open with what was typed. */
  readonly onRename: (name: string) => unknown
}

/** The entry of a menu in which a thing is renamed. */
export function RenameSubmenu({
  icon = <LineIcon icon={PencilEdit02Icon} />,
  label,
  ...field
}: RenameSubmenuProps) {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <DropdownMenuSub open={isOpen} onOpenChange={setIsOpen}>
      <DropdownMenuSubTrigger aria-haspopup="dialog" openOnHover={false}>
        {icon}
        {label}
      </DropdownMenuSubTrigger>
      <DropdownMenuSubContent hasField data-writing className="w-60 p-1">
        <NameField {...field} onClose={() => setIsOpen(false)} />
      </DropdownMenuSubContent>
    </DropdownMenuSub>
  )
}

type NameFieldProps = Omit<RenameSubmenuProps, 'icon' | 'label'> & {
  readonly onClose: () => void
}

/** Keeps keys and clicks in the field from the menu, which uses letters for its type-ahead. */
const keepFromMenu = (event: SyntheticEvent) => event.stopPropagation()

function NameField({
  currentName,
  placeholder,
  maxLength,
  checkName,
  onRename,
  onClose,
}: NameFieldProps) {
  const [typed, setTyped] = useState(currentName)
  const problemId = useId()
  const field = useRef<HTMLInputElement>(null)
  const closeMenu = use(CloseMenu)
  const name = typed.trim()
  const isChanged = name !== '' && name !== currentName
  const rename = async () => {
    const refusal = checkName?.(name)
    if (refusal) throw new Error(refusal)
    return onRename(name)
  }
  const { save, close, problem } = useClosingField({
    store: () => (isChanged ? rename() : undefined),
    onClose,
    words: name,
  })
  const finish = () => (isChanged ? void save() : close())
  useEffect(() => {
    // A click outside saves the name, as in any other field.
    const onPress = ({ target }: Event) => target !== field.current && finish()
    window.addEventListener('pointerdown', onPress, true)
    return () => window.removeEventListener('pointerdown', onPress, true)
  })
  const onKeyDown = (event: KeyboardEvent) => {
    event.stopPropagation()
    if (event.nativeEvent.isComposing) return
    if (event.key === 'Enter') {
      // the text below may have the focus at once
      event.preventDefault()
      finish()
      // an open menu would take the next words for a new name
      if (!isChanged) closeMenu()
    }
    if (event.key === 'Escape') close()
  }
  return (
    <>
      <Input
        ref={field}
        autoFocus
        value={typed}
        maxLength={maxLength}
        placeholder={placeholder}
        aria-label={placeholder}
        aria-invalid={problem ? true : undefined}
        aria-describedby={problem ? problemId : undefined}
        onValueChange={setTyped}
        onKeyDown={onKeyDown}
        onClick={keepFromMenu}
        onFocus={event => event.currentTarget.select()}
      />
      {problem && (
        <p id={problemId} role="alert" className="px-1 pt-1 text-xs text-destructive">
          {problem}
        </p>
      )}
    </>
  )
}

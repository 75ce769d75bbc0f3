import PencilEdit02Icon from '@hugeicons/core-free-icons/PencilEdit02Icon'
import {
  type KeyboardEvent,
  type ReactNode,
  type SyntheticEvent,
  useEffect,
  useId,
  useRef,
  useState,
} from 'react'
import { LineIcon } from '../../icons/line-icon'
import { useSaveOnLeave } from '../../saves/use-save-on-close'
import { Input } from '../fields/input'
import { toast } from '../popups/toast'
import { DropdownMenuSub, DropdownMenuSubContent, DropdownMenuSubTrigger } from './dropdown-menu'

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

type NameFieldProps = Omit<RenameSubmenuProps, 'icon' | 'label'> & { readonly onClose: () => void }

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
  const [isChecked, setIsChecked] = useState(false)
  const [isSaving, setIsSaving] = useState(false)
  const problemId = useId()
  const field = useRef<HTMLInputElement>(null)
  const saving = useRef<Promise<boolean>>(undefined)
  const isDropped = useRef(false)
  const name = typed.trim()
  const isChanged = name !== '' && name !== currentName
  const problem = isChecked ? checkName?.(name) : null

  const store = async () => {
    setIsSaving(true)
    const isRenamed = await Promise.resolve(onRename(name)).then(
      answer => answer !== false,
      () => false,
    )
    setIsSaving(false)
    if (isRenamed) onClose()
    else saving.current = undefined
    return isRenamed
  }
  const save = () => {
    setIsChecked(true)
    if (checkName?.(name)) return
    if (!isChanged) return onClose()
    saving.current ??= store()
    return saving.current
  }
  // Tab, a shortcut and closing the window also close the menu.
  useSaveOnLeave(() => {
    if (!isChanged || isDropped.current) return undefined
    const refusal = checkName?.(name)
    // the message in the menu is gone, so show a notice
    return refusal ? void toast.error(refusal, { description: name }) : save()
  })
  useEffect(() => {
    // A click outside saves the name, as in any other field.
    const onPress = ({ target }: Event) => target !== field.current && save()
    window.addEventListener('pointerdown', onPress, true)
    return () => window.removeEventListener('pointerdown', onPress, true)
  })
  const onKeyDown = (event: KeyboardEvent) => {
    event.stopPropagation()
    if (event.nativeEvent.isComposing) return
    if (event.key === 'Enter') save()
    if (event.key !== 'Escape') return
    isDropped.current = true
    onClose()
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
        readOnly={isSaving}
        onValueChange={setTyped}
        onKeyDown={onKeyDown}
        onClick={keepFromMenu}
        onFocus={event => {
          event.stopPropagation()
          event.currentTarget.select()
        }}
      />
      {problem && (
        <p id={problemId} role="alert" className="px-1 pt-1 text-xs text-destructive">
          {problem}
        </p>
      )}
    </>
  )
}

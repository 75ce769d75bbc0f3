/*
 * Edits a book's name in a form with one field, which closes only when the name is stored or
 * nothing has changed. A changed name is registered as unsaved words until it is stored or given
 * up.
 */
import { Input } from '@pages/foundation/kit/fields/input'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useUnsavedWords } from '@pages/workspace/typing/use-unsaved-words'
import { type SyntheticEvent, useState } from 'react'

type Props = {
  readonly name: string
  /** Resolves to whether the name is stored; until then the form stays open with what was typed. */
  readonly onRename: (name: string) => Promise<boolean>
  readonly onDone: () => void
}

export function RenameBookForm({ name, onRename, onDone }: Props) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState(name)
  const next = typed.trim()
  // For the name "Tide", both " Tide " and a blank field count as unchanged: submitting then
  // closes the form without calling `onRename`.
  const isChanged = next !== '' && next !== name
  const drop = useUnsavedWords(isChanged ? next : '')
  const submit = async (event: SyntheticEvent) => {
    event.preventDefault()
    if (isChanged && !(await onRename(next))) return
    // Must come before `onDone`: a form that goes away with its words still registered raises a
    // warning.
    drop()
    onDone()
  }
  return (
    <form onSubmit={submit}>
      <Input
        aria-label={t('overview.renameBook')}
        placeholder={t('common.name')}
        value={typed}
        onValueChange={setTyped}
        onFocus={event => event.currentTarget.select()}
        // the popover closes with it
        onKeyDown={event => event.key === 'Escape' && drop()}
      />
    </form>
  )
}

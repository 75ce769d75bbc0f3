import { Input } from '@pages/foundation/kit/input'
import { useTranslation } from '@pages/foundation/texts/translate'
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
  const submit = async (event: SyntheticEvent) => {
    event.preventDefault()
    const next = typed.trim()
    const isDone = !next || next === name || (await onRename(next))
    if (isDone) onDone()
  }
  return (
    <form onSubmit={submit}>
      <Input
        aria-label={t('overview.renameBook')}
        placeholder={t('common.name')}
        value={typed}
        onValueChange={setTyped}
        onFocus={event => event.currentTarget.select()}
      />
    </form>
  )
}

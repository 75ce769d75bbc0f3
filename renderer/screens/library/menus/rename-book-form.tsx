import { Input } from '@pages/foundation/kit/input'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type SyntheticEvent, useState } from 'react'

type Props = {
  readonly name: string
  readonly onRename: (name: string) => void
  readonly onDone: () => void
}

export function RenameBookForm({ name, onRename, onDone }: Props) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState(name)
  const submit = (event: SyntheticEvent) => {
    event.preventDefault()
    const next = typed.trim()
    if (next && next !== name) onRename(next)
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
      />
    </form>
  )
}

import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { Input } from '@pages/foundation/kit/input'
import { useTranslation } from '@pages/foundation/texts/translate'
import { collapseWhitespace } from '@shared/content/collapse-whitespace'
import { messageOf } from '@shared/utils/message-of'
import { type FormEvent, useState } from 'react'

type Props = {
  /** Empty for a new alias. */
  readonly name: string
  readonly onSave: (name: string) => Promise<unknown>
  readonly onClose: () => void
}

/** Where an alias is typed. It closes once the name is stored, and keeps it when that fails. */
export function AliasField({ name, onSave, onClose }: Props) {
  const { t } = useTranslation()
  const [text, setText] = useState(name)
  const [isSaving, setIsSaving] = useState(false)
  const [problem, setProblem] = useState<string>()
  const submit = async (event: FormEvent) => {
    event.preventDefault()
    const typed = collapseWhitespace(text)
    if (!typed || isSaving) return
    if (typed === name) return onClose()
    setIsSaving(true)
    await onSave(typed).then(onClose, error => setProblem(messageOf(error)))
    setIsSaving(false)
  }
  const placeholder = t('concept.aliases.typeAliasPlaceholder')
  return (
    <form
      className="grid w-full grid-cols-[minmax(0,1fr)_auto_auto] items-center gap-0.5"
      onSubmit={submit}
    >
      <Input
        autoFocus
        className="h-7"
        aria-label={placeholder}
        aria-invalid={problem !== undefined}
        placeholder={placeholder}
        value={text}
        onValueChange={setText}
        onFocus={event => event.target.select()}
        onKeyDown={event => {
          if (event.key !== 'Escape') return
          event.preventDefault()
          onClose()
        }}
      />
      <Button
        type="submit"
        variant="ghost"
        size="iconXs"
        aria-label={t('concept.aliases.saveAliasAriaLabel')}
      >
        <Glyph name="check" />
      </Button>
      <Button
        variant="ghost"
        size="iconXs"
        aria-label={t('concept.aliases.cancelEditAriaLabel')}
        onClick={onClose}
      >
        <Glyph name="cross" size={12} />
      </Button>
      {problem && (
        <p role="alert" className="col-span-full text-xs text-destructive">
          {problem}
        </p>
      )}
    </form>
  )
}

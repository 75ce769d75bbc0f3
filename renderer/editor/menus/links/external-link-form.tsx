import { Button } from '@pages/foundation/kit/button'
import { Input, Textarea } from '@pages/foundation/kit/fields/input'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useUnsavedWords } from '@pages/workspace/typing/use-unsaved-words'
import { type FormEvent, type KeyboardEvent, type MouseEvent, useState } from 'react'

export type ExternalLinkValues = {
  readonly title: string
  readonly url: string
  readonly note: string
}

type ExternalLinkFormProps = {
  readonly initial?: Partial<ExternalLinkValues>
  readonly isSaving: boolean
  /** `onStored` is called once the values are stored: the form may be unmounted before it renders again. */
  readonly onSubmit: (values: ExternalLinkValues, onStored: () => void) => void
  readonly onCancel: () => void
}

/** The name, the address and the writer's note of a link to the web. */
export function ExternalLinkForm({ initial, isSaving, onSubmit, onCancel }: ExternalLinkFormProps) {
  const { t } = useTranslation()
  // the link's stored values may load after the form has opened
  const [typed, setTyped] = useState<Partial<ExternalLinkValues>>({})
  const values = { title: '', url: '', note: '', ...initial, ...typed }
  const field = (name: keyof ExternalLinkValues, placeholder: string) => ({
    value: values[name],
    placeholder,
    'aria-label': placeholder,
    onChange: (event: { readonly target: { readonly value: string } }) =>
      setTyped({ ...typed, [name]: event.target.value }),
  })
  const drop = useUnsavedWords(isSaving ? '' : Object.values(typed).join(' '))
  const cancel = () => {
    drop()
    onCancel()
  }
  const lacksAddressOnly = Boolean(initial?.title) && !initial?.url
  const submit = (event: FormEvent) => {
    event.preventDefault()
    event.stopPropagation()
    if (!isSaving) onSubmit(values, drop)
  }
  return (
    <form
      className="grid gap-2"
      onSubmit={submit}
      onKeyDown={keepKeysUnlessEscape(cancel)}
      onMouseDown={keepPress}
    >
      <Input
        autoFocus={!lacksAddressOnly}
        onFocus={event => event.target.select()}
        {...field('title', t('common.shared.linkTitle'))}
      />
      <Input
        autoFocus={lacksAddressOnly}
        spellCheck={false}
        {...field('url', t('common.shared.httpsExampleComOrDoi'))}
      />
      <Textarea
        rows={2}
        className="resize-none"
        {...field('note', t('common.shared.optionalResearchNote'))}
      />
      <Button type="submit" size="sm" focusableWhenDisabled disabled={isSaving}>
        {t('common.save')}
      </Button>
    </form>
  )
}

const keepPress = (event: MouseEvent) => event.stopPropagation()

/** Keeps keys in the field from the editor. Escape calls `onEscape`. */
export const keepKeysUnlessEscape = (onEscape: () => void) => (event: KeyboardEvent) => {
  event.stopPropagation()
  if (event.key !== 'Escape') return
  event.preventDefault()
  onEscape()
}

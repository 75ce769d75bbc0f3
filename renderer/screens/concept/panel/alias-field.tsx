/*
 * Shows a small form for one name, used both for a new alias and for renaming one. The text lives
 * in local state, and its tidied form is what gets compared, stored and handed to useClosingField.
 * Enter saves through typeMeanwhile, while Escape and the cross close without storing. A refused
 * save leaves the form open with the problem below it, and the focus returns to the input, where
 * the text is selected.
 */
import { Button } from '@pages/foundation/kit/button'
import { Input } from '@pages/foundation/kit/fields/input'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useClosingField } from '@pages/foundation/saves/use-closing-field'
import { useTranslation } from '@pages/foundation/texts/translate'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { collapseWhitespace } from '@shared/content/collapse-whitespace'
import { entityPath } from '@shared/content/entity-path'
import { type FormEvent, useId, useState } from 'react'

type Props = {
  readonly conceptId: number
  /** Empty for a new alias. */
  readonly name: string
  /**
   * Has to reject when the name is refused: that is how the field learns of a problem to show.
   */
  readonly onSave: (name: string) => Promise<unknown>
  readonly onClose: () => void
}

/** Where an alias is typed. It closes once the name is stored; when its page closes first, that stores it. */
export function AliasField({ conceptId, name, onSave, onClose }: Props) {
  const { t } = useTranslation()
  const [text, setText] = useState(name)
  const problemId = useId()
  // Worked out afresh on each render, so "Old  Ben " counts as "Old Ben" in every comparison
  // below, while the input keeps the spaces as they were typed.
  const typed = collapseWhitespace(text)
  const { save, close, problem } = useClosingField({
    // Nothing is sent for an empty or unchanged name, so closing the page on an untouched field
    // stores nothing.
    store: () => (typed && typed !== name ? onSave(typed) : undefined),
    onClose,
    words: typed,
  })
  const submit = (event: FormEvent) => {
    event.preventDefault()
    // An untouched name just closes the field, and so does an empty new alias, since both sides
    // are then "". An existing alias that has been emptied matches neither branch: the field stays
    // open and nothing is stored.
    if (typed === name) close()
    else if (typed) void typeMeanwhile(save, { into: { path: entityPath('concept', conceptId) } })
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
        aria-describedby={problem && problemId}
        placeholder={placeholder}
        value={text}
        onValueChange={setText}
        onFocus={event => event.target.select()}
        onKeyDown={event => {
          // Other keys keep their usual effect, Enter among them, which submits the form.
          if (event.key !== 'Escape') return
          event.preventDefault()
          close()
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
        onClick={close}
      >
        <Glyph name="cross" size={12} />
      </Button>
      {problem && (
        <p id={problemId} role="alert" className="col-span-full text-xs text-destructive">
          {problem}
        </p>
      )}
    </form>
  )
}

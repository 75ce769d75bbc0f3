/*
 * Renders the one-field form that serves both the email step and the code step of signing in. The
 * typed text lives in local state and leaves through `onSubmit`. The request, its error and the
 * change of step belong to the parent, which hands them back as `pending`, `errorId` and `step`.
 */
import { Button } from '@pages/foundation/kit/button'
import { Field, FieldLabel } from '@pages/foundation/kit/fields/field'
import { Input } from '@pages/foundation/kit/fields/input'
import { DialogFooter } from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'

type OnlineCredentialFormProps = {
  readonly step: 'email' | 'code'
  readonly pending: boolean
  /** The element that shows an error, while there is one. */
  readonly errorId: string | undefined
  readonly onSubmit: (value: string) => void
  readonly onSecondary: () => void
}

export function OnlineCredentialForm(props: OnlineCredentialFormProps) {
  const { step, pending, errorId, onSubmit, onSecondary } = props
  const { t } = useTranslation()
  // Nothing here clears the text when `step` changes. The parent has to remount the form, as it
  // does with a key, or the email would still stand in the code field.
  const [value, setValue] = useState('')
  const isEmail = step === 'email'
  return (
    <form
      onSubmit={event => {
        // Without this the browser would submit the form itself and reload the page.
        event.preventDefault()
        // A submit that arrives while a request is running is dropped.
        if (!pending) onSubmit(value)
      }}
    >
      <Field invalid={!!errorId}>
        <FieldLabel>{t(`online.profile.${step}Label`)}</FieldLabel>
        <Input
          name="credential"
          required
          autoFocus
          inputMode={isEmail ? 'email' : 'numeric'}
          autoComplete={isEmail ? 'email' : 'one-time-code'}
          placeholder={isEmail ? t('online.profile.emailPlaceholder') : undefined}
          readOnly={pending}
          aria-describedby={errorId}
          value={value}
          onChange={event => setValue(event.target.value)}
        />
      </Field>
      <DialogFooter>
        <Button type="button" variant="ghost" disabled={pending} onClick={onSecondary}>
          {t(`online.profile.${isEmail ? 'reserve' : 'changeEmail'}`)}
        </Button>
        <Button type="submit" disabled={pending}>
          {t(`online.profile.${isEmail ? 'sendCode' : 'submitCode'}`)}
        </Button>
      </DialogFooter>
    </form>
  )
}

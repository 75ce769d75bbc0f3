/*
 * Walks the user through connecting an account: an optional reserve step, then the email, then the
 * code. Each account action resolves to an error code or to undefined, and `follow` turns that
 * into a message on the same step or a move forward. `goTo` changes the step in both directions,
 * and a verified code ends the flow through `onConnected`.
 */
import { useOnlineAccount } from '@pages/foundation/data/online/online-account'
import { Button } from '@pages/foundation/kit/button'
import {
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { OnlineErrorCode } from '@shared/online/online-status'
import { useId, useState } from 'react'
import { OnlineCredentialForm } from './online-credential-form'

export type SignInStep = 'reserve' | 'email' | 'code'

type OnlineSignInPanelProps = { readonly firstStep: SignInStep; readonly onConnected: () => void }

export function OnlineSignInPanel({ firstStep, onConnected }: OnlineSignInPanelProps) {
  const { t } = useTranslation()
  const errorId = useId()
  const account = useOnlineAccount()
  // `firstStep` counts on mount only; a later change of the prop does not move the panel.
  const [step, setStep] = useState(firstStep)
  const [error, setError] = useState<OnlineErrorCode>()

  const goTo = (next: SignInStep) => {
    // An error belongs to the step that raised it, so it must not follow the user to the next one.
    setError(undefined)
    setStep(next)
  }
  const follow = async (action: Promise<OnlineErrorCode | undefined>, onSuccess: () => void) => {
    const code = await action
    // A cancelled action shows no message, yet it is no success either: `code` is still set, so
    // the check below keeps the user on the same step.
    setError(code === 'cancelled' ? undefined : code)
    if (!code) onSuccess()
  }
  // The form is not rendered on the 'reserve' step, so whatever is not 'email' here is the code.
  const submit = (value: string) =>
    step === 'email'
      ? follow(account.requestCode(value), () => goTo('code'))
      : follow(account.verifyCode(value), onConnected)

  return (
    <div aria-busy={account.pending}>
      <DialogHeader>
        <DialogTitle>
          {t(`online.profile.${step === 'reserve' ? 'reserve' : 'connect'}`)}
        </DialogTitle>
        <DialogDescription>{t(`online.profile.steps.${step}`)}</DialogDescription>
      </DialogHeader>
      {step === 'reserve' ? (
        <DialogFooter>
          <Button
            disabled={account.pending}
            onClick={() => follow(account.reserve(), () => goTo('email'))}
          >
            {t('online.profile.openWebsite')}
          </Button>
        </DialogFooter>
      ) : (
        <OnlineCredentialForm
          key={step}
          step={step}
          pending={account.pending}
          errorId={error && errorId}
          onSubmit={submit}
          onSecondary={() => goTo(step === 'email' ? 'reserve' : 'email')}
        />
      )}
      {error && (
        <p id={errorId} role="alert" className="mt-3 text-destructive">
          {t(`online.errors.${error}`)}
        </p>
      )}
    </div>
  )
}

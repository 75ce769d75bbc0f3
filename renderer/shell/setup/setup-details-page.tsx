/*
 * Collects the workspace and author names. Both values live in the entry; this page holds only
 * whether the name error may be shown. That flag and the name check together decide the display:
 * the error hides while the name is edited, appears when the field loses focus, and on submit
 * keeps the user here with the focus back in the field.
 */
import { Button } from '@pages/foundation/kit/button'
import { Field, FieldDescription, FieldError, FieldLabel } from '@pages/foundation/kit/fields/field'
import { Input } from '@pages/foundation/kit/fields/input'
import { useTranslation } from '@pages/foundation/texts/translate'
import { getWorkspaceNameError } from '@shared/storage/workspace-name'
import { type SubmitEvent, useRef, useState } from 'react'
import type { WorkspaceEntry } from './use-workspace-entry'

interface SetupDetailsPageProps {
  entry: WorkspaceEntry
  onBack: () => void
  onContinue: () => void
}

export function SetupDetailsPage({ entry, onBack, onContinue }: SetupDetailsPageProps) {
  const { t } = useTranslation()
  const nameField = useRef<HTMLInputElement>(null)
  const [isNameTyped, setNameTyped] = useState(false)
  // Trimming serves the checks here; the entry keeps the text as typed. A name of two spaces
  // becomes empty, so it raises no name error but still counts as incomplete.
  const workspaceName = entry.workspaceName.trim()
  const nameError = workspaceName ? getWorkspaceNameError(workspaceName) : null
  const isNameRefused = isNameTyped && nameError !== null
  // The name error is left out, so Continue stays enabled for a complete but refused name and a
  // press can reveal why.
  const isComplete = Boolean(workspaceName && entry.authorName.trim())
  const submit = (event: SubmitEvent) => {
    event.preventDefault()
    if (!isComplete) return
    if (!nameError) return onContinue()
    // Enter in the name field submits without a blur, so the error has to be switched on here.
    setNameTyped(true)
    nameField.current?.focus()
  }
  return (
    <form className="contents" onSubmit={submit}>
      <h1 className="setup-title mt-5">{t('setup.details.title')}</h1>
      <p className="mt-2 text-center text-base text-muted-foreground">
        {t('setup.details.subtitle')}
      </p>
      <Field className="mt-8" invalid={isNameRefused}>
        <FieldLabel>{t('common.workspaceName')}</FieldLabel>
        <Input
          ref={nameField}
          id="project-name"
          required
          autoFocus
          placeholder={t('setup.details.workspaceNamePlaceholder')}
          value={entry.workspaceName}
          onValueChange={name => {
            // Hides the error during typing; it would otherwise judge a half-finished name at
            // every letter.
            setNameTyped(false)
            entry.setWorkspaceName(name)
          }}
          onBlur={() => setNameTyped(true)}
        />
        <FieldDescription className="text-pretty">
          {t('setup.details.workspaceNameHint')}
        </FieldDescription>
        <FieldError match={isNameRefused} role="alert" className="text-pretty">
          {nameError}
        </FieldError>
      </Field>
      <Field className="mt-6">
        <FieldLabel>{t('setup.details.authorName')}</FieldLabel>
        <Input
          id="author-name"
          required
          placeholder={t('common.shared.yourName')}
          value={entry.authorName}
          onValueChange={entry.setAuthorName}
        />
        <FieldDescription className="text-pretty">
          {t('setup.details.authorNameHint')}
        </FieldDescription>
      </Field>
      <div className="setup-buttons">
        <Button variant="ghost" size="lg" onClick={onBack}>
          {t('common.back')}
        </Button>
        <Button type="submit" size="lg" disabled={!isComplete} className="flex-1">
          {t('common.continue')}
        </Button>
      </div>
    </form>
  )
}

import { Button } from '@pages/foundation/kit/button'
import { Field, FieldDescription, FieldLabel } from '@pages/foundation/kit/field'
import { Input } from '@pages/foundation/kit/input'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { WorkspaceEntry } from './use-workspace-entry'

interface SetupDetailsPageProps {
  entry: WorkspaceEntry
  onBack: () => void
  onContinue: () => void
}

export function SetupDetailsPage({ entry, onBack, onContinue }: SetupDetailsPageProps) {
  const { t } = useTranslation()
  const isComplete = Boolean(entry.workspaceName.trim() && entry.authorName.trim())
  return (
    <form
      className="contents"
      onSubmit={event => {
        event.preventDefault()
        if (isComplete) onContinue()
      }}
    >
      <h1 className="setup-title mt-5">{t('setup.details.title')}</h1>
      <p className="mt-2 text-center text-base text-muted-foreground">
        {t('setup.details.subtitle')}
      </p>
      <Field className="mt-8">
        <FieldLabel>{t('common.workspaceName')}</FieldLabel>
        <Input
          id="project-name"
          required
          autoFocus
          placeholder={t('setup.details.workspaceNamePlaceholder')}
          value={entry.workspaceName}
          onValueChange={entry.setWorkspaceName}
        />
        <FieldDescription className="text-pretty">
          {t('setup.details.workspaceNameHint')}
        </FieldDescription>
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

import '@pages/foundation/data/window-api'
import { queryKeys } from '@pages/foundation/data/query-keys'
import { Button } from '@pages/foundation/kit/button'
import { Field, FieldLabel } from '@pages/foundation/kit/field'
import { Input } from '@pages/foundation/kit/input'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { showPage } from './show-page'

async function chooseFolder(): Promise<string | null> {
  const { canceled, filePaths } = await window.api.openSetupDialog()
  return canceled ? null : (filePaths[0] ?? null)
}

function SetupPage() {
  const { t } = useTranslation()
  const [workspaceName, setWorkspaceName] = useState('')
  const [authorName, setAuthorName] = useState('')
  const recovery = useQuery({
    queryKey: queryKeys.startupRecoveryMessage(),
    queryFn: () => window.api.getStartupRecoveryMessage(),
  })
  const create = useMutation({
    mutationFn: async () => {
      const folder = await chooseFolder()
      if (folder) await window.api.completeSetup(folder, workspaceName, authorName)
    },
  })
  const restore = useMutation({
    mutationFn: async () => {
      const folder = await chooseFolder()
      if (folder) await window.api.restoreFromExistingFolder(folder)
    },
  })
  const isBusy = create.isPending || restore.isPending
  const error = create.error ?? restore.error

  return (
    <main className="grid h-full place-content-center bg-background text-foreground">
      <form
        className="grid w-80 gap-4"
        onSubmit={event => {
          event.preventDefault()
          restore.reset()
          create.mutate()
        }}
      >
        {recovery.data && <p role="status">{t(recovery.data)}</p>}
        <Field>
          <FieldLabel>{t('common.workspaceName')}</FieldLabel>
          <Input required value={workspaceName} onValueChange={setWorkspaceName} />
        </Field>
        <Field>
          <FieldLabel>{t('setup.details.authorName')}</FieldLabel>
          <Input required value={authorName} onValueChange={setAuthorName} />
        </Field>
        {error && <p role="alert">{error.message}</p>}
        <Button type="submit" disabled={isBusy}>
          {t('setup.storage.createWorkspace')}
        </Button>
        <Button
          variant="ghost"
          disabled={isBusy}
          onClick={() => {
            create.reset()
            restore.mutate()
          }}
        >
          {t('setup.welcome.restore')}
        </Button>
      </form>
    </main>
  )
}

showPage(<SetupPage />)

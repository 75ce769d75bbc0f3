import { useUpdateProject } from '@pages/foundation/data/projects/projects'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ComponentProps } from 'react'
import { InlineEditInput } from './inline-edit-input'

type ProjectNameEditorProps = Omit<ComponentProps<typeof InlineEditInput>, 'value' | 'onSave'> & {
  readonly project: { readonly id: number; readonly name: string }
}

/** A project's name, edited in its place. */
export function ProjectNameEditor({ project: { id, name }, ...props }: ProjectNameEditorProps) {
  const { t } = useTranslation()
  const { mutateAsync: update } = useUpdateProject()
  const rename = (name: string) =>
    attempt(() => update({ id, name }), t('dashboard.goal.saveFailed'))
  return <InlineEditInput {...props} key={id} value={name} title={name} onSave={rename} />
}

import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { ColorPickerButton } from '@pages/foundation/kit/color/color-picker-button'
import { Input } from '@pages/foundation/kit/fields/input'
import { MultiCombobox } from '@pages/foundation/kit/fields/multi-combobox'
import {
  Dialog,
  DialogContent,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { DEFAULT_LABEL_COLOR } from '@shared/labels/label-record'
import { LABEL_SCOPES, normalizeLabelScopes } from '@shared/labels/label-scopes'
import { type FormEvent, useId, useState } from 'react'
import { scopeIcons } from '../scope-icons'
import type { ScopedTag } from '../tag'

export type TagDraft = Omit<ScopedTag, 'id'>

type TagDialogProps = {
  readonly mode: 'create' | 'edit'
  readonly initial: TagDraft
  readonly isSaving: boolean
  readonly errorMessage?: string
  readonly onDraftChange: () => void
  readonly onSubmit: (draft: TagDraft) => void
  readonly onClose: () => void
}

export function TagDialog({ mode, initial, isSaving, errorMessage, ...on }: TagDialogProps) {
  const { t } = useTranslation()
  const [draft, setDraft] = useState(initial)
  const name = draft.name.trim()
  const problemId = useId()

  const change = (fields: Partial<TagDraft>) => {
    setDraft({ ...draft, ...fields })
    on.onDraftChange()
  }
  const submit = (event: FormEvent) => {
    event.preventDefault()
    if (name) on.onSubmit({ name, color: draft.color, scopes: draft.scopes })
  }
  return (
    <Dialog open isSaving={isSaving} disablePointerDismissal={false} onOpenChange={on.onClose}>
      <DialogContent className="max-w-sm">
        <DialogHeader>
          <DialogTitle>{t(mode === 'edit' ? 'tags.editTag' : 'tags.createNewTag')}</DialogTitle>
        </DialogHeader>
        <form className="grid gap-3" onSubmit={submit}>
          <Input
            data-typed={mode === 'create' || undefined}
            value={draft.name}
            placeholder={t('tags.enterTagName')}
            aria-label={t('tags.enterTagName')}
            aria-invalid={errorMessage !== undefined}
            aria-describedby={errorMessage && problemId}
            onChange={event => change({ name: event.target.value })}
          />
          {errorMessage && (
            <p id={problemId} role="alert" className="text-xs text-destructive">
              {errorMessage}
            </p>
          )}
          <div className="flex items-center justify-between font-semibold">
            {t('common.shared.color')}
            <ColorPickerButton
              compact
              ariaLabel={t('common.shared.color')}
              value={draft.color}
              defaultColor={DEFAULT_LABEL_COLOR}
              onChange={color => change({ color })}
            />
          </div>
          <div className="grid gap-1.5">
            <span className="font-semibold">{t('common.shared.scope')}</span>
            <MultiCombobox
              multiple
              aria-label={t('common.shared.scope')}
              placeholder={t('tags.selectScopes')}
              options={LABEL_SCOPES.map(scope => ({
                value: scope,
                label: t(`tags.scopes.${scope}`),
                icon: <LineIcon icon={scopeIcons[scope]} size={14} />,
              }))}
              exclusiveValues={['unscoped']}
              values={draft.scopes}
              onValuesChange={scopes => change({ scopes: normalizeLabelScopes(scopes) })}
            />
          </div>
          <DialogFooter className="mt-2">
            <Button variant="outline" onClick={on.onClose}>
              {t('common.cancel')}
            </Button>
            <Button type="submit" disabled={!name}>
              {t(mode === 'edit' ? 'common.shared.saveChanges' : 'tags.createTag')}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}

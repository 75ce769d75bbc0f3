/*
 * Shows a modal form for the name, icon, color and description of a concept type or a relationship
 * type, and hands the result to its caller. The form edits its own copy of the four texts. The
 * submit button and the optional remedy button both end in `finish`, which sends that copy with
 * the name trimmed. Success closes the dialog; a rejection becomes the message under the name
 * field, and the remedy shows only beside such a message.
 */
import { IconPickerPopover } from '@pages/foundation/icons/icon-picker-popover'
import { Button } from '@pages/foundation/kit/button'
import { ColorPickerButton } from '@pages/foundation/kit/color/color-picker-button'
import { Field, FieldLabel } from '@pages/foundation/kit/fields/field'
import { Input, Textarea } from '@pages/foundation/kit/fields/input'
import {
  Dialog,
  DialogContent,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { messageOf } from '@shared/utils/message-of'
import { type FormEvent, type ReactNode, useId, useState } from 'react'

export type TypeLooks = Readonly<Record<'name' | 'description' | 'icon' | 'color', string>>

/**
 * The same four fields as a record holds them, where each may also be null.
 */
type Stored = { readonly [Field in keyof TypeLooks]: string | null }

/**
 * Null, a missing field and a missing type all become an empty text, so the form's inputs have a
 * string from the first render on.
 */
export const toTypeLooks = (type?: Partial<Stored>): TypeLooks => ({
  name: type?.name ?? '',
  description: type?.description ?? '',
  icon: type?.icon ?? '',
  color: type?.color ?? '',
})

type Props = {
  readonly title: string
  /**
   * Decides only the label of the submit button, create or save.
   */
  readonly isNew: boolean
  /** Whether the writer has typed the initial name, in a search that did not find it. */
  readonly isNameTyped: boolean
  /**
   * Read once, when the dialog mounts. A later change of this prop does not reach the form, so
   * another type needs a fresh mount.
   */
  readonly initial: TypeLooks
  /** When it rejects, the dialog stays open with the message and all that was typed. */
  readonly onSubmit: (looks: TypeLooks) => Promise<unknown>
  /**
   * Runs on cancel, when the dialog asks to close, and after a successful save. The dialog is
   * rendered with `open` fixed, so the caller has to unmount it here.
   */
  readonly onClose: () => void
  /** More fields, between the name and the description. */
  readonly children?: ReactNode
  readonly footerStart?: ReactNode
  /** A button beside the others, as long as the message stands that `onSubmit` rejected with. */
  readonly remedy?: Remedy
}

/**
 * Its `onSubmit` takes the same looks and runs through the same `finish`, so it also closes the
 * dialog on success and shows its own message when it rejects.
 */
type Remedy = { readonly label: string; readonly onSubmit: Props['onSubmit'] }

/** The dialog of a concept type or a relationship type. */
export function TypeFormDialog({
  title,
  isNew,
  isNameTyped,
  initial,
  onSubmit,
  onClose,
  children,
  footerStart,
  remedy,
}: Props) {
  const { t } = useTranslation()
  const [looks, setLooks] = useState(initial)
  const [problem, setProblem] = useState<string | null>(null)
  const problemId = useId()
  const [isSaving, setIsSaving] = useState(false)
  // Builds on the looks of the current render, so two calls in one event would lose the first
  // one's field; pass both fields in a single call.
  const change = (fields: Partial<TypeLooks>) => setLooks({ ...looks, ...fields })
  // Used for the check and for saving. The input keeps the untrimmed text, or a space typed
  // between two words would vanish at once.
  const name = looks.name.trim()
  const finish = async (save: Props['onSubmit']) => {
    setIsSaving(true)
    // The second argument of `then` turns a rejection into the message, so the await goes on and
    // the saving state ends on either outcome.
    await save({ ...looks, name }).then(onClose, error => setProblem(messageOf(error)))
    setIsSaving(false)
  }
  const submit = (event: FormEvent) => {
    event.preventDefault()
    // React would carry the event through the portal to the form that opened this dialog.
    event.stopPropagation()
    // A name of spaces only is trimmed to nothing and gets the message without a call to the
    // caller.
    if (name) void finish(onSubmit)
    else setProblem(t('common.shared.nameRequired'))
  }
  return (
    <Dialog open isSaving={isSaving} onOpenChange={isOpen => !isOpen && onClose()}>
      <DialogContent render={<form onSubmit={submit} />}>
        <DialogHeader>
          <DialogTitle>{title}</DialogTitle>
        </DialogHeader>
        <div className="grid grid-cols-[1fr_auto_auto] items-end gap-x-2 gap-y-1">
          <Field invalid={problem !== null}>
            <FieldLabel>{t('common.shared.typeName')}</FieldLabel>
            <Input
              autoFocus
              aria-required
              aria-describedby={problem ? problemId : undefined}
              data-tutorial="type-name-input"
              data-typed={isNameTyped || undefined}
              value={looks.name}
              onValueChange={name => {
                // Typing a name also clears the message, and with it the remedy, since both were
                // about the name as it was before.
                change({ name })
                setProblem(null)
              }}
            />
          </Field>
          <IconPickerPopover
            data-tutorial="type-icon-picker"
            label={t('common.shared.chooseTypeIcon')}
            value={looks.icon}
            onChange={icon => change({ icon })}
          />
          <ColorPickerButton
            square
            className="size-8"
            ariaLabel={t('common.shared.chooseTypeColor')}
            pickerAlign="end"
            defaultColor=""
            value={looks.color}
            onChange={color => change({ color })}
          />
          {problem && (
            <p id={problemId} role="alert" className="col-span-full text-xs text-destructive">
              {problem}
            </p>
          )}
        </div>
        {children && <div className="mt-4">{children}</div>}
        <Field className="mt-4">
          <FieldLabel>{t('common.shared.descriptionOptional')}</FieldLabel>
          <Textarea
            rows={2}
            className="resize-y"
            value={looks.description}
            onChange={event => change({ description: event.target.value })}
          />
        </Field>
        <DialogFooter>
          {footerStart}
          {name && problem && remedy && (
            <Button
              variant="secondary"
              className="me-auto min-w-0"
              onClick={() => finish(remedy.onSubmit)}
            >
              <span className="truncate">{remedy.label}</span>
            </Button>
          )}
          <Button variant="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button type="submit" data-tutorial="type-create-button">
            {t(isNew ? 'common.shared.createType' : 'common.shared.saveChanges')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

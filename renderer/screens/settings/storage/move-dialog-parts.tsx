/*
 * Two pieces for the dialogs that move or rename the workspace: the old path above the new one,
 * and a field for typing the name. Neither judges the input; comparing the typed text with the
 * name is left to the dialog.
 */
import ArrowDown02Icon from '@hugeicons/core-free-icons/ArrowDown02Icon'
import { Field, FieldLabel } from '@pages/foundation/kit/fields/field'
import { Input } from '@pages/foundation/kit/fields/input'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingsIcon } from '../frame/settings-icon'

interface PathChangePreviewProps {
  from: string
  /**
   * May be empty, as when no new name has been entered yet; a dash is then shown.
   */
  to: string
  testIdPrefix: string
}

export function PathChangePreview({ from, to, testIdPrefix }: PathChangePreviewProps) {
  const box = 'w-full rounded-md bg-muted px-3 py-2 font-mono text-xs wrap-anywhere text-foreground'
  return (
    <div className="grid justify-items-center gap-1 text-muted-foreground">
      <p data-testid={`${testIdPrefix}-from`} className={box}>
        {from || '-'}
      </p>
      <SettingsIcon icon={ArrowDown02Icon} />
      <p data-testid={`${testIdPrefix}-to`} className={box}>
        {to || '-'}
      </p>
    </div>
  )
}

interface ConfirmNameFieldProps {
  name: string
  /**
   * Reaches the input, like `disabled`, through the spread of the remaining props.
   */
  value: string
  onValueChange: (value: string) => void
  disabled: boolean
  testId: string
}

/** Stands for the name in the translated sentence, so that the name can be set in another face. */
const NAME_MARK = '\0'

/** Has the writer type the workspace's name before it is moved. */
export function ConfirmNameField({ name, testId, onValueChange, ...input }: ConfirmNameFieldProps) {
  const { t } = useTranslation()
  // A translation is plain text, so the mark is filled in for the name and the sentence is cut
  // there: "Type X to confirm", with X as the mark, gives "Type " and " to confirm". A translation
  // must use the name exactly once, since anything after a second mark would be dropped.
  const [before, after] = t('workspaceLocation.typeToConfirm', { name: NAME_MARK }).split(NAME_MARK)
  return (
    <Field>
      <FieldLabel>
        {before}
        <span className="font-mono">{name || t('workspaceLocation.workspaceNameFallback')}</span>
        {after}
      </FieldLabel>
      <Input
        data-testid={testId}
        className="font-mono"
        autoComplete="off"
        placeholder={name || t('common.workspaceName')}
        onValueChange={value => onValueChange(value)}
        {...input}
      />
    </Field>
  )
}

/*
 * Offers a popover in which the current theme, edits included, is saved under a new name. The menu
 * decides how its trigger looks and whether it is open; the form inside holds the typed name and
 * runs the creation. After a success the form discards the draft, selects the new theme through
 * `onSelect` and closes the popover through `onSaved`.
 */
import {
  useCreateCustomTheme,
  useCustomThemes,
} from '@pages/foundation/data/preferences/custom-themes'
import { Button } from '@pages/foundation/kit/button'
import { Input } from '@pages/foundation/kit/fields/input'
import { Glyph } from '@pages/foundation/kit/glyph'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { uniqueThemeSlug } from '@pages/foundation/themes/theme-import'
import { useUnsavedWords } from '@pages/workspace/typing/use-unsaved-words'
import { messageOf } from '@shared/utils/message-of'
import { customThemeId, slugifyThemeName } from '@themes/theme/theme-names'
import { type FormEvent, useState } from 'react'
import type { EditedTheme } from './use-theme-draft'

type SaveThemeAsNewMenuProps = {
  readonly theme: EditedTheme
  readonly onSelect: (themeId: string) => void
}

export function SaveThemeAsNewMenu({ theme, onSelect }: SaveThemeAsNewMenuProps) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  // An edited theme that isn't custom has no stored record to save over, so the trigger becomes a
  // full button with a label. In other cases it is a small icon with a tooltip.
  const isOnlyWayToSave = theme.isChanged && !theme.custom
  return (
    <Popover open={isOpen} onOpenChange={setOpen}>
      <PopoverTrigger
        data-testid="save-new-theme-dropdown-trigger"
        render={
          isOnlyWayToSave ? (
            <Button size="sm" />
          ) : (
            <Button variant="ghost" size="iconSm" tooltip={t('common.new')} />
          )
        }
      >
        <Glyph name="plus" />
        {isOnlyWayToSave && t('workspace.theme.customTheme.saveNew')}
      </PopoverTrigger>
      <PopoverContent className="w-64" aria-label={t('workspace.theme.customTheme.saveNew')}>
        <NewThemeForm theme={theme} onSelect={onSelect} onSaved={() => setOpen(false)} />
      </PopoverContent>
    </Popover>
  )
}

type NewThemeFormProps = SaveThemeAsNewMenuProps & { readonly onSaved: () => void }

function NewThemeForm({ theme, onSelect, onSaved }: NewThemeFormProps) {
  const { t } = useTranslation()
  // Computed once when the form mounts, so it stays the same for the comparison with `typed` even
  // if the theme's name changes meanwhile.
  const [suggested] = useState(() =>
    t('workspace.theme.customTheme.suggestedName', { name: theme.name }),
  )
  const [typed, setTyped] = useState(suggested)
  const { data: customThemes = [] } = useCustomThemes()
  const { mutateAsync: create, isPending } = useCreateCustomTheme()
  // The name counts as unsaved only if it differs from the suggestion and no creation is running.
  // `drop` is called after a success and on Escape.
  const drop = useUnsavedWords(isPending || typed === suggested ? '' : typed)

  const save = async (event: FormEvent) => {
    event.preventDefault()
    // Ignores a second submit during a request, which would otherwise create another theme.
    if (isPending) return
    const name = typed.trim()
    // A name made only of spaces is trimmed to nothing and stops here, with the form still open.
    if (!name) return void toast.error(t('workspace.theme.customTheme.errors.nameRequired'))
    // The slug is derived from the name and checked against the writer's other themes, so a
    // similar name doesn't lead to the same slug.
    const slug = uniqueThemeSlug(slugifyThemeName(name), customThemes)
    try {
      // Everything after this waits for the creation. If it fails, the draft, the typed name and
      // the open popover all remain for another try.
      const created = await create({ name, slug, tokens: theme.tokens, options: theme.options })
      drop()
      theme.discard()
      // Uses the slug of the created record, not the one that was sent, so the selection matches
      // what was stored.
      onSelect(customThemeId(created.slug))
      toast.success(t('workspace.theme.customTheme.saved'))
      onSaved()
    } catch (error) {
      // the page may be closed by then, so the message includes the name
      const problem = messageOf(error) || t('workspace.theme.customTheme.errors.saveFailed')
      toast.error(problem, { description: name })
    }
  }
  return (
    <form className="grid gap-2" onSubmit={save}>
      <Input
        autoFocus
        data-testid="save-new-theme-name-input"
        aria-label={t('workspace.theme.customTheme.name')}
        placeholder={t('workspace.theme.customTheme.name')}
        value={typed}
        onFocus={event => event.target.select()}
        onChange={event => setTyped(event.target.value)}
        // the popover closes with it
        onKeyDown={event => event.key === 'Escape' && drop()}
      />
      <Button type="submit" data-testid="save-new-theme-submit" disabled={isPending}>
        {t('workspace.theme.customTheme.saveNew')}
      </Button>
    </form>
  )
}

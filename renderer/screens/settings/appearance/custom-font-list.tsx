/*
 * Lets the writer add fonts, see the added ones and remove them. The button and the list share no
 * props and meet only in the custom font data behind their hooks. Each row also knows whether its
 * font is in use for the interface or for titles, and moves those choices to another font when it
 * is removed.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import {
  useAddCustomFonts,
  useCustomFonts,
  useRemoveCustomFont,
} from '@pages/foundation/data/preferences/custom-fonts'
import { customFontEntry } from '@pages/foundation/fonts/font-catalog'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { askToConfirm } from '@pages/foundation/kit/popups/confirm'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { CustomFont } from '@shared/typography/custom-fonts'
import { useDamagedFaces } from './use-damaged-faces'
import { useFontChoice } from './use-font-choice'

export function AddFontsButton() {
  const { t } = useTranslation()
  // The async form returns a promise that rejects on failure, which attempt needs in order to show
  // its text.
  const { mutateAsync: addFonts, isPending } = useAddCustomFonts()
  const add = async () => {
    // One round can do both: three fonts added and one skipped give two messages. If both lists
    // are empty, nothing is said.
    const { added, skipped } = await addFonts()
    if (added.length) toast.success(t('workspace.fonts.custom.added', { count: added.length }))
    if (skipped.length)
      toast.warning(t('workspace.fonts.custom.skipped', { count: skipped.length }))
  }
  return (
    <Button
      variant="secondary"
      size="sm"
      disabled={isPending}
      onClick={() => attempt(add, t('workspace.fonts.custom.addFailed'))}
    >
      <Glyph name="plus" />
      {t('workspace.fonts.custom.add')}
    </Button>
  )
}

export function CustomFontList() {
  const { t } = useTranslation()
  const fonts = useCustomFonts()
  // While the fonts load, or when there are none, the list has no children and empty:hidden takes
  // it off the page, so it leaves no gap in the grid.
  return (
    <div className="grid gap-2 py-4">
      <div>
        <h3 className="font-semibold">{t('workspace.fonts.custom.title')}</h3>
        <p className="text-base text-muted-foreground">{t('workspace.fonts.custom.description')}</p>
      </div>
      <InlineLoadFailure queries={[fonts]} text={fonts.error?.message ?? ''} />
      <ul className="grid grid-cols-1 empty:hidden">
        {fonts.data?.map(font => (
          <CustomFontRow key={font.id} font={font} />
        ))}
      </ul>
    </div>
  )
}

function CustomFontRow({ font }: { readonly font: CustomFont }) {
  const { t } = useTranslation()
  const { mutateAsync: removeFont, isPending } = useRemoveCustomFont()
  const [interfaceFont, setInterfaceFont] = useFontChoice('interface')
  const [titleFont, setTitleFont] = useFontChoice('title')
  // Usually empty; if not, the names are listed in a warning below the row.
  const damaged = useDamagedFaces(font)
  const remove = async () => {
    const isConfirmed = await askToConfirm({
      title: t('workspace.fonts.custom.removeQuestion', { family: font.family }),
      description: t('workspace.fonts.custom.removeDescription'),
      confirmText: t('common.remove'),
    })
    // Declining ends here, before anything has changed.
    if (!isConfirmed) return
    // Awaited before the choices are touched: if the removal fails, the font is still there and
    // stays chosen.
    await removeFont(font.id)
    // A choice holds the font's id, which would point to nothing after the removal. The interface
    // falls back to 'nunito' and titles to 'gelasio'; a font chosen for both resets both.
    if (interfaceFont === font.id) setInterfaceFont('nunito')
    if (titleFont === font.id) setTitleFont('gelasio')
  }
  // The name is set in the font itself, as a sample. Hovering over the number of faces shows their
  // file names, one to a line. The warning spans all three columns, so it takes a line of its own.
  return (
    <li className="grid grid-cols-[minmax(0,1fr)_auto_auto] items-center gap-x-4 py-1">
      <span className="truncate text-lg" style={{ fontFamily: customFontEntry(font).variable }}>
        {font.family}
      </span>
      <span
        className="text-muted-foreground text-xs"
        title={font.faces.map(face => face.fileName).join('\n')}
      >
        {t('workspace.fonts.custom.faces', { count: font.faces.length })}
      </span>
      <Button
        variant="ghost"
        size="iconSm"
        className="hover:text-destructive"
        tooltip={t('workspace.fonts.custom.remove', { family: font.family })}
        disabled={isPending}
        onClick={() => attempt(remove, t('workspace.fonts.custom.removeFailed'))}
      >
        <LineIcon icon={Delete02Icon} />
      </Button>
      {damaged.length > 0 && (
        <p role="alert" className="col-span-full text-destructive text-xs">
          {t('workspace.fonts.custom.damaged', { files: damaged.join(', ') })}
        </p>
      )}
    </li>
  )
}

/*
 * Shows divider lines with and without a mark, the theme menus, the app mark and the cloud cover.
 * The chosen mark and the chosen theme are the two states. A pick in MarkPicker redraws the
 * right-hand divider of each row, while the left-hand one always gets null for comparison.
 */
import { DividerOrnament } from '@pages/foundation/ornaments/divider-ornament'
import { MarkPicker } from '@pages/foundation/ornaments/mark-picker'
import { AppMark } from '@pages/foundation/themes/app-mark'
import { CloudCover } from '@pages/foundation/themes/cloud-cover'
import { ThemePickerMenu } from '@pages/foundation/themes/theme-picker-menu'
import { DIVIDER_LINES } from '@shared/content/divider'
import { BUNDLED_THEME_IDS } from '@themes/theme/built-in-themes'
import { themeDisplayName } from '@themes/theme/theme-names'
import { useState } from 'react'
import { Specimen } from '../specimen'

/**
 * Built once when the module loads. The id is also used as slug, so the value that the menu
 * compares is the plain theme id.
 */
const themes = BUNDLED_THEME_IDS.map(id => ({ id, slug: id, name: themeDisplayName(id) }))

export function Ornaments() {
  // Null is a valid choice and means no mark, in which case both columns get the same mark prop.
  const [mark, setMark] = useState<string | null>('SparkleIcon')
  const [theme, setTheme] = useState<string>('sakura')
  // Both menus get this same object, so they share one value and a choice in either shows in the
  // other. Choosing just records the id in local state; nothing in this component applies the
  // theme to the page.
  const menu = {
    value: theme,
    onValueChange: setTheme,
    groups: [{ label: 'Bundled themes', options: themes }],
    changeThemeLabel: 'Change theme',
  }
  return (
    <>
      <Specimen name="Dividers">
        {DIVIDER_LINES.map(line => (
          <div key={line} className="grid grid-cols-2 gap-6 text-muted-foreground">
            <DividerOrnament line={line} mark={null} />
            <DividerOrnament line={line} mark={mark} markColor="var(--primary)" />
          </div>
        ))}
        <div className="popup max-h-88 w-fit overflow-y-auto">
          <MarkPicker value={mark} autoFocusSearch={false} onSelect={setMark} />
        </div>
      </Specimen>
      <Specimen name="Themes and clouds">
        <div className="flex items-center gap-2">
          <ThemePickerMenu {...menu} small={false} />
          <ThemePickerMenu {...menu} />
          <AppMark className="size-8" />
        </div>
        <div className="h-40 overflow-hidden rounded-lg">
          <CloudCover fill />
        </div>
        <div className="h-40 overflow-hidden rounded-lg">
          <CloudCover fill palette="sunset" />
        </div>
      </Specimen>
    </>
  )
}

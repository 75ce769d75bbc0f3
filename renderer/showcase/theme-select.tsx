import {
  Select,
  SelectContent,
  SelectItem,
  SelectTrigger,
  SelectValue,
} from '@pages/foundation/kit/fields/select'
import {
  BUNDLED_THEME_IDS,
  bundledThemeOptions,
  DARK_BUNDLED_THEME_IDS,
} from '@themes/theme/built-in-themes'
import { themeDisplayName } from '@themes/theme/theme-names'
import { useState } from 'react'

const themes = Object.fromEntries(BUNDLED_THEME_IDS.map(id => [id, themeDisplayName(id)]))

const onOff = (on: boolean) => (on ? 'on' : 'off')

function applyTheme(theme: string) {
  const options = bundledThemeOptions(theme)
  Object.assign(document.documentElement.dataset, {
    theme,
    appearance: DARK_BUNDLED_THEME_IDS.has(theme) ? 'dark' : 'light',
    grainy: onOff(options.grainy),
    rounded: onOff(options.rounded),
    sidebarItemBorders: onOff(options.sidebarItemBorders),
  })
}

const asked = new URLSearchParams(location.search).get('theme') ?? 'beta'
applyTheme(asked)

export function ThemeSelect() {
  const [theme, setTheme] = useState(asked)
  const change = (next: string | null) => {
    if (!next) return
    setTheme(next)
    applyTheme(next)
  }
  return (
    <Select items={themes} value={theme} onValueChange={change}>
      <SelectTrigger className="w-48" aria-label="Theme">
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        {BUNDLED_THEME_IDS.map(id => (
          <SelectItem key={id} value={id}>
            {themes[id]}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}

/*
 * Sets the theme as two data attributes on the root element: once at import, from the theme query
 * parameter, and again at each choice in the select.
 */
import {
  Select,
  SelectContent,
  SelectItem,
  SelectTrigger,
  SelectValue,
} from '@pages/foundation/kit/select'
import { useState } from 'react'

const themes = { beta: 'Beta', 'beta-dark': 'Beta Dark' }

function wear(theme: string) {
  const { dataset } = document.documentElement
  dataset.theme = theme
  // Only beta-dark is dark; an unknown id from the URL counts as light.
  dataset.appearance = theme === 'beta-dark' ? 'dark' : 'light'
}

const asked = new URLSearchParams(location.search).get('theme') ?? 'beta'
// Runs before any component renders, with the value the select's state starts from.
wear(asked)

export function ThemeSelect() {
  const [theme, setTheme] = useState(asked)
  const change = (next: string | null) => {
    if (!next) return
    setTheme(next)
    wear(next)
  }
  return (
    <Select items={themes} value={theme} onValueChange={change}>
      <SelectTrigger className="w-48" aria-label="Theme">
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        {Object.entries(themes).map(([id, name]) => (
          <SelectItem key={id} value={id}>
            {name}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}

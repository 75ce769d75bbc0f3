/**
 * Builds one anchored, case-insensitive pattern that decides whether a whole code span is a key or
 * a chord.
 */
const MODIFIER = '(?:Ctrl/Cmd|Cmd/Ctrl|Ctrl|Control|Cmd|Command|Meta|Alt|Option|Shift)'
const NAMED_KEY =
  '(?:F(?:[1-9]|1[0-2])|Escape|Esc|Enter|Return|Tab|Space|Backspace|Delete|Arrow(?:Up|Down|Left|Right))'

/**
 * Needs a modifier and a plus first, so "K" alone fails.
 */
const CHORD = `(?:${MODIFIER}\\s*\\+\\s*)+(?:[a-z\\d@>/[\\],.]|[1-9][-–][1-9]|${NAMED_KEY})`
const SYMBOL_CHORD = '[⌘⇧⌥⌃]+[a-z\\d[\\]]?'
const SHORTCUT = new RegExp(`^(?:${CHORD}|${SYMBOL_CHORD}|${MODIFIER}|${NAMED_KEY}|[@>/])$`, 'i')

/** Whether a code span is shown as key caps. */
export const isKeyboardShortcut = (text: string) => SHORTCUT.test(text.trim())

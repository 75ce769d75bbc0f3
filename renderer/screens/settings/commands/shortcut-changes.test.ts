// @vitest-environment happy-dom

import { openEditor } from '@pages/editor/testing/open-editor'
import { parseHotkey } from '@tanstack/react-hotkeys'
import { getExtensionField } from '@tiptap/core'
import { expect, it } from 'vitest'
import { hasModifier, planShortcutChange } from './shortcut-changes'

/**
 * App commands are told by their id; shortcuts of a text have none and are told by their labelKey.
 */
const idsOf = ({ conflicts }: ReturnType<typeof planShortcutChange>) =>
  conflicts.map(({ shortcut }) => ('id' in shortcut ? shortcut.id : shortcut.labelKey))

it('disables every command that holds the recorded keys, however they are spelt', () => {
  // On Windows, Mod+S and Control+S are the same keys. tab.close has none, so it isn't a conflict,
  // but its null has to survive in the result.
  const before = { 'tab.new': ['Control+S'], 'tab.close': null }
  const plan = planShortcutChange(before, 'editor.search', ['Mod+S'], 'windows')
  expect(idsOf(plan)).toEqual(['tab.new', 'sidebar.toggle'])
  expect(plan.overrides).toEqual({
    'editor.search': ['Mod+S'],
    'tab.new': null,
    'tab.close': null,
    'sidebar.toggle': null,
  })
  // On a Mac, Mod is Command, so the Control+S of tab.new no longer collides and one conflict is
  // left.
  expect(idsOf(planShortcutChange(before, 'editor.search', ['Mod+S'], 'mac'))).toHaveLength(1)
})

it('finds the conflict when default keys come back', () => {
  const before = { 'editor.search': ['Mod+S'], 'sidebar.toggle': null }
  // "default" removes the entry of sidebar.toggle, so the result holds only the command that had
  // taken its keys.
  const plan = planShortcutChange(before, 'sidebar.toggle', 'default', 'windows')
  expect(plan.overrides).toEqual({ 'editor.search': null })
  // The other way round nothing collides, because sidebar.toggle is disabled.
  expect(idsOf(planShortcutChange(before, 'editor.search', 'default', 'windows'))).toEqual([])
})

it('asks before a command takes keys that a text uses', () => {
  const editor = openEditor([''])
  // The keys are read from the extensions of a real editor, so one that the list of text shortcuts
  // lacks makes this test fail.
  const keys = editor.extensionManager.extensions.flatMap(extension => {
    const { name, options } = extension
    const context = { name, options, editor }
    return Object.keys(
      getExtensionField<() => object>(extension, 'addKeyboardShortcuts', context)?.() ?? {},
    )
  })
  // Keeps the Mod shortcuts that end in a single printable character and rewrites them for the
  // planner: "Mod-Shift-b" becomes "Mod+Shift+b".
  const ofLetters = keys
    .filter(key => /Mod.*-[!-~]$/.test(key))
    .map(key => key.replace(/-\b|-(?=.$)/g, '+'))
  const plans = ofLetters.map(key =>
    planShortcutChange({}, 'tab.new', [key.toUpperCase()], 'windows'),
  )
  // Compared as a list, so that a failure names the keys without a conflict.
  expect(ofLetters.filter((_, at) => plans[at]!.conflicts.length === 0)).toEqual([])
  for (const key of ['Mod+K', 'Mod+Shift+M', 'Alt+F10', 'Alt+Enter', 'Mod+Enter']) {
    expect(planShortcutChange({}, 'tab.new', [key], 'windows').conflicts).toHaveLength(1)
  }
  // Keys used in a text are reported but disable nothing: the overrides gain only the new entry.
  const { overrides } = planShortcutChange({}, 'tab.new', ['Mod+B'], 'windows')
  expect(overrides).toEqual({ 'tab.new': ['Mod+B'] })
})

it.each([
  ['F5', false],
  ['Shift+A', false],
  ['Shift+Enter', false],
  ['Shift+F5', true],
  ['Alt+J', true],
] as const)('takes %s as a shortcut: %s', (hotkey, isTaken) => {
  expect(hasModifier(parseHotkey(hotkey, 'windows'))).toBe(isTaken)
})

import { parseHotkey } from '@tanstack/react-hotkeys'
import { expect, it } from 'vitest'
import { hasModifier, planShortcutChange } from './shortcut-changes'

const idsOf = ({ conflicts }: ReturnType<typeof planShortcutChange>) =>
  conflicts.map(({ shortcut }) => shortcut.id)

it('disables every command that holds the recorded keys, however they are spelt', () => {
  const before = { 'tab.new': ['Control+S'], 'tab.close': null }
  const plan = planShortcutChange(before, 'editor.search', ['Mod+S'], 'windows')
  expect(idsOf(plan)).toEqual(['tab.new', 'sidebar.toggle'])
  expect(plan.overrides).toEqual({
    'editor.search': ['Mod+S'],
    'tab.new': null,
    'tab.close': null,
    'sidebar.toggle': null,
  })
  expect(idsOf(planShortcutChange(before, 'editor.search', ['Mod+S'], 'mac'))).toHaveLength(1)
})

it('finds the conflict when default keys come back', () => {
  const before = { 'editor.search': ['Mod+S'], 'sidebar.toggle': null }
  const plan = planShortcutChange(before, 'sidebar.toggle', 'default', 'windows')
  expect(plan.overrides).toEqual({ 'editor.search': null })
  expect(idsOf(planShortcutChange(before, 'editor.search', 'default', 'windows'))).toEqual([])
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

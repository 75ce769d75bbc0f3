import { expect, test } from 'vitest'
import { newTab } from '../tabs/workspace-tab'
import {
  type BranchChoices,
  chosenBranch,
  paneShowing,
  withBranchChoice,
  withChoicesOfPane,
} from './branch-choices'

const owner = { type: 'segment', id: 5 } as const
const left = { project: '1', tab: '10', pane: 'left' } as const
const right = { ...left, pane: 'right' } as const

test('each pane keeps its own branch, the primary one leaves nothing, and closed tabs are forgotten', () => {
  let choices = withBranchChoice({}, left, owner, 7, ['10', '11'])
  choices = withBranchChoice(choices, right, owner, 8, ['10', '11'])
  expect([left, right].map(place => chosenBranch(choices, place, owner))).toEqual([7, 8])
  expect(chosenBranch(choices, left, { type: 'concept', id: 5 })).toBeNull()

  choices = withBranchChoice(choices, left, owner, null, ['10', '11'])
  expect(chosenBranch(choices, left, owner)).toBeNull()
  expect(chosenBranch(choices, right, owner)).toBe(8)

  const other = { project: '1', tab: '11', pane: 'single' } as const
  choices = withBranchChoice(choices, other, owner, 9, ['11'])
  expect(Object.keys(choices[1] ?? {})).toEqual(['11'])
})

test('a branch stays with its page when the tab is split, and when it has one pane again', () => {
  const single = { ...left, pane: 'single' } as const
  const shownIn = (choices: BranchChoices) =>
    [single, left, right].map(place => chosenBranch(choices, place, owner))

  let choices = withBranchChoice({}, single, owner, 7, ['10'])
  choices = withChoicesOfPane(choices, single, 'single', 'right')
  expect(shownIn(choices)).toEqual([null, null, 7])
  choices = withBranchChoice(choices, left, owner, 8, ['10'])
  expect(shownIn(withChoicesOfPane(choices, single, 'right', 'single'))).toEqual([7, null, null])
  expect(shownIn(withChoicesOfPane(choices, single, 'left', 'single'))).toEqual([8, null, null])
})

test('a path belongs to the pane that shows it, and to the focused one when both or none do', () => {
  const pane = (url: string) => ({ url, name: url })
  const tab = (one: string, two: string) => ({
    ...newTab(pane(one), []),
    workspaceLayout: {
      mode: 'split',
      left: pane(one),
      right: pane(two),
      focused: 'left',
      ratio: 0.5,
    } as const,
  })
  expect(paneShowing(newTab(pane('/a'), []), '/a')).toBe('single')
  expect(paneShowing(tab('/a', '/b'), '/b')).toBe('right')
  expect(paneShowing(tab('/a', '/a'), '/a')).toBe('left')
  expect(paneShowing(tab('/a', '/b'), '/c')).toBe('left')
})

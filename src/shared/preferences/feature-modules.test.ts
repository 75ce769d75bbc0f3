/*
 * Checks that stored switches of any shape resolve to a full set, and that items follow the
 * result.
 */
import { describe, expect, it } from 'vitest'
import {
  DEFAULT_FEATURE_FLAGS,
  filterByEnabledModules,
  resolveProjectFeatureFlags,
} from './feature-modules'

describe('resolveProjectFeatureFlags', () => {
  it.each([[null], [undefined], ['[]'], ['true'], ['not json'], [7], [[true]]])(
    'takes the defaults for %j',
    stored => {
      // Written out instead of taken from `DEFAULT_FEATURE_FLAGS`, so that a changed default fails
      // here.
      expect(resolveProjectFeatureFlags(stored)).toEqual({
        harper: false,
        timeline: true,
        manuscript: true,
        storygraph: true,
        kanban: false,
        map: true,
        music: false,
      })
    },
  )

  it('keeps switches, mends what is no switch and drops strangers', () => {
    // "off" is text, not a boolean, so `map` returns to its default, which is on.
    const stored = JSON.stringify({ kanban: true, map: 'off', stranger: true })
    expect(resolveProjectFeatureFlags(stored)).toEqual({ ...DEFAULT_FEATURE_FLAGS, kanban: true })
  })
})

it('hides the items of modules that are off', () => {
  // The cast only satisfies the item type; the ids stay as listed.
  const items = [null, 'timeline', 'kanban'].map(moduleId => ({ moduleId: moduleId as 'kanban' }))
  const shown = filterByEnabledModules(items, { timeline: false, kanban: true })
  expect(shown.map(({ moduleId }) => moduleId)).toEqual([null, 'kanban'])
})

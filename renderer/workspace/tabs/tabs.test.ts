/*
 * Checks the pure functions that change a tab list, and the normalizing of stored lists, without a
 * store or a rendered page. Small helpers build lists from letters and walk the active tab through
 * addresses, so that expectations can be read as paths. Where a change should have no effect,
 * `toBe` asks for the very same list, because the tab store skips writing only then.
 */
import { describe, expect, it } from 'vitest'
import { normalizeTabs, splitOf } from './normalize-tabs'
import {
  activeTabOf,
  closePane,
  focusPane,
  followLocation,
  inOrder,
  jumpInHistory,
  splitWith,
  withNewTab,
  withoutPages,
  withoutTab,
} from './tab-changes'
import type { WorkspaceTab } from './workspace-tab'

const place = (url: string) => ({ url, name: url })

/** Tabs "/a", "/b" and so on, with the one named active. */
function tabsOf(urls: string, active: string): readonly WorkspaceTab[] {
  let tabs: readonly WorkspaceTab[] = []
  for (const letter of urls) {
    // The first tab is activated in any case, and a later one with the given letter takes over
    // from it.
    tabs = withNewTab(tabs, place(`/${letter}`), tabs.length === 0 || letter === active).tabs
  }
  return tabs
}

/**
 * Each address is visited in the active tab, with the address as its title.
 */
const go = (tabs: readonly WorkspaceTab[], ...urls: string[]) =>
  urls.reduce((list, url) => followLocation(list, { url }, url), tabs)

const urls = (locations: readonly { readonly url: string }[]) => locations.map(({ url }) => url)
const idOf = (tabs: readonly WorkspaceTab[], url: string) => tabs.find(tab => tab.url === url)!.id

describe('tabs', () => {
  it('of pages that became others are closed, and no way leads back there', () => {
    // The middle tab walks from /b over /x and /a to /y, then gets /z beside it. It shows /y and
    // /z, and its way back is /b, /x, /a.
    const tabs = splitWith(go(tabsOf('abc', 'b'), '/x', '/a', '/y'), 'right', place('/z'))
    const kept = withoutPages(tabs, ['/a', '/x'])
    expect(urls(kept)).toEqual(['/z', '/c'])
    expect(urls(kept[0]!.historyBack)).toEqual(['/b'])
    expect(activeTabOf(kept)?.url).toBe('/z')
    // The tab's own address is /z, but /y is still in its left pane, so the whole tab closes.
    expect(urls(withoutPages(tabs, ['/y']))).toEqual(['/a', '/c'])
  })

  // The heir is at the closed index minus one, but not below zero: closing /c at 2 gives /b at 1,
  // closing /a at 0 gives the new first tab, /b. Closing a tab that isn't active changes nothing
  // about the active one.
  it.each([
    ['abc', 'a', '/a', '/b'],
    ['abc', 'c', '/c', '/b'],
    ['abc', 'b', '/a', '/b'],
  ])('of %s with %s active, closing %s leaves %s active', (all, active, closed, left) => {
    const tabs = tabsOf(all, active)
    expect(activeTabOf(withoutTab(tabs, idOf(tabs, closed)))?.url).toBe(left)
  })

  it('have ids of their own even when opened at once', () => {
    // The tabs are opened faster than the clock ticks, so ids that were only times would collide.
    const ids = tabsOf('abcdef', 'a').map(({ id }) => id)
    expect(new Set(ids).size).toBe(6)
  })

  it('take an order only when it names each of them once', () => {
    const tabs = tabsOf('abc', 'a')
    const [a, b, c] = tabs.map(({ id }) => id) as [number, number, number]
    expect(urls(inOrder(tabs, [c, a, b]))).toEqual(['/c', '/a', '/b'])
    // One order is too short, one names a tab twice and leaves one out, and one has the right
    // length but an unknown id.
    for (const wrong of [
      [a, b],
      [a, b, b],
      [a, b, 7],
    ])
      expect(inOrder(tabs, wrong)).toBe(tabs)
  })

  it.each([
    ['nothing', undefined],
    ['a list of something else', [{ id: 'x' }, null, 3]],
    ['a text', 'tabs'],
  ])('are made whole from %s', (_, stored) => {
    const { tabs, isChanged } = normalizeTabs(stored, 'Study')
    expect(tabs).toMatchObject([{ url: '/dashboard', name: 'Study', active: true }])
    expect(isChanged).toBe(true)
  })

  it('keep what was stored, with one of them active', () => {
    // Without a history and without an active tab, both gaps have to be filled.
    const stored = tabsOf('ab', 'b').map(({ historyBack, ...tab }) => ({ ...tab, active: false }))
    const { tabs } = normalizeTabs(JSON.parse(JSON.stringify(stored)), 'Study')
    expect(tabs.map(({ active }) => active)).toEqual([true, false])
    expect(tabs[1]).toMatchObject({ url: '/b', historyBack: [] })
    // A normalized list has to pass unchanged, or it would be reported as changed on each reading.
    expect(normalizeTabs(JSON.parse(JSON.stringify(tabs)), 'Study').isChanged).toBe(false)
  })
})

describe('the history of a tab', () => {
  // Ends at /e with /a, /b, /c, /d behind it, the nearest one last.
  const walked = go(tabsOf('a', 'a'), '/b', '/c', '/d', '/e')

  it('grows only when the place changes, a search being a place of its own', () => {
    // The address stays /e, but the query makes it a new place, so the way back grows from 4 to 5.
    // The repeated visit adds nothing.
    const tabs = followLocation(walked, { url: '/e', search: { query: 'bell' } }, '/e')
    const again = followLocation(tabs, { url: '/e', search: { query: 'bell' } }, '/e')
    expect(activeTabOf(again)?.historyBack).toHaveLength(5)
  })

  // A jump of 2 takes index 4 - 1 - 2 = 1, which is /b. The way forward becomes /e, /d, /c, so one
  // step leads to /c, and a forward jump of 2 restores the start.
  it.each([
    [2, '/b', 'forward', '/c'],
    [3, '/a', 'forward', '/b'],
    [0, '/d', 'forward', '/e'],
  ] as const)('retraces a jump of %i step by step', (distance, target, direction, next) => {
    const there = jumpInHistory(walked, 'back', distance)
    expect(activeTabOf(there)?.url).toBe(target)
    expect(activeTabOf(jumpInHistory(there, direction, 0))?.url).toBe(next)
    const back = jumpInHistory(there, 'forward', distance)
    expect(activeTabOf(back)).toEqual(activeTabOf(walked))
  })

  it('forgets the way forward once the writer goes elsewhere', () => {
    const elsewhere = go(jumpInHistory(walked, 'back', 1), '/x')
    expect(activeTabOf(elsewhere)).toMatchObject({ url: '/x', historyForward: [] })
    expect(urls(activeTabOf(elsewhere)!.historyBack)).toEqual(['/a', '/b', '/c'])
  })

  it('stays as it is when there is nothing so far away', () => {
    // Four entries allow distances 0 to 3; a distance of 4 gives index -1, where there is no
    // target.
    expect(jumpInHistory(walked, 'back', 4)).toBe(walked)
    expect(jumpInHistory(walked, 'forward', 0)).toBe(walked)
  })
})

describe('a split tab', () => {
  const single = tabsOf('ab', 'a')
  // The active tab now shows /a on the left and /b on the right, with the right focused.
  const split = splitWith(single, 'right', place('/b'))
  const panes = (tabs: readonly WorkspaceTab[]) => {
    const { left, right, focused } = splitOf(activeTabOf(tabs))!
    return [left.url, right.url, focused]
  }

  it('shows the old page and the dropped one, which is active', () => {
    expect(panes(split)).toEqual(['/a', '/b', 'right'])
    expect(activeTabOf(split)?.url).toBe('/b')
    expect(splitWith(single, 'left', place('/a'))).toBe(single)
  })

  it('changes only the pane that is dropped on, and keeps its line', () => {
    const moved = split.map(tab => ({
      ...tab,
      workspaceLayout: { ...tab.workspaceLayout, ratio: 0.3 },
    }))
    const tabs = splitWith(moved, 'left', place('/c'))
    expect(panes(tabs)).toEqual(['/c', '/b', 'left'])
    expect(activeTabOf(tabs)?.workspaceLayout.ratio).toBe(0.3)
  })

  it('goes back to the page that a drop has replaced, not to the one that is still there', () => {
    const back = (tabs: readonly WorkspaceTab[]) =>
      activeTabOf(tabs)!.historyBack.map(({ url }) => url)
    // The drop replaced nothing, as /a only moved into the left pane. In the next line /c takes
    // the place of /a, which becomes the way back.
    expect(back(split)).toEqual([])
    expect(back(splitWith(split, 'left', place('/c')))).toEqual(['/a'])
  })

  it('takes a new page into its focused pane, and lets a known one be focused', () => {
    expect(panes(go(split, '/c'))).toEqual(['/a', '/c', 'right'])
    expect(panes(go(split, '/a'))).toEqual(['/a', '/b', 'left'])
    // Visiting /a only moves the focus to the left, so /c then replaces /a and not /b.
    expect(panes(go(split, '/a', '/c'))).toEqual(['/c', '/b', 'left'])
  })

  it('can show one page twice and still tell its panes apart', () => {
    const id = activeTabOf(split)!.id
    const twice = go(focusPane(split, id, 'left'), '/x')
    const same = splitWith(twice, 'right', place('/x'))
    expect(panes(same)).toEqual(['/x', '/x', 'right'])
    // The focused pane is compared first. Otherwise the equal address on the left would take the
    // focus.
    expect(panes(go(same, '/x'))).toEqual(['/x', '/x', 'right'])
    expect(panes(go(same, '/y'))).toEqual(['/x', '/y', 'right'])
  })

  it('ends on the pane that is left', () => {
    const closed = closePane(split, activeTabOf(split)!.id, 'right')
    expect(splitOf(activeTabOf(closed))).toBeNull()
    expect(activeTabOf(closed)?.url).toBe('/a')
  })
})

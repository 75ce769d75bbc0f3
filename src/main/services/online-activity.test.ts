/*
 * Follows one tracker through overlapping, failing and unheard requests.
 */
import { expect, it } from 'vitest'
import { createOnlineActivity } from './online-activity'

it('tells when a kind of request begins and ends, and nothing in between', async () => {
  const activity = createOnlineActivity()
  const heard: (readonly string[])[] = []
  const unsubscribe = activity.subscribe(active => heard.push(active))
  const first = deferred()
  const second = deferred()
  const music = activity.track('music', () => first.promise)
  const moreMusic = activity.track('music', () => second.promise)
  const account = activity.track('account', () => Promise.reject(new Error('offline')))
  // Music began first, but `current` keeps the order of `onlineActivityKinds`.
  expect(activity.current()).toEqual(['account', 'music'])
  await expect(account).rejects.toThrow('offline')
  first.resolve(1)
  expect(await music).toBe(1)
  second.resolve(2)
  await moreMusic
  // Six changes give four calls: music going from 1 to 2 and back to 1 is silent. The rejected
  // account request still ends its kind.
  expect(heard).toEqual([['music'], ['account', 'music'], ['music'], []])
  unsubscribe()
  await activity.track('language', async () => {})
  expect(heard).toHaveLength(4)
})

function deferred() {
  // The promise runs its callback at once, so the real `resolve` is in place before the return.
  let resolve = (_value: unknown) => {}
  const promise = new Promise<unknown>(settle => {
    resolve = settle
  })
  return { promise, resolve }
}

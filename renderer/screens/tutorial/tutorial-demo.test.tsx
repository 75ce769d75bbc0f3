// @vitest-environment happy-dom
import { onboardingTexts } from '@content/english/onboarding'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { createRef } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { TutorialDemo } from './tutorial-demo'

const { demo } = onboardingTexts.tutorial
const sources = { webm: 'a.webm', initial: 'first.webp', final: 'last.webp' }
const play = vi.fn(() => Promise.resolve())
const pause = vi.fn()

beforeEach(() => Object.assign(HTMLMediaElement.prototype, { play, pause, load: vi.fn() }))
afterEach(() => {
  cleanup()
  vi.clearAllMocks()
  vi.restoreAllMocks()
})

function show() {
  render(<TutorialDemo title="Quick setup" sources={sources} videoRef={createRef()} />)
  return screen.getByLabelText<HTMLVideoElement>('Quick setup')
}
const press = (name: string) => act(async () => screen.getByRole('button', { name }).click())

it('starts by itself, pauses, and begins again', async () => {
  const video = show()
  expect(play).toHaveBeenCalledOnce()
  fireEvent.play(video)
  await press(demo.pause)
  expect(pause).toHaveBeenCalledOnce()
  fireEvent.pause(video)
  await press(demo.play)
  video.currentTime = 3
  await press(demo.replay)
  expect([play.mock.calls.length, video.currentTime]).toEqual([3, 0])
})

it('shows the end at once to those who want no motion', () => {
  vi.spyOn(window, 'matchMedia').mockReturnValue({
    matches: true,
    addEventListener() {},
    removeEventListener() {},
  } as unknown as MediaQueryList)
  expect(show().getAttribute('poster')).toBe('last.webp')
  expect(play).not.toHaveBeenCalled()
})

it('shows the last still in place of a broken film, until another try plays it', async () => {
  const video = show()
  fireEvent.error(video)
  expect(screen.getByRole('status').textContent).toBe(demo.unavailable)
  expect(screen.getByRole('img').getAttribute('src')).toBe('last.webp')
  await press('Try again')
  expect(screen.queryByRole('img')).toBeNull()
  play.mockRejectedValueOnce(new Error('broken'))
  await press(demo.replay)
  expect(screen.getByRole('img')).toBeTruthy()
})

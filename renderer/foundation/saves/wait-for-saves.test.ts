// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { noteSaveKey } from './save-keys'
import { clearUnsavedText, registerEditorChange, retryEditorSave } from './save-registry'
import { guardUnsavedText } from './unload-guard'
import {
  registerEditorSaveFlush,
  waitForEditorSave,
  waitForEditorSaves,
  whenEditorSavesFlushed,
  withEditorSavesHeld,
} from './wait-for-saves'

const document = { type: 'doc' }
const succeed = async () => {}
const fail = async () => {
  throw new Error('disk full')
}

let notes = 0
let key = ''
const type = (save: () => Promise<unknown>) =>
  registerEditorChange(key, { content: () => document, save, pauseMs: 750 })

beforeEach(() => {
  key = noteSaveKey(++notes)
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => {
  clearUnsavedText(key)
  vi.restoreAllMocks()
})

describe('waiting for saves', () => {
  it('has nothing to wait for in an untouched page', async () => {
    expect(await waitForEditorSaves()).toBe('saved')
    expect(await waitForEditorSave(key)).toBe('saved')
  })

  it('saves the typing that still waits for its pause', async () => {
    type(succeed)
    expect(await waitForEditorSave(key)).toBe('saved')
  })

  it('waits for what a flush does first, and forgives its failure', async () => {
    const stops = [
      registerEditorSaveFlush(key, async () => {
        await Promise.resolve()
        type(fail)
        void retryEditorSave(key)
      }),
      registerEditorSaveFlush(key, () => {
        throw new Error('editor is gone')
      }),
    ]
    expect(await waitForEditorSaves()).toBe('failed')
    for (const stop of stops) stop()
  })

  it('gives up on a save that does not end', async () => {
    let finish = () => {}
    type(() => new Promise<void>(resolve => (finish = resolve)))
    expect(await waitForEditorSaves(5)).toBe('timed-out')
    finish()
    expect(await waitForEditorSaves()).toBe('saved')
  })

  it('counts text that was typed since as not stored for its own document only', async () => {
    type(async () => type(succeed))
    expect(await waitForEditorSave(key)).toBe('failed')
    type(async () => type(succeed))
    expect(await waitForEditorSaves()).toBe('saved')
  })
})

describe('replacing the database', () => {
  const replace = (action = async () => 'installed', followUp = () => {}) =>
    whenEditorSavesFlushed(() =>
      withEditorSavesHeld(action, result => result === 'installed', followUp),
    )

  it('does not begin while a save has failed', async () => {
    type(fail)
    const action = vi.fn(async () => 'installed')
    expect(await replace(action)).toBe('editor-saves-pending')
    expect(action).not.toHaveBeenCalled()
  })

  it('does not begin over text that was typed after the flush', async () => {
    const action = vi.fn(async () => 'installed')
    const outcome = await whenEditorSavesFlushed(() => {
      type(succeed)
      return withEditorSavesHeld(action, () => true, vi.fn())
    })
    expect(outcome).toBe('editor-saves-pending')
    expect(action).not.toHaveBeenCalled()
    expect(await waitForEditorSave(key)).toBe('saved')
  })

  it.each([
    ['was refused', async () => 'refused'],
    ['failed', fail],
  ])('lets a save go on when the replacement %s', async (_, action) => {
    const save = vi.fn(succeed)
    await replace(async () => {
      type(save)
      void retryEditorSave(key)
      expect(save).not.toHaveBeenCalled()
      return action()
    }).catch(() => {})
    expect(await waitForEditorSave(key)).toBe('saved')
    expect(save).toHaveBeenCalledOnce()
  })

  it('refuses a second replacement while one runs', async () => {
    await replace(async () => {
      await expect(replace()).rejects.toThrow('Editor saves are already held')
      return 'refused'
    })
  })

  it('keeps old text out of the new database, and lets the page reload over it', async () => {
    const stopGuarding = guardUnsavedText()
    const leave = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
    type(fail)
    await waitForEditorSave(key)
    expect(leave()).toBe(false)
    type(succeed)
    await waitForEditorSave(key)

    const save = vi.fn(succeed)
    await replace(async () => {
      type(save)
      void retryEditorSave(key)
      return 'installed'
    })
    expect(await waitForEditorSave(key)).toBe('failed')
    expect(save).not.toHaveBeenCalled()
    expect(leave()).toBe(true)
    stopGuarding()
  })
})

// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { useFieldEdit } from './use-field-edit'

it('sends a value once, though its field is left and taken away while it is on its way', async () => {
  let store = () => {}
  const send = vi.fn((_name: string) => new Promise<void>(resolve => (store = resolve)))
  const { result } = renderHook(() => useFieldEdit(send))
  act(() => result.current.change('Home'))
  act(() => void result.current.save('Home'))
  const { save, saveOnLeave } = result.current
  void save('Home')
  await act(async () => store())
  expect(await saveOnLeave('Home')).toBe(true)
  expect(send).toHaveBeenCalledTimes(1)

  // chosen again from a list, after something else has changed it back
  act(() => void result.current.save('Home'))
  expect(send).toHaveBeenCalledTimes(2)
})
